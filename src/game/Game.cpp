#include "game/Game.h"

#include "framework/views/UILayers.h"
#include "game/ads/Ads.h"
#include "game/analytics/Analytics.h"
#include "game/attack/Attack.h"
#include "game/board/Board.h"
#include "game/board/scene/BoardView.h"
#include "game/boosters/GameBoosterManager.h"
#include "game/calendar/GameCalendarManager.h"
#include "game/cards/Cards.h"
#include "game/cells/Cells.h"
#include "game/challenges/GameChallengeTasksManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/city/City.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/friends/Friends.h"
#include "game/gifts/GameGiftManager.h"
#include "game/items/GameItemsManager.h"
#include "game/journal/GameJournalManager.h"
#include "game/lobby/LobbyView.h"
#include "game/missions/GameMissionsManager.h"
#include "game/piggypath/PiggyPathWindow.h"
#include "game/profile/Profile.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/Rewards.h"
#include "game/settings/SettingsWindow.h"
#include "game/shields/GameShieldsManager.h"
#include "game/shop/Shop.h"
#include "game/spies/GameSpyHuntManager.h"
#include "game/stampclub/StampClubWindow.h"
#include "game/thimbles/GameThimblesManager.h"
#include "game/tournament/TourneysManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/wheel/WheelOfFortuneWindow.h"

namespace Game {

// All features. What one needs of another it finds by itself, whatever their order. Only analytics come last,
// for they tell what all others have made of an event.
static constexpr void (*features[])(IContext& game) = {
    InstallTutorials, // others listen to it from their beginning
    InstallAds,
    InstallAttack,
    InstallBoard,
    InstallBoosters,
    InstallCalendar,
    InstallCards,
    InstallCells,
    InstallChallenges,
    InstallCheckPoints,
    InstallCity,
    InstallExperience,
    InstallFriends,
    InstallGifts,
    InstallItems,
    InstallJournal,
    InstallLobby,
    InstallMissions,
    InstallPiggyPath,
    InstallProfile,
    InstallQueue,
    InstallRewards,
    InstallSettings,
    InstallShields,
    InstallShop,
    InstallSpies,
    InstallStampClub,
    InstallThimbles,
    InstallTournament,
    InstallWheel,
    InstallAnalytics,
};

void GameExtension::Extend(IContext& game)
{
    for (auto install : features)
        install(game);
}

void ShowGame(IContext& game)
{
    game.Install(Views::Make<BoardView>());
    game.Install(game.Get<UILayers>()->Show<LobbyView>(UILayer::HUD));
}

}
