/*
 * Orders purchases from the store, waits until the profile service has granted them and hands them
 * over once. The ways to buy end in Follow, which reports the store's answer and starts
 * AwaitGrant. Granted orders enter _purchases through Keep, are made known by Announce, and leave
 * through Take, which moves their id to _completed. _announced and _completed make repeated news
 * harmless, since the same order may arrive by message, by fetching and by the service's list.
 */
#include "game/shop/ZandorraIapManager.h"

#include "base/Find.h"
#include "base/Text.h"
#include "base/Waits.h"
#include "framework/log/Log.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/board/GamePlayManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/OwedItems.h"
#include "game/shop/OfferLogicInfo.h"
#include "game/shop/OfflineGrants.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/ChainOfferService.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/time/INtpTimer.h"
#include "server/GrantedPurchases.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"

namespace Game {

using namespace Profile;

// The key of the payload in the data that are sent along with an order.
static constexpr const char* payloadKey = "IapPayload";
// Present only when an advertisement's placement was given; otherwise its value is null.
static constexpr const char* placementKey = "AdsPayload";

// Its mere presence is the flag, so it has to be deleted rather than set to false.
static constexpr const char* unconfirmedKey = "UnconfirmedPayment";

void ZandorraIapManager::Initialize()
{
    Manager::Initialize();
    _store->ForgetBuyers();
    _store->PURCHASE_RESTORED.Add(this, &ZandorraIapManager::OnRestored);
    // The lambda copies the items, because it may run long after the event, once the owed items
    // have begun.
    _profileServer->CLAIMED_LATE.Add(this, [this](const ItemDefinitionList& items) {
        _owed->WhenBegun([=, this] { _owed->Pay(_items->Owe(items)); });
    });
    _notify->Handle<OfferPurchasedNotifyMessage>(this, [this](const auto& message) {
        if (!message.Purchase)
            return;
        // Stored before fetching, as Keep takes a missing payload from here and AwaitGrant looks
        // here for orders that the service no longer lists.
        _told[message.Purchase->OrderId] = message;
        FetchAndAnnounce(message.Purchase->OrderId);
    });
}

static Json SentAlong(const IapPayload& payload, const AdsPayload& placement = {})
{
    return Json::Of(Map<String, Json>{
        {payloadKey, Json::Of(payload)}, {placementKey, placement.Placement ? Json::Of(placement) : Json()}});
}

Task<PurchaseResult> ZandorraIapManager::Buy(Offer offer, IapPayload payload, AdsPayload placement)
{
    BUY.Invoke(offer, payload);
    return Follow(offer, payload, _store->Buy(offer, {}, SentAlong(payload, placement)));
}

Task<PurchaseResult> ZandorraIapManager::BuyChainOffer(EndlessOfferInfo chain, IapPayload payload)
{
    // The chain must have a current offer. The reference points into this call's chain and is
    // valid until Follow has made its copy.
    const Offer& offer = chain.Current()->Offer;
    BUY.Invoke(offer, payload);
    return Follow(offer, payload,
        chain.Type == EndlessOfferType::EndlessChain
            ? _chains->Buy(chain.Key, {}, SentAlong(payload))
            : _progressChains->Buy(chain.Key, {}, SentAlong(payload)));
}

Task<> ZandorraIapManager::NextChainOffer(const EndlessOfferInfo& chain)
{
    return chain.Type == EndlessOfferType::EndlessChain ? _chains->Next(chain.Key)
                                                        : _progressChains->Next(chain.Key);
}

Task<PurchaseResult> ZandorraIapManager::BuyBattlePass(String key, Offer offer, IapPayload payload)
{
    BUY.Invoke(offer, payload);
    return Follow(offer, payload, _passes->Buy(key, SentAlong(payload)));
}

// The shared end of all purchases. The order is already under way when this is called, and BUY has
// been raised before it.
Task<PurchaseResult> ZandorraIapManager::Follow(
    Offer offer, IapPayload payload, Task<PurchaseResult> purchase)
{
    PurchaseResult result = co_await purchase;
    Log::Info(LogChannel::Purchase, "OnCompleted : {}", NameOf(result.status));
    // The grant can overtake the store's answer. If the order was announced and the answer then
    // fails, the player already has the goods and must not be told of a failure.
    bool isLost =
        result.status != PurchaseStatus::Success && _arrived.contains(payload.InternalTransactionId);
    if (!isLost) // else only the answer has failed, and the player may be buying something else by now
        COMPLETED.Invoke(result);
    CheckPayment(result);
    if (result.status == PurchaseStatus::Success && !offer.IsAd()) // which the player has yet to watch
        Start(AwaitGrant(result.orderId, true));
    co_return result;
}

// A payment has ended for which nobody waits any more.
void ZandorraIapManager::OnRestored(const PurchaseResult& result)
{
    CheckPayment(result);
    // Nobody is waiting, so this grant raises no TIMEOUT and isn't taken from a message alone.
    if (result.status == PurchaseStatus::Success)
        Start(AwaitGrant(result.orderId, false));
}

void ZandorraIapManager::CheckPayment(const PurchaseResult& result)
{
    using enum PurchaseStatus;
    if (result.status != ValidationFailed && result.status != DuplicateTransactionId)
        return;
    // Stored before the event, so that a handler which tells the player at once can call
    // ForgetUnconfirmedPayment and the flag stays deleted.
    _prefs->SetAsync(unconfirmedKey, true);
    UNCONFIRMED.Invoke();
}

bool ZandorraIapManager::IsPaymentUnconfirmed() const
{
    return _prefs->Has(unconfirmedKey);
}

void ZandorraIapManager::ForgetUnconfirmedPayment()
{
    _prefs->Delete(unconfirmedKey);
}

// Orders already taken count too. Otherwise an outdated list from the service could bring them
// back.
bool ZandorraIapManager::IsGranted(const String& orderId) const
{
    return _completed.Contains(orderId) || FindBy(_purchases, &PurchaseDto::OrderId, orderId);
}

// The profile service says by a message that it has granted the order. If none comes it is asked, less and
// less often.
Routine ZandorraIapManager::AwaitGrant(String orderId, bool isPlayerWaiting)
{
    constexpr double early = 2, patience = 5, longest = 600; // seconds
    // Starting as late means that TIMEOUT is never raised for a restored payment.
    bool isLate = !isPlayerWaiting;
    auto isGranted = [=, this] { return IsGranted(orderId); };
    co_await UntilOrLate(isGranted, early);
    if (!isGranted())
        FetchNewPurchases(); // which mostly helps before the player must be told to wait
    // The pauses are 3, 6, 12 and so on up to 384 seconds, so without an answer the checks fall at
    // about 5, 11, 23 and finally 767 seconds, plus the time spent fetching.
    for (double pause = patience - early; pause < longest; pause *= 2) {
        co_await UntilOrLate(isGranted, pause);
        if (isGranted())
            co_return Announce(orderId); // it may have come with the news of another one
        const auto* told = isPlayerWaiting ? _told.Find(orderId) : nullptr;
        if (told && !told->Purchase->Items.empty())
            co_return ProcessPurchase(*told->Purchase); // the player's other device has taken it
        // TIMEOUT is raised once at most. While it is disabled the exchange isn't reached, so a
        // later round can still raise it.
        if (!IsTimeoutDisabled && !std::exchange(isLate, true))
            TIMEOUT.Invoke();
        co_await FetchNewPurchases();
    }
}

Task<bool> ZandorraIapManager::FetchNewPurchases()
{
    // A snapshot from before the request, to tell which orders it has added.
    const List<PurchaseDto> known = _purchases;
    if (!co_await _profileServer->FetchPurchases())
        co_return false;
    // Goes through a copy, since a handler of PURCHASED may take a purchase and so change
    // _purchases during the loop.
    for (const PurchaseDto& purchase : List(_purchases)) {
        if (!FindBy(known, &PurchaseDto::OrderId, purchase.OrderId))
            Announce(purchase.OrderId);
    }
    co_return true;
}

// A prize that was claimed brings the claim's own payload, which says so by its type.
static Json FindPayload(const PurchaseDto& purchase)
{
    // There are two layers: the metadata hold the map made by SentAlong, and the entry in it is
    // unpacked once more.
    Json sentAlong = UnpackPayload(purchase.Metadata), payload = UnpackPayload(sentAlong[payloadKey]);
    return payload.IsNull() && !sentAlong["Type"].IsNull() ? sentAlong : payload;
}

IapPayload ZandorraIapManager::GetPayload(const PurchaseDto& purchase)
{
    try {
        return FindPayload(purchase).As<IapPayload>();
    } catch (const JsonError&) { // it wasn't bought in a window
        return {};
    }
}

void ZandorraIapManager::SetState(List<PurchaseDto> purchases)
{
    // Emptied first because Keep refuses orders that are already listed. Nothing is announced
    // here; the purchases wait until someone asks for them.
    _purchases = List<PurchaseDto>::Empty();
    std::ranges::for_each(purchases, std::bind_front(&ZandorraIapManager::Keep, this));
}

bool ZandorraIapManager::Keep(PurchaseDto purchase)
{
    if (IsGranted(purchase.OrderId))
        return false;
    // The service's list may come without the payload, and then nobody could tell which window
    // bought this. The message has it.
    if (const auto* told = _told.Find(purchase.OrderId); told && FindPayload(purchase).IsNull())
        purchase.Metadata = told->DeveloperPayload;
    _purchases.push_back(std::move(purchase));
    return true;
}

// After a restart a message may come again though the purchase has been taken. Only the service knows that.
Task<> ZandorraIapManager::FetchAndAnnounce(String orderId)
{
    co_await FetchNewPurchases();
    // Does nothing if the fetch has announced the order already or the service no longer lists it.
    Announce(orderId);
}

void ZandorraIapManager::ProcessPurchase(const PurchaseDto& purchase)
{
    if (Keep(purchase))
        Announce(purchase.OrderId);
    else
        Log::Warning(LogChannel::Purchase, "Order {} is known already", purchase.OrderId);
}

void ZandorraIapManager::Announce(String orderId)
{
    const PurchaseDto* known = FindBy(_purchases, &PurchaseDto::OrderId, orderId);
    // An order held back isn't noted as announced, so it can still be announced once the hold has
    // ended.
    if (!known || orderId == _heldBack || _announced.Contains(orderId))
        return;
    // Noted before the event, so that a handler which leads back here doesn't announce the order
    // twice.
    _announced.push_back(orderId);
    // A copy, because a handler may take the purchase, and the pointer into _purchases would then
    // no longer hold.
    PurchaseDto purchase = *known;
    IapPayload payload = GetPayload(purchase);
    // Follow looks here to see whether a failed answer came too late to matter.
    _arrived.insert(payload.InternalTransactionId);
    if (payload.IsFree)
        NoteInHistory(orderId, payload);
    PURCHASED.Invoke(purchase, payload);
    // Comes after the handlers. If one of them has taken the purchase, CompletePurchase returns
    // nothing and nothing is credited twice.
    if (payload.IsFree)
        Start(Credit(std::move(purchase)));
}

// The shop may have yet to answer, and would offer it again until then.
void ZandorraIapManager::NoteInHistory(const String& orderId, const IapPayload& payload)
{
    if (!_history->Find(orderId))
        _history->Add({{.orderId = orderId,
            .status = PurchaseHistoryStatus::Completed,
            .offerKey = Split(payload.OfferExtKey, ":")[0],
            .time = int32_t(_clock->GetCurrentUnixTimeInt())}});
}

// While the game starts, its managers would forget what they get.
Routine ZandorraIapManager::Credit(PurchaseDto purchase)
{
    co_await Until([this] { return _owed->HasBegun(); });
    _owed->Pay(CompletePurchase(purchase));
}

Rewards ZandorraIapManager::CompletePurchase(const PurchaseDto& purchase)
{
    if (!Take(purchase))
        return {};
    // A spin of the wheel is paid with what the wheel yields, not with the items of the purchase.
    if (GetPayload(purchase).AdsPlacement != OfferPlacement::AdsSpinWheel)
        return _items->Owe(purchase.Items);
    int32_t index = -1; // of no interest: the wheel for which the player has won this spin is gone
    return _items->Owe(_play->SpinFortuneWheel(index));
}

bool ZandorraIapManager::Take(const PurchaseDto& purchase)
{
    // The purchase is read again after the removal, so the caller must not pass a reference to an
    // element of _purchases.
    if (_purchases.RemoveWhere([&](const PurchaseDto& known) { return known.OrderId == purchase.OrderId; }) ==
        0)
        return false;
    Log::Info(LogChannel::Purchase, "Complete order {}", purchase.OrderId);
    // From here on Keep refuses the order, even if the service lists it again before it has heard
    // that it was taken.
    _completed.push_back(purchase.OrderId);
    _offline->Take(purchase.OrderId);
    IapPayload payload = GetPayload(purchase);
    TellWhenTaken(_profileServer->CompletePurchase({purchase.OrderId}, payload), purchase, payload);
    return true;
}

std::optional<Rewards> ZandorraIapManager::CompleteWatched(
    const PurchaseResult& order, IapPayload payload, bool canClaim)
{
    // The grant may have arrived while the player was watching. Then it is taken like any other,
    // and the signed token isn't needed.
    if (const PurchaseDto* granted = FindBy(_purchases, &PurchaseDto::OrderId, order.orderId)) {
        // Copied because Take removes the element that the pointer refers to.
        PurchaseDto purchase = *granted;
        PURCHASED_SIGNED.Invoke(purchase, payload);
        Take(purchase);
        return _items->Owe(purchase.Items);
    }
    // With neither a grant nor leave to claim there is no result, which differs from an empty list
    // of rewards.
    if (!canClaim)
        return {};
    Log::Info(LogChannel::Purchase, "Complete signed order {}", order.orderId);
    PurchaseDto purchase{
        .OrderId = order.orderId, .TransactionId = order.transactionId, .Items = ToItems(order.entities)};
    // The order was never in _purchases. Noting it as completed makes Keep refuse a grant that
    // arrives later, so the player isn't rewarded twice.
    _completed.push_back(order.orderId);
    PURCHASED_SIGNED.Invoke(purchase, payload);
    auto claim = _profileServer->CompletePurchaseSigned(order.jsonWebToken, payload, purchase.Items);
    TellWhenTaken(claim, purchase, payload);
    // The rewards are owed at once, without waiting for the service to answer the claim.
    return _items->Owe(purchase.Items);
}

Task<> ZandorraIapManager::TellWhenTaken(Task<bool> taking, PurchaseDto purchase, IapPayload payload)
{
    // If the service doesn't confirm, no event is raised, but the purchase stays taken on this
    // side.
    if (co_await taking)
        PURCHASE_TOOK.Invoke(purchase, payload);
}

}
