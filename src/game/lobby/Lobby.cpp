/*
 * Installs the lobby's managers as services of the game, then registers its modules and views. The
 * order matters where one step fetches what another provides: ModuleManager has to be there before
 * the call.
 */
#include "game/lobby/Lobby.h"

#include "game/lobby/BoosterPill.h"
#include "game/lobby/DeviceButtonManager.h"
#include "game/lobby/EventBoosterAnnouncePopup.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/HudItems.h"
#include "game/lobby/LobbyMenus.h"
#include "game/lobby/LobbyView.h"
#include "game/lobby/MenuPopup.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallLobby(IContext& game)
{
    game.Install<GameUIManager>();
    game.Install<GameBubbleNotificationManager>();
    game.Install<HudItemsManager>();
    game.Install<LobbyMenus>();
    game.Install<DeviceButtonManager>();
    auto& modules = *game.Get<ModuleManager>();
    for (auto add : {AddBoosterPill, AddEventBoosterAnnouncePopup, AddGameHud, AddDiceProgress, AddPlayButton,
             AddPlayMultiplier})
        add(modules);
    // These two build their templates from the menu lists, so LobbyMenus has to be installed by
    // now.
    for (auto add : {AddGameMenu, AddMenuPopup})
        add(modules, game.Get<LobbyMenus>());
    for (auto add : {AddCheckPointsView, AddHudColumn, AddLobbyView})
        add(Views::Get());
}

}
