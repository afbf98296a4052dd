#pragma once

#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"
#include "game/shop/OfferItemInfo.h"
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
struct TourneyVisualInfo;

// Opens every window with something to see in it, so that nobody has to play until it comes.
class WindowCheats final : public Manager {
public:
    std::vector<Cheat> GetCheats();

private:
    // How each window is opened. Most of them need to be told what to show.
    using Openers = std::map<WindowId, std::function<void()>>;

    // Opens a window with the record that `make` answers. That may be none, if there is nothing to show.
    template <class Make> void Add(Openers& openers, Make make);

    void AddBoardGames(Openers& openers);
    void AddRewards(Openers& openers);
    void AddFeatures(Openers& openers);
    void AddEvents(Openers& openers);
    void AddOffers(Openers& openers);
    void AddPopups(Openers& openers);

    void Attack();
    void OpenSpyHuntTooltip();
    void CreateFakeChallenge();
    String BeginChallenge();
    std::string BeginCups();
    std::vector<TourneyVisualInfo> GetRaces() const;
    template <class Data>
    std::optional<Data> Sell(
        const char* offer, std::string_view placement = OfferPlacement::MainScreen) const;
    template <class Data> Data CloseLater(Data popup);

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
