#pragma once

#include "framework/views/PrefabManager.h"

namespace Game {

// All content is on board and found by its name, but for players' pictures from a social network.
class PrefabPathProviderConfiguration : public Tracked, public IPrefabPathProvider {
public:
    PrefabPath GetPath(const std::string& prefabName) const override
    {
        constexpr std::string_view prefix = "fbavatar_"; // followed by the player's id there
        if (prefabName.starts_with(prefix))
            return {PrefabSource::Avatars, prefabName.substr(prefix.size())};
        return {PrefabSource::Resources, prefabName};
    }
};

}
