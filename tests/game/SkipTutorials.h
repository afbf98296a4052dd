#pragma once

#include "engine/assets/Assets.h"
#include "game/ITutorials.h"
#include "shared/profile/TutorialState.h"

namespace Game {

// Lets a new player know the game already. To be called before it starts.
inline void SkipTutorials()
{
    Profile::TutorialState all;
    for (TutorialType type : EnumValues<TutorialType>())
        all.Progress.push_back({.Type = int32_t(type), .Step = 9});
    Assets::Add("game/tutorial-state", [text = ToJson(all)] { return std::make_unique<TextAsset>(text); });
}

}
