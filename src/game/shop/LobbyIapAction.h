#pragma once

#include "framework/actions/ActionBase.h"
#include "sdk/shop/offers/Offer.h"

namespace ZandorraSDK {
class BattlePassService;
struct PurchaseResult;
}

namespace Game {

class GameOffers;
class LocalizationManager;
class RpcManager;
struct SystemPopupData;
class ZandorraManager;
class WindowsManager;
class WindowsQueueManager;
class ZandorraIapManager;

// Tells the player how each purchase goes, in whatever window it has begun.
class LobbyIapAction : public ActionBase {
    bool Do() override;
    Routine FetchOldPurchases();
    void Describe(const Offer& offer, const String& passKey);
    void OnAnswered(const PurchaseResult& result);
    void End(std::string_view title = {}, std::string_view description = {});
    void TellOfUnconfirmed();

    Offer _offer;                  // that the player is buying
    String _latest;                // the transaction of the latest purchase
    Task<SystemPopupData> _notice; // the last one of a purchase, as long as it is open

    Inject<BattlePassService> _passes{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<LocalizationManager> _texts{this};
    Inject<RpcManager> _rpc{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraManager> _zandorra{this};
};

}
