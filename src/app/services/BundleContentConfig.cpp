/*
 * Builds a bundle file's web address from the content server named in the start settings.
 */
#include "app/services/BundleContentConfig.h"

#include "app/settings/StartSettings.h"

namespace Game {

std::string BundleContentConfig::RemotePath(std::string_view file)
{
    std::string server = ReadStartSettings().ContentUrl;
    return server.empty() ? "" : fmt::format("{}/production/bundles/Android/{}", server, file);
}

}
