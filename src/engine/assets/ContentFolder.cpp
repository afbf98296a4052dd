#include "engine/assets/ContentFolder.h"

#include "engine/platform/Files.h"

#include <set>

namespace Engine {

static std::string& Folder()
{
    static std::string folder = DEFAULT_CONTENT_FOLDER; // in the build folder
    return folder;
}

static DownloadedContent& Downloaded()
{
    static auto& files = *new DownloadedContent;
    return files;
}

const std::string& ContentFolder()
{
    return Folder();
}

void SetContentFolder(std::string folder)
{
    Folder() = std::move(folder);
}

std::string ContentFile(const std::string& name)
{
    auto downloaded = Downloaded().find(name);
    return downloaded == Downloaded().end() ? Folder() + "/" + name : downloaded->second;
}

std::vector<std::string> ContentNames(const std::string& start)
{
    std::set<std::string> names;
    size_t nameStart = start.rfind('/') + 1; // 0 without a folder
    std::string folder = Folder() + "/" + start.substr(0, nameStart);
    if (Files::FolderExists(folder)) {
        for (const std::string& path : Files::List(folder, start.substr(nameStart)))
            names.insert(path.substr(Folder().size() + 1));
    }
    for (auto file = Downloaded().lower_bound(start);
         file != Downloaded().end() && file->first.starts_with(start); ++file) {
        if (file->first.rfind('/') + 1 == nameStart)
            names.insert(file->first);
    }
    return {names.begin(), names.end()};
}

const DownloadedContent& GetDownloadedContent()
{
    return Downloaded();
}

void SetDownloadedContent(DownloadedContent files)
{
    Downloaded() = std::move(files);
}

}
