/*
 * Decides from which path a piece of content is read: a downloaded file if its name has one,
 * otherwise the program's own. It shares a folder, a map from names to downloaded paths and a set
 * of paths already verified. SetDownloadedContent replaces the map, and ChooseContentFile verifies
 * a downloaded file when it is first asked for.
 */
#include "engine/assets/ContentFolder.h"

#include "base/ByteText.h"
#include "base/Console.h"
#include "base/Hash.h"
#include "engine/platform/Files.h"

#include <filesystem>
#include <set>

namespace Engine {

static std::string& Folder()
{
    static std::string folder = Files::ProgramPath("content");
    return folder;
}

static DownloadedContent& Downloaded()
{
    static auto& files = *new DownloadedContent;
    return files;
}

// Those of them that were found to be undamaged.
static std::set<std::string>& Checked()
{
    static auto& paths = *new std::set<std::string>;
    return paths;
}

const std::string& ContentFolder()
{
    return Folder();
}

void SetContentFolder(std::string folder)
{
    Folder() = std::move(folder);
}

// Throws for one that can't be used.
static void Check(const std::string& path)
{
    if (Checked().contains(path))
        return;
    // The file's name is its checksum, so the path alone tells what the content has to be.
    if (ToHex(Sha256(Files::Read(path))) != path.substr(path.rfind('/') + 1))
        throw std::runtime_error("the disk has damaged it");
    Checked().insert(path);
}

std::string ChooseContentFile(const std::string& name)
{
    auto downloaded = Downloaded().find(name);
    if (downloaded == Downloaded().end())
        return Folder() + "/" + name;
    std::string path = downloaded->second;
    try {
        Check(path);
        return path;
    } catch (const std::exception& error) {
        Console::Warn(fmt::format("{} has to be downloaded again: {}", name, error.what()));
    }
    // Later calls now go straight to the program's own file, and with the file gone
    // BundleCache::Has reports it as missing.
    Downloaded().erase(downloaded);
    std::error_code error;
    std::filesystem::remove(path, error);
    return Folder() + "/" + name;
}

std::vector<std::string> ContentNames(const std::string& start)
{
    std::set<std::string> names;
    // "texts/en" gives 6, so the folder is "texts/" and the names in it have to begin with "en".
    size_t nameStart = start.rfind('/') + 1; // 0 without a folder
    std::string folder = Folder() + "/" + start.substr(0, nameStart);
    if (Files::FolderExists(folder)) {
        for (const std::string& path : Files::List(folder, start.substr(nameStart)))
            names.insert(path.substr(Folder().size() + 1));
    }
    // The map is sorted, so the names that begin so lie next to each other.
    for (auto file = Downloaded().lower_bound(start);
         file != Downloaded().end() && file->first.starts_with(start); ++file) {
        // Leaves out deeper folders: for "texts/", the name "texts/a/b" gives 8 instead of 6.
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
    // The same path may hold a newly written file, so earlier results no longer count.
    Checked().clear();
}

}
