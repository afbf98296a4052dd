#pragma once

#include "base/Event.h"
#include "base/Task.h"

#include <map>

namespace Game {

struct BundleData {
    std::string Url;
    int32_t Version = 0;

    bool operator==(const BundleData&) const = default;
};

// Knows in which texture bundle a sprite lies, from a manifest that lists the bundles for each kind of
// device. A game with such bundles loads its manifest once and asks before it loads a sprite. This one has
// none yet.
class BundleSpriteTextureProvider : public Tracked {
public:
    Event<> ERROR; // the manifest could not be had

    Task<> LoadManifestAsync(std::string manifestUrl, int32_t manifestVersion);

    bool IsReady() const { return _isReady; }
    const std::vector<BundleData>& GetMainBundles() const { return _mainBundles; } // to be loaded at once
    // None where no bundle holds it. Manifests write names in lower case; here capitals make no difference.
    const BundleData* GetTexturePathAndVersion(std::string_view spriteName) const;

    void Reset();

private:
    struct Manifest {
        std::vector<BundleData> main;
        std::map<std::string, BundleData> bySprite;
    };
    static Manifest Read(
        std::string_view text, int32_t version, const std::string& target, const std::string& format);

    bool _isReady = false;
    std::vector<BundleData> _mainBundles;
    std::map<std::string, BundleData> _bundleMap;
};

}
