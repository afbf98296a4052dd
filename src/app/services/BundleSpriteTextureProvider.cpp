/*
 * Loads a manifest of texture bundles and then tells which bundle holds a sprite.
 * LoadManifestAsync fetches the text, has Read parse it on a worker for this device's target and
 * format, and only then replaces the stored bundles and sets _isReady. A failed download sends
 * ERROR and leaves the earlier data in place.
 */
#include "app/services/BundleSpriteTextureProvider.h"

#include "app/services/BundleRuntimeUtils.h"
#include "base/Text.h"
#include "base/Workers.h"
#include "engine/net/WebRequest.h"
#include "framework/log/Log.h"

#include <pugixml.hpp>

namespace Game {

// Answers an empty text when it can't be had.
static Task<std::string> Fetch(std::string url)
{
    constexpr int32_t maxAttempts = 5;
    std::string problem;
    for (int32_t attempt = 0; attempt < maxAttempts; ++attempt) {
        WebRequest request("GET", url);
        request.Start();
        co_await request;
        std::string text(ByteView(request.Body().value_or(std::vector<uint8_t>())).Text());
        // An empty body counts as a failed attempt even if the request succeeded, because empty
        // text is how the caller learns of failure. The next attempt follows without a pause.
        if (request.Result() == WebResult::Success && !text.empty())
            co_return text;
        problem = request.Error();
    }
    Log::Error(LogChannel::Net, "[BundleSpriteTextureProvider] LoadManifestAsync Error: {}; manifestUrl: {}",
        problem, url);
    co_return "";
}

Task<> BundleSpriteTextureProvider::LoadManifestAsync(std::string manifestUrl, int32_t manifestVersion)
{
    std::string text = co_await Fetch(manifestUrl);
    if (text.empty()) {
        ERROR.Invoke();
        co_return;
    }
    BundleRuntimeUtils device;
    // The names of target and format are worked out here, before the work is handed over, and
    // everything is captured by value. Read is static, so the worker touches none of the
    // provider's members.
    Manifest manifest = co_await Workers::Run(
        [=, target = NameOf(device.GetBuildTarget()), format = NameOf(device.TextureTarget())] {
            return Read(text, manifestVersion, target, format);
        });
    _mainBundles = std::move(manifest.main);
    _bundleMap = std::move(manifest.bySprite);
    _isReady = true;
    Log::Info(LogChannel::Net, "[BundleSpriteTextureProvider] LoadManifestAsync Done: {}", manifestUrl);
}

static bool ReadFlag(std::string_view text)
{
    // A missing attribute reads as empty text and means false. Anything else, such as "1", throws
    // and so ends the reading of the whole manifest.
    if (text.empty() || EqualsIgnoringCase(text, "false"))
        return false;
    if (EqualsIgnoringCase(text, "true"))
        return true;
    throw std::runtime_error(fmt::format("'{}' is neither true nor false", text));
}

BundleSpriteTextureProvider::Manifest BundleSpriteTextureProvider::Read(
    std::string_view text, int32_t version, const std::string& target, const std::string& format)
{
    pugi::xml_document file;
    if (auto result = file.load_buffer(text.data(), text.size()); !result)
        throw std::runtime_error(fmt::format("the manifest can't be read: {}", result.description()));

    pugi::xml_node root = file.child("manifest");
    // Without a match pugixml gives an empty node, whose attributes read as empty text.
    pugi::xml_node platform = root.child("platforms").find_child([&](pugi::xml_node node) {
        return node.attribute("name").value() == target && node.attribute("format").value() == format;
    });
    Manifest manifest;
    for (pugi::xml_node texture : root.child("textures").children("texture")) {
        std::string_view own = texture.attribute("version").value();
        // With a manifest version of 7, a texture without its own version gets 7 and one with "3"
        // gets 3, which also replaces "{0}" in the address. A version that is no number becomes 0.
        BundleData bundle{.Version = own.empty() ? version : ParseNumber<int32_t>(own).value_or(0)};
        bundle.Url = Replace(platform.attribute("url").value(), "{0}", std::to_string(bundle.Version)) +
                     texture.attribute("name").value();
        if (ReadFlag(texture.attribute("needToLoad").value()))
            manifest.main.push_back(bundle);
        // If several textures list the same sprite, the last one wins.
        for (const std::string& sprite : Split(texture.text().get(), ","))
            manifest.bySprite[sprite] = bundle;
    }
    return manifest;
}

const BundleData* BundleSpriteTextureProvider::GetTexturePathAndVersion(std::string_view spriteName) const
{
    // Only the question is put in lower case; the keys stay as the manifest wrote them. The
    // returned pointer leads into _bundleMap and holds until another manifest replaces it.
    auto bundle = _bundleMap.find(ToLower(spriteName));
    return _isReady && bundle != _bundleMap.end() ? &bundle->second : nullptr;
}

void BundleSpriteTextureProvider::Reset()
{
    // _bundleMap keeps its entries, but without this flag the lookup answers none.
    _isReady = false;
    _mainBundles.clear();
}

}
