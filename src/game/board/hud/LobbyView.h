#pragma once

#include "game/board/hud/GameHud.h"
#include "game/board/hud/PlayButton.h"
#include "ui/windows/ModuleContainer.h"

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

// All that lies around the board. The scene has one, which is a service like its other views. It comes to
// life with GameUIManager::InitGameUI.
class LobbyView : public ModuleContainer {
public:
    SLOT(GameHudView, gameHud);
    SLOT(PlayButtonView, playButton);
};

// Its templates and mediators.
void AddLobby(ModuleManager& modules);
// Puts it on the HUD's layer:  Context->Install(ShowLobby(layers));
Ref<LobbyView> ShowLobby(UILayers& layers);

}
