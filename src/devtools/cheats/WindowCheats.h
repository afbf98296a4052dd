#pragma once

#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"
#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace ZandorraSDK {
class ActionManager;
class INtpTimer;
class StampsService;
class SupportOverlay;
class TourneysService;
}

namespace Game {

class GameBoosterManager;
class GameCardsManager;
class GameChallengeTasksManager;
class GameItemsManager;
class GamePlayManager;
class GameSettingsManager;
class GameStateManager;
class GameThimblesManager;
class GameUIManager;
class InventoryManager;
class OfferFamilies;
class PlayerExperienceManager;
class SkillsManager;
class TourneysManager;
class WindowsManager;
class ZandorraIapManager;
class ZandorraManager;

// Opens every window with something to see in it, so that nobody has to play until it comes.
class WindowCheats final : public Manager {
public:
    std::vector<Cheat> GetCheats();

private:
    // What windows show that don't know it themselves. One that answers nothing lets it come in another way,
    // or has none now.
    using Rows = std::map<WindowId, std::function<AnyWindowData()>>;

    void AddBoardGames(Rows& rows);
    void AddRewards(Rows& rows);
    void AddFeatures(Rows& rows);
    void AddEvents(Rows& rows);
    void AddOffers(Rows& rows);
    void AddPopups(Rows& rows);

    template <class Data> AnyWindowData Sell(const char* offer, std::string_view placement) const;
    AnyWindowData Wait(AnyWindowData popup);
    void Attack();
    String BeginChallenge();
    String BeginCups();
    AnyWindowData EndCups();
    AnyWindowData BeginBooster();
    AnyWindowData Buy();
    std::optional<String> FindTourney() const;

    void OpenSpyHuntTooltip();
    AnyWindowData OpenWheelWindow() const;
    void CreateFakeChallenge();

    Rewards Prizes() const;
    DateTime After(double seconds) const;

    Inject<ActionManager> _actions{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameCardsManager> _cards{this};
    Inject<GameChallengeTasksManager> _challenges{this};
    Inject<GameItemsManager> _items{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStateManager> _states{this};
    Inject<GameThimblesManager> _thimbles{this};
    Inject<GameUIManager> _ui{this};
    Inject<INtpTimer> _clock{this};
    Inject<InventoryManager> _inventory{this};
    Inject<OfferFamilies> _families{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<SkillsManager> _skills{this};
    Inject<StampsService> _stamps{this};
    Inject<SupportOverlay> _support{this};
    Inject<TourneysManager> _tourneys{this};
    Inject<TourneysService> _tourneyService{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraManager> _kit{this};
};

}
