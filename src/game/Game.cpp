/*
 * Puts the game together and shows it. Extend runs the install functions from top to bottom, so a
 * folder that adds to another's tables has to stand below it in the list. ShowGame works on the
 * same kind of context and needs UILayers in it.
 */
#include "game/Game.h"

#include "framework/views/UILayers.h"
#include "game/ads/Ads.h"
#include "game/attack/Attack.h"
#include "game/board/Board.h"
#include "game/board/scene/BoardView.h"
#include "game/boosters/Boosters.h"
#include "game/cells/Cells.h"
#include "game/checkpoints/CheckPoints.h"
#include "game/city/City.h"
#include "game/events/Events.h"
#include "game/experience/Experience.h"
#include "game/items/Items.h"
#include "game/lobby/Lobby.h"
#include "game/lobby/LobbyView.h"
#include "game/offers/Offers.h"
#include "game/places/Places.h"
#include "game/profile/Profile.h"
#include "game/queue/Queue.h"
#include "game/rewards/Rewards.h"
#include "game/settings/Settings.h"
#include "game/shields/Shields.h"
#include "game/shop/Shop.h"
#include "game/spies/Spies.h"
#include "game/wheel/Wheel.h"

namespace Game {

// Each folder may add to the tables of those above it.
static constexpr void (*folders[])(IContext& game) = {
    InstallEvents,
    InstallItems,
    InstallRewards,
    InstallPlaces,
    InstallBoard,
    InstallQueue,
    InstallShields,
    InstallExperience,
    InstallSettings,
    InstallProfile,
    InstallLobby,
    InstallBoosters,
    InstallCheckPoints,
    InstallShop,
    InstallAds,
    InstallCity,
    InstallAttack,
    InstallCells,
    InstallSpies,
    InstallWheel,
    InstallOffers,
};

void GameExtension::Extend(IContext& game)
{
    // An exception from one folder ends the loop, and those after it are not installed.
    for (auto install : folders)
        install(game);
}

void ShowGame(IContext& game)
{
    // The board is made without a parent and installed before the lobby is even made.
    game.Install(Views::Make<BoardView>());
    // Show makes the HUD canvas too if the scene brought none.
    game.Install(game.Get<UILayers>()->Show<LobbyView>(UILayer::HUD));
}

}
