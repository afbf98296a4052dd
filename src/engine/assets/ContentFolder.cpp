#include "engine/assets/ContentFolder.h"

namespace Engine {

static std::string& Folder()
{
    static std::string folder = DEFAULT_CONTENT_FOLDER; // in the build folder
    return folder;
}

const std::string& ContentFolder()
{
    return Folder();
}

void SetContentFolder(std::string folder)
{
    Folder() = std::move(folder);
}

}
