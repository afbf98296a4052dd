/*
 * Sells offers for a watched advertisement and shows the interstitials that come unasked. The
 * events of both formats are wired once in Initialize, and StartAds takes the stage from Off
 * through Starting to On, or back to Off if that fails. A purchase goes from Watch to Buy to Sell:
 * Buy keeps the one sale slot, the loading popup and the cleanup, while Sell places the order,
 * shows the advertisement and settles. Events that are raised meanwhile read the sale to learn
 * their order, so it has to stay set until Sell has ended. Interstitials do the same with the
 * record of their latest show.
 */
#include "game/shop/AdsManager.h"

#include "app/kit/ZandorraSegmentationManager.h"
#include "app/settings/LocalizationManager.h"
#include "app/states/AppStateManager.h"
#include "base/Find.h"
#include "base/SecureRandom.h"
#include "framework/log/Log.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/AdLimits.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/profiles/ProfilesModuleAnalytics.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "server/GrantedPurchases.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void AdsManager::Initialize()
{
    Manager::Initialize();
    AdFormat &rewarded = Ads::Rewarded(), &interstitial = Ads::FullScreen();
    // Rewarded() and Interstitial() dereference these optionals, so neither may be called before
    // this point.
    _rewarded.emplace(rewarded, "rewarded");
    _rewarded->AD_LOADED.Add(this, [this](const AdInfo& info) {
        if (info.revenue > 0)
            _habits->AddAdCache(float(info.revenue));
        // A player's first advertisements may change his segments at once, others with the next fetch.
        const ProfileAdData& loaded = _habits->GetAdCacheData();
        // With three rewarded units the check passes while the count is 1 to 3, and no longer at
        // 4.
        if (loaded.AdRevenue != 0 && loaded.AdRevenueCount <= _rewarded->Units().Count()) {
            Log::Info(LogChannel::Segmentation, "[SegmentationTriggers] ResetDefaultCheckContext");
            _segmentation->ResetDefaultCheckContext();
        }
        REWARDED_LOADED.Invoke(info);
    });
    _rewarded->AD_SHOWED.Add(this, [this](const AdInfo& info) { Tell(AdsActionType::Show, info); });
    _rewarded->AD_ERROR.Add(this, [this](AdsErrorData error) {
        // Units also load while a sale runs, so a loading error says nothing about the order. Only
        // a failed display belongs to it.
        if (_sale && error.Type == "FailedToDisplay") {
            error.OfferKey = _sale->Payload.OfferExtKey;
            error.OrderId = _sale->OrderId;
        }
        AD_ERROR.Invoke(error);
    });
    rewarded.CLICKED.Add(this, [this](const AdInfo& info) { Tell(AdsActionType::AdClicked, info); });
    rewarded.REWARDED.Add(this, [this](const AdInfo& info) {
        Tell(AdsActionType::Rewarded, info);
        if (info.revenue > 0)
            _habits->AddAdOrder(float(info.revenue));
    });

    _interstitial.emplace(interstitial, "interstitial");
    _interstitial->AD_ERROR.Add(this, [this](AdsErrorData error) {
        // The record still holds the placement of the last show, which would be a wrong label for
        // a loading error.
        if (error.Type == "FailedToDisplay")
            error.Placement = _interstitialShow.Placement;
        INTERSTITIAL_ERROR.Invoke(error);
    });
    // The three events differ only in source and target. Each replaces the advertisement's data in
    // the record but keeps its placement and transaction id, so listeners can tell that they
    // belong to one show.
    for (auto [happened, told] : {std::pair(&_interstitial->AD_SHOWED, &INTERSTITIAL_SHOWED),
             {&interstitial.DISPLAYED, &INTERSTITIAL_DISPLAYED},
             {&interstitial.REVENUE_PAID, &INTERSTITIAL_REVENUE_PAID}}) {
        happened->Add(this, [this, told](const AdInfo& info) {
            _interstitialShow.Info = info;
            told->Invoke(_interstitialShow);
        });
    }
    _experience->CHANGE_STATE.Add(this, [this] { StartAds(); });
    _zandorra->REMOTE_CONFIGS_FETCHED.Add(this, [this](bool isSuccess) {
        if (isSuccess)
            OnConfigsFetched();
    });
}

