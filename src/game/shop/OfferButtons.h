#pragma once

#include "game/lobby/HudItems.h"
#include "game/shop/OfferItemInfo.h"

namespace ZandorraSDK {
class OfferTaskChainService;
class StampsService;
}

namespace Game {

class GamePlayManager;
class OfferFamilies;
class WindowsManager;
class ZandorraIapManager;

// What a button beside the board says, and the window that it opens.
struct OfferNotice {
    HudItemInfo Button;
    AnyWindowData Window;
    String Words;               // a key; seen where there is no time to tell
    std::optional<int64_t> End; // in Unix seconds
    int32_t News = 0;           // things to take or to look at; below 0 nobody counts them
    bool IsReady = false;       // a prize waits
    Offer Ad;                   // or it shows this one at once
    HudSide Side = HudSide::Left;
};

// Puts the shop and whatever it offers beside the board, if there is a window for it.
class OfferButtons : public Manager {
public:
    Event<> CHANGED; // before buttons come and go

    const OfferNotice* Find(const std::string& key) const; // none for an offer that is gone

protected:
    void Initialize() override;

private:
    void OnNews();
    void LookAround();

    // Where they come from.
    void AddShop();
    void AddOffers();
    void AddChains();
    void AddTasks();
    void AddPasses();
    void AddStamps();

    std::vector<OfferNotice> _notices;

    Inject<AppStateManager> _appStates{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<INtpTimer> _clock{this};
    Inject<ModuleManager> _modules{this};
    Inject<OfferFamilies> _families{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<StampsService> _stamps{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraIapManager> _iap{this};
};

}
