/*
 * Brings the content up to date while the game starts. UpdateCatalog sets its hooks, initializes
 * the bundles with the build's catalogue, updates the catalogues that have news and then downloads
 * the start bundle.
 */
#include "app/services/BundleContentHelper.h"

#include "app/services/BundleContentConfig.h"
#include "app/settings/LocalizationManager.h"
#include "engine/assets/Bundles.h"
#include "framework/log/Log.h"

namespace Game {

std::string BundleContentHelper::GetUpdateCatalogPath(std::string path, int32_t updateVersion)
{
    // In "catalog_20.0.hash" the last two dots enclose "0", which update 3 turns into "3". A path
    // with fewer than two dots comes back unchanged. Position 0 is ruled out because 0 - 1 would
    // wrap round and search the whole path.
    size_t extension = path.rfind('.');
    size_t version = extension == 0 || extension == path.npos ? path.npos : path.rfind('.', extension - 1);
    if (version != path.npos)
        path.replace(version, extension - version, fmt::format(".{}", updateVersion));
    return path;
}

Task<> BundleContentHelper::UpdateCatalog(int32_t updateVersion)
{
    Bundles::SetErrorHandler([](const std::exception& error) {
        Log::Error(LogChannel::Bundles, "content can't be loaded: {}", error.what());
    });
    // Set before Initialize, so that its request for the ".hash" file already goes to the wanted
    // update.
    Bundles::SetAddressTransform([=](const std::string& address) {
        return address.ends_with(".hash") ? GetUpdateCatalogPath(address, updateVersion) : address;
    });
    Bundles::SetFileCheck([](const std::string& name, const std::string& content) {
        if (name.starts_with("Localization/"))
            ReadTexts(content);
    });
    co_await Bundles::Initialize(
        BundleContentConfig::RemotePath(fmt::format("catalog_{}.hash", BundleContentConfig::CatalogVersion)));

    std::vector<std::string> catalogues = co_await Bundles::CheckCatalogues();
    Log::Info(
        LogChannel::Bundles, "{} catalogues have news: {}", catalogues.size(), fmt::join(catalogues, ", "));
    if (!catalogues.empty())
        co_await Bundles::UpdateCatalogues(std::move(catalogues));
    co_await Bundles::Download(startBundle);
}

}