void AdsManager::OnConfigsFetched()
{
    // Must come first, as both UseConfig and StartAds read the configuration.
    _config.Refresh();
    if (_stage == Stage::On) {
        // New groups may bring units that have no advertisement yet, hence the loading after it.
        UseConfig();
        _rewarded->Load();
        _interstitial->Load();
    } else if (_appStates->Current() == AppState::Lobby) {
        StartAds();
    }
}

void AdsManager::UseConfig()
{
    _rewarded->SetConfig(
        _config->RewardedAdUnitsAndroid, _config->RewardedFallbackPlacement, _config->RewardedFallbackIgnore);
    _interstitial->SetConfig(_config->InterstitialAdUnitsAndroid, _config->InterstitialFallbackPlacement,
        _config->InterstitialFallbackIgnore);
    Ads::SetVerboseLog(_config->IsVerboseLoggingEnabled);
    Ads::SetInterstitialExternalCooldown(_config->InterstitialExternalCooldown);
}

// Advertisements start with the player's first points of experience, or as soon as an offer needs one.
void AdsManager::StartAds(const Offer& needed)
{
    int32_t experience = _experience->GetExperience();
    // Even an unlock value of 0 needs one point: 0 of 0 stays locked, 1 of 0 is enough. With 50, a
    // player with 49 still waits.
    bool isUnlocked = experience > 0 && experience >= _config->UnlockExperience;
    // An empty offer counts as none. The one forced start is used up even if it then fails, and
    // after that only experience can start the advertisements.
    bool isForced = needed && !_isForced;
    if (_stage != Stage::Off || !_zandorra->IsInited() || (!isUnlocked && !isForced))
        return;
    // Set before the asynchronous start, so that further calls leave at the check above instead of
    // starting twice.
    _stage = Stage::Starting;
    if (isForced) {
        _isForced = true;
        AD_ERROR.Invoke({.Type = "ForceInit",
            .Error = fmt::format("Unlock experience: {}, current: {}", _config->UnlockExperience, experience),
            .OfferKey = needed.ExtKey()});
    }
    UseConfig();
    Ads::Initialize({}, Guard(this, [this](bool isSuccess) {
        // Going back to Off lets a later call try again. The stage is set before INITIALIZED is
        // raised, because that event comes in both cases and listeners have to ask IsInited().
        _stage = isSuccess ? Stage::On : Stage::Off;
        Log::Info(LogChannel::Ads, "Advertisements {}", isSuccess ? "have started" : "can't start");
        INITIALIZED.Invoke();
        if (!isSuccess)
            return;
        Ads::SetUserId(fmt::format("{},{}", _account->GetAccountId(), _account->GetAccountInternalUserId()));
        _rewarded->Load();
        _interstitial->Load();
    }));
}

void AdsManager::Tell(AdsActionType action, const AdInfo& info, std::string reason)
{
    if (!reason.empty())
        Log::Info(LogChannel::Ads, "No advertisement for an offer: {}", reason);
    // Clicks and rewards can arrive when nothing is being sold. They are then told with an empty
    // order and payload.
    Sale sale = _sale.value_or(Sale());
    AD_ACTION.Invoke({.Action = action,
        .Reason = std::move(reason),
        .OrderId = sale.OrderId,
        .Info = info,
        .Payload = sale.Payload});
}

void AdsManager::ShowDebugger()
{
    if (_stage == Stage::On)
        Ads::ShowDebugger();
}

// --- Offers

