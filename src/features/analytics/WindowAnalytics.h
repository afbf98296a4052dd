/*
 * Declares the manager that describes opened windows to analytics, including the popup itself and
 * any offer, chain or task that its data holds. Windows arrive as AnyWindowData, so the more
 * specific methods have to find out which data they were given. POPUP_OPENS passes its event by
 * non-const reference: handlers in other features write into it and so help to build the event,
 * rather than merely observe it.
 */
#pragma once

#include "features/analytics/AnalyticsEvents.h"
#include "framework/Manager.h"
#include "game/shop/OfferItemInfo.h"
#include "ui/windows/WindowData.h"

namespace ZandorraSDK {
class INtpTimer;
class StoreService;
class TriggerOfferService;
}

namespace Game {

class AppStateManager;
class BackOffice;
class GameMetaStateManager;
class GameOffers;
class GameStateManager;
class PurchaseAnalytics;
class WindowsManager;
class ZandorraManager;

// Reports which windows open, why, and what they offer.
class WindowAnalytics : public Manager {
public:
    Event<PopupShowEvent&, const AnyWindowData&> POPUP_OPENS; // features add why their windows do

protected:
    void Initialize() override;

private:
    void OnOpen(WindowId id, const AnyWindowData& window);
    void TellPopup(WindowId id, const AnyWindowData& window);
    std::string GetPlacement() const;

    // Does nothing for windows with other data.
    template <class Data> void TellOffer(const AnyWindowData& window);
    void TellChain(const AnyWindowData& window);
    void TellTask(const AnyWindowData& window);
    // The event is taken by value, so it can be completed here without changing the caller's copy.
    void Tell(OfferShowEvent event, const WindowData<>& window, const PlacementOfferData& from,
        const std::vector<Offer>& offers);

    Inject<AppStateManager> _appStates{this};
    Inject<BackOffice> _backOffice{this};
    Inject<GameMetaStateManager> _way{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GameStateManager> _states{this};
    Inject<INtpTimer> _clock{this};
    Inject<PurchaseAnalytics> _purchases{this};
    Inject<StoreService> _store{this};
    Inject<TriggerOfferService> _triggered{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
