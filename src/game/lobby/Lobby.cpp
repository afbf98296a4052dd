#include "game/lobby/Lobby.h"

#include "game/lobby/BoosterPill.h"
#include "game/lobby/DeviceButtonManager.h"
#include "game/lobby/EventBoosterAnnouncePopup.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/HudItems.h"
#include "game/lobby/LobbyView.h"
#include "game/lobby/MenuPopup.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallLobby(IContext& game)
{
    game.Install<GameUIManager>();
    game.Install<GameBubbleNotificationManager>();
    game.Install<HudItemsManager>();
    game.Install<DeviceButtonManager>();
    for (auto add : {AddBoosterPill, AddEventBoosterAnnouncePopup, AddGameHud, AddGameMenu, AddMenuPopup,
             AddDiceProgress, AddPlayButton, AddPlayMultiplier})
        add(*game.Get<ModuleManager>());
    for (auto add : {AddCheckPointsView, AddHudColumn, AddLobbyView})
        add(Views::Get());
}

}
