#pragma once

#include "app/services/BundleSpriteTextureProvider.h"
#include "app/settings/StartSettings.h"
#include "framework/views/PrefabManager.h"

namespace Game {

// All content is on board and found by its name, but for players' pictures from the social network. Their
// addresses come from other players, so nobody else is asked for one.
class PrefabPathProviderConfiguration : public Tracked, public Injectable, public IPrefabPathProvider {
public:
    static constexpr std::string_view avatarPrefix = "fbavatar_"; // of a name that goes on with an address

    PrefabPath GetPath(const std::string& prefabName) const override
    {
        if (!prefabName.starts_with(avatarPrefix))
            return {PrefabSource::Resources, prefabName};
        std::string address = prefabName.substr(avatarPrefix.size());
        if (!address.starts_with(_pictures))
            return {PrefabSource::Resources, ""}; // where nothing lies
        return {PrefabSource::Avatars, address};
    }

    // Where a picture lies that comes in a bundle of textures. None of ours does.
    const BundleData* GetBundlePathAndVersion(const std::string& prefabName) const
    {
        return _textures->GetTexturePathAndVersion(prefabName);
    }

private:
    Inject<BundleSpriteTextureProvider> _textures{this};
    const std::string _pictures = ReadStartSettings().PictureUrl + "/";
};

}
