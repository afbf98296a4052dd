#pragma once

#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

// Changes a text in the settings that come with the game, wherever it stands in the file.
inline void EditSettings(
    GameSettingsManager& settings, const char* scope, std::string_view sought, std::string_view replacement)
{
    std::string path = fmt::format("JSON/{}", scope);
    std::string text = Base::Replace(Assets::Load<TextAsset>(path)->text, sought, replacement);
    Assets::Add(path, [text] { return std::make_unique<TextAsset>(text); });
    settings.ReadLocal();
}

}
