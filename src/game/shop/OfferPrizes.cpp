#include "game/shop/OfferPrizes.h"

#include "base/Find.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "game/items/GameItemsManager.h"
#include "game/items/OwedItems.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "server/GrantedPurchases.h"
#include "server/notify/GameNotifyManager.h"
#include "ui/core/ToastManager.h"

namespace Game {

using Profile::PurchaseDto;

void OfferPrizes::Initialize()
{
    Manager::Initialize();
    auto noteCredit = [this](const auto&, const Poly<RpcPayload>& cause) {
        if (cause)
            _credited.insert(cause->InternalTransactionId);
    };
    _notify->ON_INVENTORY_UPDATE.Add(this, noteCredit);
    _notify->ON_DICES_UPDATE.Add(this, noteCredit);
    _iap->PURCHASED.Add(this, [this](const PurchaseDto& purchase, const IapPayload& payload) {
        if (_untold.erase(payload.InternalTransactionId) > 0)
            Show(_iap->CompletePurchase(purchase));
        if (_paid.erase(payload.InternalTransactionId) > 0)
            _iap->Take(purchase); // it has come too late to be shown
    });
    Start(ClaimWhatWasLeft());
}

Task<std::optional<Rewards>> OfferPrizes::Receive(Task<LogicClaimResult> claim, RpcPayload payload)
{
    LogicClaimResult result = co_await claim;
    if (!result.Success)
        co_return std::nullopt;
    co_return co_await AwaitPrize(payload.InternalTransactionId, result.Rewards);
}

// A purchase is worth what it says. If the service hasn't made one after some seconds, it credits prizes
// directly.
Task<Rewards> OfferPrizes::AwaitPrize(String claimId, List<Entity> prize)
{
    constexpr double early = 2, patience = 5; // seconds
    auto findPurchase = [this, claimId] {
        return FindFirst(_iap->GetPurchases(), [&](const PurchaseDto& purchase) {
            return ZandorraIapManager::GetPayload(purchase).InternalTransactionId == claimId;
        });
    };
    auto isHere = [=, this] { return findPurchase() || _credited.contains(claimId); };
    co_await UntilOrLate(isHere, early);
    if (!isHere())
        _iap->FetchNewPurchases(); // the player needn't wait for a message that is lost
    co_await UntilOrLate(isHere, patience - early);
    bool isTold = isHere();
    if (!isTold) {
        Task<bool> news = _iap->FetchNewPurchases();
        isTold = co_await WhenAny(news, Seconds(patience)) == 0 && news.Result();
    }
    if (const PurchaseDto* purchase = findPurchase())
        co_return _iap->CompletePurchase(PurchaseDto(*purchase));
    if (_iap->HasArrived(claimId)) // and another window has handed it over
        co_return {};
    if (isTold)
        co_return Pay(claimId, prize);
    _untold.insert(claimId);
    Start(AskAgain(claimId, prize));
    _toasts->Show("WINDOW_STORE_PURCHASE_IN_PROGRESS");
    co_return {};
}

// Until its purchase is taken, the services refuse what the player does with a prize, such as opening a pack.
// So nobody gets one before they have told whether there is a purchase.
Routine OfferPrizes::AskAgain(String claimId, List<Entity> prize)
{
    constexpr double pause = 10; // seconds
    do
        co_await Seconds(pause);
    while (_untold.contains(claimId) && !_credited.contains(claimId) && !co_await _iap->FetchNewPurchases());
    if (_untold.erase(claimId) > 0)
        Show(Pay(claimId, prize));
}

void OfferPrizes::Show(Rewards prize)
{
    if (!prize.empty())
        _queue->ShowAfterThrow(RewardWindowData{.Items = std::move(prize)});
}

Rewards OfferPrizes::Pay(const String& claimId, const List<Entity>& prize)
{
    _paid.insert(claimId);
    Start(TakeLate(claimId));
    return _items->Owe(ToItems(prize));
}

// It may still become a purchase.
Routine OfferPrizes::TakeLate(String claimId)
{
    for (double pause = 5; pause < 600 && _paid.contains(claimId) && !_credited.contains(claimId);
         pause *= 2) {
        co_await Seconds(pause);
        co_await _iap->FetchNewPurchases();
    }
}

Task<std::optional<Rewards>> OfferPrizes::ClaimTask(OfferTaskChainInfo task, std::string openId)
{
    OfferTaskPayload payload;
    payload.OpenId = openId;
    if (!co_await _tasks->Claim(task.Key, Json::Of(String(ToJson(payload)))))
        co_return std::nullopt;
    TASK_CLAIMED.Invoke(task, payload);
    co_return co_await AwaitPrize(
        payload.InternalTransactionId, task.GetOffer(0).CurrentEntitySet().entities);
}

Task<std::optional<Rewards>> OfferPrizes::ClaimCheckpoint(String chainKey, std::string openId)
{
    OfferProgressPayload payload;
    payload.OpenId = openId;
    payload.ChainKey = chainKey;
    return Receive(_chains->ClaimCheckpoint(chainKey, Json::Of(payload)), payload);
}

// A chain claims its prizes in its window. Those that were won when the game ended, or that the shop refused,
// come now: the window may never open again. Claimed any earlier, a prize would also be in the states that
// the game still has to fetch.
Routine OfferPrizes::ClaimWhatWasLeft()
{
    co_await Until([this] { return _owed->HasBegun() && _chains->IsInitialized(); }, 1);
    for (const OfferProgressChainInfo& chain : _chains->GetInfos()) {
        for (auto now = std::optional(chain); now && now->State->CanClaim(*now->Config);
             now = _chains->GetInfo(chain.Key)) {
            std::optional<Rewards> prize = co_await ClaimCheckpoint(chain.Key, NewGuid());
            if (!prize)
                break;
            if (!prize->empty())
                _queue->ShowAfterThrow(RewardWindowData{.Items = *prize}, Peace::Rest);
        }
    }
}

}
