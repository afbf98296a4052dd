/*
 * Serves files from Folder: the request path without its first slash is the file name, and a name
 * that leaves the folder or doesn't exist gets a 404.
 */
#include "services/ContentService.h"

#include "engine/platform/Files.h"

namespace Game {

LocalServer::Reply ContentService::Answer(const LocalServer::Request& request) const
{
    std::string name = request.path.substr(1), path = Folder + "/" + name;
    bool isThere = !Folder.empty() && Files::StaysInFolder(name) && Files::Exists(path);
    return isThere ? LocalServer::Reply{.body = Files::Read(path)} : LocalServer::Reply{.status = 404};
}

}