std::vector<Offer> AdsManager::GetOffers(
    std::string_view placement, const Map<String, FieldValue>& situation) const
{
    std::vector<Offer> offers;
    if (!_zandorra->IsInited() || !_offers->HasCatalogue())
        return offers;
    if (!_limits->Allow(*_rewarded, placement)) {
        Log::Info(LogChannel::Ads, "No offers for {}: the limits don't allow them", placement);
        return offers;
    }
    // Several contexts can yield the same offer, so duplicates are dropped by key and the first
    // find keeps its position. The order matters: Watch and GenerateTriggerOffers take the first
    // element.
    for (const CheckContext& context : _limits->Describe(*_rewarded, situation)) {
        for (const Offer& offer : _offers->GetOffers(placement, context)) {
            bool isNew = !FindBy(offers, &Offer::Key, offer.Key());
            if (offer.IsAd() && isNew && _offers->GetOfferState(offer).status == OfferStatus::Available &&
                KnowsAll(offer.CurrentEntitySet().entities))
                offers.push_back(offer);
        }
    }
    return offers;
}

void AdsManager::GenerateTriggerOffers(std::string_view placement)
{
    if (_stage == Stage::On) {
        for (const CheckContext& context : _limits->Describe(*_rewarded))
            _triggered->GenerateTriggerOffers(placement, context);
        return;
    }
    // Without running advertisements no trigger offers are made in this call. The first shop offer
    // serves instead as the reason to start them.
    std::vector<Offer> inShop = GetOffers(OfferPlacement::Shop); // where the player will look some time
    if (!inShop.empty())
        PrepareFor(inShop[0]);
}

// --- Sales

Task<AdsBuyResult> AdsManager::Buy(
    Offer offer, IapPayload payload, AdsPayload placement, std::optional<EndlessOfferInfo> chain)
{
    if (_sale) {
        Log::Info(LogChannel::Ads, "Can't buy {}, another offer in process", offer.ExtKey());
        // Raised directly, because Tell would attach the payload of the sale that is in process,
        // not that of the refused one.
        AD_ACTION.Invoke({.Action = AdsActionType::Error,
            .Reason = "Another ads offer buying in process",
            .Payload = payload});
        co_return {};
    }
    _sale = Sale{.Payload = payload};
    _windows->Open(LoadingPopupData{.Animated = true});
    Task<AdsBuyResult> selling = Sell(offer, placement, chain);
    // If Sell doesn't end properly, the result is an unpaid one and the cleanup below still runs.
    AdsBuyResult result = co_await selling.Ended() ? selling.Result() : AdsBuyResult();
    Log::Info(LogChannel::Ads, "{} is {}", offer.ExtKey(), result.Success ? "paid" : "not paid");
    // The slot is emptied and the limits are counted before the popup closes, so whoever reacts to
    // its closing finds the new state and can buy again.
    _sale = {};
    _iap->HoldBack({});
    if (result.Success)
        _limits->Count(*_rewarded, payload.AdsPlacement);
    _windows->Close(LoadingPopupData::Id()); // at which all look what they can still offer
    if (!result.Success)
        Refuse();
    co_return result;
}

