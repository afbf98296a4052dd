#include "game/shop/LobbyIapAction.h"

#include "app/kit/ZandorraManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/services/Store.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardKind.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferLogicInfo.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "server/RpcManager.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Profile;

bool LobbyIapAction::Do()
{
    _iap->BUY.Add(this, [this](const Offer& offer, const IapPayload& payload) {
        if (offer.IsAd()) // whoever shows it tells the player
            return;
        _offer = offer;
        _latest = payload.InternalTransactionId;
        if (!offer.IsFree())
            Describe(offer, payload.BattlePassKey);
        _windows->Open(LoadingPopupData{.Animated = payload.IsFree});
    });
    _iap->COMPLETED.Add(this, &LobbyIapAction::OnAnswered);
    _iap->TIMEOUT.Add(this, [this] {
        if (_offer && _offer.IsFree())
            End();
        else
            End("WINDOW_STORE_PURCHASE_IN_PROGRESS", "WINDOW_STORE_PLZ_WAIT");
    });
    _iap->UNCONFIRMED.Add(this, &LobbyIapAction::TellOfUnconfirmed);
    if (_iap->IsPaymentUnconfirmed()) // since before the lobby
        TellOfUnconfirmed();
    _iap->PURCHASED.Add(this, [this](const PurchaseDto& purchase, const IapPayload& payload) {
        if (payload.Type != RpcPayloadType::Iap) // a prize, for whoever has claimed it
            return;
        // An older one leaves the latest in peace. A service may lose what was sent along.
        bool isLatest = payload.InternalTransactionId == _latest || payload.OpenId.empty();
        bool isExpected = _offer && isLatest;
        if (isExpected) // else somebody else may be loading, such as an advertisement
            End();
        if (isLatest && !_notice.IsDone()) // which asked the player to wait
            _windows->Close(SystemPopupData::Id());
        if (payload.IsFree)
            return;
        _queue->HandlePurchase();
        if (isExpected)
            _windows->Open(ShopPurchaseResultPopupData{.Purchase = purchase});
        else
            _queue->ShowAfterThrow(
                ShopPurchaseResultPopupData{.Purchase = purchase, .IsDeferredPurchase = true});
    });
    if (_iap->GetPurchases().IsNull()) // the start hasn't waited for them
        Start(FetchOldPurchases());
    return false;
}

// Nobody else knows any more of a prize that the player's last game has claimed.
Routine LobbyIapAction::FetchOldPurchases()
{
    while (!co_await _iap->FetchNewPurchases() && _rpc->IsConnected())
        co_await Seconds(30);
    for (const PurchaseDto& purchase : List(_iap->GetPurchases())) { // its window takes it out of there
        if (ZandorraIapManager::GetPayload(purchase).Type != RpcPayloadType::Iap)
            _queue->ShowAfterThrow(
                ShopPurchaseResultPopupData{.Purchase = purchase, .IsDeferredPurchase = true});
    }
}

// Tells the phone's store what the player will read there. A pass is more than what comes with it.
void LobbyIapAction::Describe(const Offer& offer, const String& passKey)
{
    auto info = _gameOffers->GetInfo(offer);
    if (!info)
        return;
    std::string goods = RewardKind::Describe(*_context, info->Items);
    if (auto pass = _passes->GetInfo(passKey))
        goods = _texts->Get(GetAdditionalData(*pass).Title) + (goods.empty() ? "" : ", " + goods);
    Engine::Store::Describe(offer.CurrentEntitySet().productKey->key, goods);
}

// Ends a purchase that has failed or takes its time. One that is paid has still to be granted.
void LobbyIapAction::OnAnswered(const PurchaseResult& result)
{
    using enum PurchaseStatus;
    if (!_offer || result.status == Success)
        return;
    switch (result.status) {
    case Pending:
        return End("WINDOW_STORE_PURCHASE_IN_PROGRESS", "WINDOW_STORE_PLZ_WAIT");
    case DuplicateProductError:
        return End("WINDOW_STORE_PURCHASE_DUPLICATED", "WINDOW_STORE_PURCHASE_DUPLICATE_DESCRIPTION");
    case ValidationFailed:
    case DuplicateTransactionId:
    case UserChanged: // `UNCONFIRMED` follows
        return End();
    case NoConnectionError:
    case NotInitializedError:
    case ProductNotFound:
    case ProductNotAvailableForPurchase:
        return End("WINDOW_STORE_CLOSED", "WINDOW_STORE_CLOSED_DESCRIPTION");
    default:
        End("WINDOW_STORE_PURCHASE_FAILED", "WINDOW_STORE_PURCHASE_CANCELED");
    }
}

// The store has the money, and only the support can find out whose it is.
void LobbyIapAction::TellOfUnconfirmed()
{
    auto getHelp = [iap = Ref(&*_iap), windows = Ref(&*_windows), zandorra = Ref(&*_zandorra)] {
        iap->ForgetUnconfirmedPayment();
        windows->Close(WindowId::SystemPopup);
        zandorra->ShowSupport();
    };
    _queue->ShowAfterThrow(SystemPopupData{.Picture = "icon_shop",
        .TitleText = _texts->Get("WINDOW_STORE_PURCHASE_UNCONFIRMED"),
        .DescriptionText = _texts->Get("WINDOW_STORE_PURCHASE_UNCONFIRMED_DESCRIPTION"),
        .ConfirmText = _texts->Get("PLAYER_WINDOW_SETTINGS_SUPPORT"),
        .ConfirmAction = getHelp});
}

void LobbyIapAction::End(std::string_view title, std::string_view description)
{
    _offer = {};
    _windows->Close(LoadingPopupData::Id());
    if (!title.empty())
        _notice = _windows->Ask(SystemPopupData{.Picture = "icon_shop",
            .TitleText = _texts->Get(title),
            .DescriptionText = _texts->Get(description),
            .ConfirmText = _texts->Get("OK")});
}

}
