#include "game/shop/ZandorraIapManager.h"

#include "app/kit/ZandorraSegmentationManager.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "framework/log/Log.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/items/GameItemsManager.h"
#include "game/shop/AdsManager.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferLogicInfo.h"
#include "game/shop/OfflineGrants.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/ChainOfferService.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/time/INtpTimer.h"
#include "server/GrantedPurchases.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"

namespace Game {

using namespace Profile;

// The key of the payload in the data that are sent along with an order.
static constexpr const char* payloadKey = "IapPayload";
static constexpr const char* placementKey = "AdsPayload";

static constexpr const char* unconfirmedKey = "UnconfirmedPayment";

void ZandorraIapManager::Initialize()
{
    Manager::Initialize();
    _store->PURCHASE_RESTORED.Add(this, &ZandorraIapManager::OnRestored);
    _store->OPENED.Add(this, [this] { OFFERS_CHANGED.Invoke(); });
    _notify->Handle<OfferPurchasedNotifyMessage>(this, [this](const auto& message) {
        if (!message.Purchase)
            return;
        _toldPayloads[message.Purchase->OrderId] = message.DeveloperPayload;
        Check(message.Purchase->OrderId);
    });
}

// --- Offers

std::vector<OfferItemInfo> ZandorraIapManager::GetOffers(
    std::string_view placement, const Map<String, FieldValue>& situation) const
{
    std::vector<OfferItemInfo> infos;
    if (!_shop->IsOffersInitialized())
        return infos;
    CheckContext player = _segmentation->GetCheckContext();
    player.customFields.PutValues(situation);
    player.ResetCache();
    for (const Offer& offer : _offers->GetOffers(placement, player)) {
        auto info = CanBuyOffer(offer) && !offer.IsAd() ? GetInfo(offer) : std::nullopt;
        if (info)
            infos.push_back(*info);
    }
    for (const TriggerOfferResult& triggered : _triggered->GetTriggeredOffers()) {
        if (!triggered.offer.Data().placements.Contains(placement))
            continue;
        if (auto info = GetInfo(triggered.offer)) {
            info->End = triggered.ExpireAt.ToUnixSeconds();
            infos.push_back(*info);
        }
    }
    std::ranges::copy(_ads->GetOffers(placement, situation), std::back_inserter(infos));
    return infos;
}

std::optional<OfferItemInfo> ZandorraIapManager::GetOffer(const String& key, bool ignoreAvailability) const
{
    const CheckContext& player = _segmentation->GetCheckContext();
    Offer offer = _offers->GetOfferByKey(key, player);
    if (!offer)
        return {};
    bool isAvailable = CanBuyOffer(offer) && offer.IsAvailable(player);
    return isAvailable || ignoreAvailability ? GetInfo(offer) : std::nullopt;
}

std::vector<OfferItemInfo> ZandorraIapManager::GetChoices(const Offer& offer, int64_t most) const
{
    std::vector<OfferItemInfo> choices;
    CheckContext player = _segmentation->GetCheckContext();
    for (int64_t index = 1; index <= most; ++index) {
        player.customFields.Put("offer_index", index);
        player.ResetCache();
        if (std::ranges::none_of(
                offer.GetEntitySets(), [&](const EntitySet& set) { return set.IsFiltersMatch(player); }))
            continue;
        Offer choice = offer;
        choice.ClearOverrideEntitySet();
        choice.SetEntity(player);
        if (auto info = GetInfo(choice))
            choices.push_back(*info);
    }
    return choices;
}

bool ZandorraIapManager::CanBuyOffer(const Offer& offer) const
{
    if (offer.IsFree())
        return true;
    bool isSold = _store->CheckProduct(offer.CurrentEntitySet().productKey->key) == PurchaseStatus::Success;
    return isSold && _offers->GetOfferState(offer).status == OfferStatus::Available;
}

std::optional<OfferItemInfo> ZandorraIapManager::GetInfo(const Offer& offer) const
{
    const EntitySet& set = offer.CurrentEntitySet();
    if (!KnowsAll(set.entities)) {
        Log::Warning(LogChannel::Purchase, "Offer {} isn't shown", offer.Key());
        return {};
    }
    OfferItemInfo info{
        .Offer = offer, .State = _offers->GetOfferState(offer), .Price = _store->GetLocalPrice(offer)};
    if (!set.additional.IsNull())
        info.Look = set.TryParseAdditionalData<OfferAdditionalData>().value_or(OfferAdditionalData());
    info.Items = ConvertToItems(GetSortedEntities(set.entities, info.Look.EntitiesOrder));
    info.End = info.State.endTime;
    return info;
}

bool ZandorraIapManager::KnowsAll(const List<Entity>& entities) const
{
    return ToItems(entities).size() == entities.size();
}

ItemDefinitionList ZandorraIapManager::ConvertToItems(const List<Entity>& entities) const
{
    return _items->Convert(ToItems(entities));
}

void ZandorraIapManager::GenerateTriggerOffers(std::string_view placement)
{
    _triggered->GenerateTriggerOffers(placement, _segmentation->GetCheckContext());
    _families->Generate(placement);
    _ads->GenerateTriggerOffers(placement);
}

// --- Purchases

static Json SentAlong(const IapPayload& payload, const AdsPayload& placement = {})
{
    return Json::Of(Map<String, Json>{
        {payloadKey, Json::Of(payload)}, {placementKey, placement.Placement ? Json::Of(placement) : Json()}});
}

Task<PurchaseResult> ZandorraIapManager::Buy(Offer offer, IapPayload payload, AdsPayload placement)
{
    BUY.Invoke(offer, payload);
    return Follow(offer, _store->Buy(offer, {}, SentAlong(payload, placement)));
}

Task<PurchaseResult> ZandorraIapManager::BuyChainOffer(EndlessOfferInfo chain, IapPayload payload)
{
    const Offer& offer = chain.Current()->Offer;
    BUY.Invoke(offer, payload);
    return Follow(offer, chain.Type == EndlessOfferType::EndlessChain
                             ? _chains->Buy(chain.Key, SentAlong(payload))
                             : _progressChains->Buy(chain.Key, SentAlong(payload)));
}

Task<> ZandorraIapManager::NextChainOffer(const EndlessOfferInfo& chain)
{
    return chain.Type == EndlessOfferType::EndlessChain ? _chains->Next(chain.Key)
                                                        : _progressChains->Next(chain.Key);
}

Task<PurchaseResult> ZandorraIapManager::BuyBattlePass(String key, Offer offer, IapPayload payload)
{
    BUY.Invoke(offer, payload);
    return Follow(offer, _passes->Buy(key, SentAlong(payload)));
}

Task<PurchaseResult> ZandorraIapManager::Follow(Offer offer, Task<PurchaseResult> purchase)
{
    PurchaseResult result = co_await purchase;
    COMPLETED.Invoke(result);
    OFFERS_CHANGED.Invoke();
    CheckPayment(result);
    if (result.status == PurchaseStatus::Success && !offer.IsAd()) // which the player has yet to watch
        Start(AwaitGrant(result.orderId, true));
    co_return result;
}

// A payment has ended for which nobody waits any more.
void ZandorraIapManager::OnRestored(const PurchaseResult& result)
{
    OFFERS_CHANGED.Invoke();
    CheckPayment(result);
    if (result.status == PurchaseStatus::Success)
        Start(AwaitGrant(result.orderId, false));
}

void ZandorraIapManager::CheckPayment(const PurchaseResult& result)
{
    using enum PurchaseStatus;
    if (result.status != ValidationFailed && result.status != DuplicateTransactionId)
        return;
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

bool ZandorraIapManager::IsGranted(const String& orderId) const
{
    return _completed.Contains(orderId) || FindBy(_purchases, &PurchaseDto::OrderId, orderId);
}

// The profile service says by a message that it has granted the order. If none comes it is asked, less and
// less often.
Routine ZandorraIapManager::AwaitGrant(String orderId, bool isPlayerWaiting)
{
    constexpr double patience = 5, longest = 600; // seconds
    for (double pause = patience; pause < longest; pause *= 2) {
        co_await UntilOrLate([=, this] { return IsGranted(orderId); }, pause);
        if (IsGranted(orderId))
            co_return Announce(orderId); // it may have come with the news of another one
        if (isPlayerWaiting && pause == patience)
            TIMEOUT.Invoke();
        co_await FetchNewPurchases();
    }
}

Task<> ZandorraIapManager::FetchNewPurchases()
{
    const List<PurchaseDto> known = _purchases;
    if (!co_await _profileServer->FetchPurchases())
        co_return;
    for (const PurchaseDto& purchase : List(_purchases)) {
        if (!FindBy(known, &PurchaseDto::OrderId, purchase.OrderId))
            Announce(purchase.OrderId);
    }
}

static bool HasPayload(const PurchaseDto& purchase)
{
    return !purchase.Metadata[payloadKey].IsNull() || !purchase.Metadata["Type"].IsNull();
}

// A prize that was claimed brings the claim's own payload, which says so by its type.
IapPayload ZandorraIapManager::GetPayload(const PurchaseDto& purchase)
{
    try {
        Json payload = purchase.Metadata[payloadKey];
        return (payload.IsNull() ? purchase.Metadata : payload).As<IapPayload>();
    } catch (const JsonError&) { // it wasn't bought in a window
        return {};
    }
}

void ZandorraIapManager::SetState(List<PurchaseDto> purchases)
{
    _purchases = {};
    std::ranges::for_each(purchases, std::bind_front(&ZandorraIapManager::Keep, this));
}

bool ZandorraIapManager::Keep(PurchaseDto purchase)
{
    if (IsGranted(purchase.OrderId))
        return false;
    if (const Json* told = _toldPayloads.Find(purchase.OrderId); told && !HasPayload(purchase))
        purchase.Metadata = *told;
    _purchases.push_back(std::move(purchase));
    return true;
}

// After a restart a message may come again though the purchase has been taken. Only the service knows that.
Task<> ZandorraIapManager::Check(String orderId)
{
    co_await FetchNewPurchases();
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
    if (!known || _ads->IsSelling(orderId) || _announced.Contains(orderId))
        return;
    _announced.push_back(orderId);
    PurchaseDto purchase = *known;
    IapPayload payload = GetPayload(purchase);
    PURCHASED.Invoke(purchase, payload);
    if (payload.IsFree)
        _owed->Pay(CompletePurchase(purchase));
    OFFERS_CHANGED.Invoke();
}

Rewards ZandorraIapManager::CompletePurchase(const PurchaseDto& purchase)
{
    return Take(purchase) ? _items->Owe(purchase.Items) : Rewards();
}

bool ZandorraIapManager::Take(const PurchaseDto& purchase)
{
    if (_purchases.RemoveWhere([&](const PurchaseDto& known) { return known.OrderId == purchase.OrderId; }) ==
        0)
        return false;
    Log::Info(LogChannel::Purchase, "Complete order {}", purchase.OrderId);
    _completed.push_back(purchase.OrderId);
    _offline->Take(purchase.OrderId);
    IapPayload payload = GetPayload(purchase);
    Tell(_profileServer->CompletePurchase({purchase.OrderId}, payload), purchase, payload);
    return true;
}

Rewards ZandorraIapManager::CompleteSignedPurchase(const PurchaseResult& order, IapPayload payload)
{
    if (order.jsonWebToken.empty() || _completed.Contains(order.orderId))
        return {};
    PurchaseDto purchase{
        .OrderId = order.orderId, .TransactionId = order.transactionId, .Items = ToItems(order.entities)};
    _completed.push_back(order.orderId);
    _purchases.RemoveWhere([&](const PurchaseDto& known) { return known.OrderId == order.orderId; });
    PURCHASED_SIGNED.Invoke(purchase, payload);
    Tell(_profileServer->CompletePurchaseSigned(order.jsonWebToken, payload), purchase, payload);
    return _items->Owe(purchase.Items);
}

Task<> ZandorraIapManager::Tell(Task<bool> taking, PurchaseDto purchase, IapPayload payload)
{
    if (co_await taking)
        PURCHASE_TOOK.Invoke(purchase, payload);
}

}