// A player who has seen the advertisement gets what was ordered: for the token that came with the order, or
// because the service has heard of it and grants it. Whichever comes first settles the sale.
Task<AdsBuyResult> AdsManager::Sell(Offer offer, AdsPayload placement, std::optional<EndlessOfferInfo> chain)
{
    constexpr double patience = 5; // until one is loaded, and until the service grants what was seen
    StartAds(offer);
    co_await UntilOrLate([this] { return _rewarded->IsLoaded(); }, patience);
    // The wait also ends when its time is up, so the condition has to be asked once more.
    if (!_rewarded->IsLoaded()) {
        Tell(AdsActionType::Error, {}, _stage == Stage::On ? "Ads isn't loaded" : "Ads isn't initialized");
        co_return {};
    }
    Tell(AdsActionType::OfferClick, {});
    PurchaseResult order = co_await (
        chain ? _iap->BuyChainOffer(*chain, _sale->Payload) : _iap->Buy(offer, _sale->Payload, placement));
    Log::Info(LogChannel::Ads, "The order {} for an advertisement: {}", order.orderId, NameOf(order.status));
    if (order.status != PurchaseStatus::Success)
        co_return {};

    // From here on the events of the advertisement carry the order's id, and a failed display can
    // name it.
    _sale->OrderId = order.orderId;
    // Set before the advertisement starts, since the grant may arrive while it is still running.
    // Buy lifts it with an empty id, whichever way Sell ends.
    _iap->HoldBack(order.orderId);
    // Marks the choice to watch, not the success: it stays even if the player breaks off.
    _watched.insert(_sale->Payload.AdsPlacement);
    bool isSeen = co_await _rewarded->Show(order.orderId);
    // A chain needs both switches. With only the first one on, a single offer is claimed by token,
    // while a chain offer waits for the grant.
    bool isJwtEnabled = _config->IsJwtEnabled && (!chain || _config->IsChainJwtEnabled);
    bool canClaim = isJwtEnabled && !order.jsonWebToken.empty() && !order.entities.empty();
    if (isSeen && !canClaim)
        co_await UntilOrLate([=, this] { return _iap->IsGranted(order.orderId); }, patience);
    // Called even if the advertisement wasn't seen to its end or the wait ran out; its answer
    // alone decides. No value means unpaid, while an empty list of rewards still is a success.
    std::optional<Rewards> items = _iap->CompleteWatched(order, _sale->Payload, isSeen && canClaim);
    // Awaited before the result is returned, so Buy's loading popup covers the chain's move too.
    if (items && chain)
        co_await _iap->NextChainOffer(*chain);
    co_return {.Success = items.has_value(), .Items = items.value_or(Rewards())};
}

void AdsManager::Refuse()
{
    _windows->Open(SystemPopupData{.TitleText = _texts->Get("ADS_VIDEO_LOAD_FAILED"),
        .DescriptionText = _texts->Get("ADS_VIDEO_LOAD_HINT"),
        .ConfirmText = _texts->Get("OK")});
}

Task<bool> AdsManager::Watch(Offer offer, IapPayload payload, AdsPayload placement)
{
    AdsBuyResult result = co_await Buy(offer, payload, placement);
    // A success without items leaves the reward to the caller. The window isn't awaited, so the
    // answer comes while it may still be open.
    if (!result.Items.empty())
        _windows->ShowChain(RewardWindowData{.Items = result.Items});
    co_return result.Success;
}

Task<bool> AdsManager::Watch(std::string_view placement, std::string openId, AdsPayload signedPlacement)
{
    constexpr auto icon = PurchaseTriggerId::OfferIcon;
    constexpr auto player = PurchaseTriggerSourceId::Manual;
    std::vector<Offer> offers = GetOffers(placement);
    if (!offers.empty())
        co_return co_await Watch(
            offers[0], MakePayload(offers[0], {placement, icon, player}, openId), signedPlacement);
    Refuse();
    co_return false;
}

// --- Those that come by themselves

bool AdsManager::CanShowInterstitial(std::string_view placement) const
{
    // ShowInterstitial doesn't ask the limits itself, so callers have to ask here first.
    return _interstitial->IsLoaded() && _limits->Allow(*_interstitial, placement);
}

Task<bool> AdsManager::ShowInterstitial(std::string placement)
{
    // Filled before the show, because the events raised during it send this record on.
    _interstitialShow = {.Placement = placement, .InternalTransactionId = NewGuid()};
    Log::Info(LogChannel::Ads, "Interstitial show, placement: {}", placement);
    bool isShown = co_await _interstitial->Show();
    if (isShown)
        _limits->Count(*_interstitial, placement);
    co_return isShown;
}

}
