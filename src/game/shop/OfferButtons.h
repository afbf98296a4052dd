#pragma once

#include "game/lobby/HudItems.h"
#include "game/shop/OfferItemInfo.h"

namespace ZandorraSDK {
class OfferTaskChainService;
}

namespace Game {

class GameOffers;
class GamePlayManager;
class OfferFamilies;
class WindowsManager;

// What a button beside the board says, and the window that it opens.
struct OfferNotice {
    HudItemInfo Button;
    AnyWindowData Window;
    OfferLook Look;
    const char* Words = "";     // the key of what stands in place of the time
    std::optional<int64_t> End; // in Unix seconds
    int32_t News = 0; // how many things wait to be taken or looked at; below 0 some do, without a number
    bool IsNewsLocked = false; // they can't be taken yet
    bool IsReady = false;      // a prize waits
    bool HasMoved = false;     // points have come since the player's last visit
    Offer Ad;                  // the button starts this advertisement in place of opening a window
    HudSide Side = HudSide::Left;
};

// Makes `HudItemInfo::Key`. An offer that ends at another time gets another button.
std::string GetButtonKey(const std::string& fullKey, std::optional<int64_t> end);

// Puts buttons for the shop and its offers beside the board. An offer without a window gets none.
class OfferButtons : public Manager {
public:
    Event<std::vector<OfferNotice>&> COLLECT; // features add the notices of their offers
    Event<> CHANGED;                          // before buttons come and go

    const OfferNotice* Find(const std::string& key) const; // none for an offer that is gone

protected:
    void Initialize() override;

private:
    void OnNews();
    void LookAround();

    // Each of these adds the notices from one source.
    void AddShop();
    void AddOffers();
    void AddChains();
    void AddTasks();

    std::vector<OfferNotice> _notices;

    Inject<AppStateManager> _appStates{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<ModuleManager> _modules{this};
    Inject<OfferFamilies> _families{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<WindowsManager> _windows{this};
};

}
