/*
 * Decides which advertisements may come, sells offers for watching them and counts what was shown.
 * Two AdUnits, one for each format, do the loading and showing; they are created in Initialize,
 * and StartAds gives them their units once the service is ready. GetOffers and the interstitial
 * check ask IsAvailable, which also remembers the mediator that AddImpression needs later. A sale
 * runs from Watch through Buy to Sell: the order is placed first, then the advertisement is shown,
 * and then the purchase is completed.
 */
#include "game/ads/AdsManager.h"

#include "app/kit/ZandorraSegmentationManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/profiles/ProfilesModuleAnalytics.h"
#include "sdk/remoteconfigs/AdvertisingConfigService.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/offers/OfferService.h"
#include "shared/Find.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

static constexpr const char* provider = "fake"; // its name in the limits

// Pointers to members let the same code read the settings of either format. UnitsOf compares
// addresses, so a Format has to be passed by reference; a copy of this one would be taken for the
// interstitial.
const AdsManager::Format AdsManager::rewardedFormat{
    "rewarded", &AdsConfig::RewardedFallbackPlacement, &AdsConfig::RewardedFallbackIgnore};
const AdsManager::Format AdsManager::interstitialFormat{
    "interstitial", &AdsConfig::InterstitialFallbackPlacement, &AdsConfig::InterstitialFallbackIgnore};

void AdsManager::Initialize()
{
    Manager::Initialize();
    _rewarded.emplace(Ads::Rewarded());
    _interstitial.emplace(Ads::FullScreen());
    for (AdUnits* units : {&*_rewarded, &*_interstitial})
        units->AD_ERROR.Add(this, [this](const AdsErrorData& error) { AD_ERROR.Invoke(error); });
    _rewarded->AD_LOADED.Add(this, [this](const AdInfo& info) {
        _habits->AddAdCache(float(info.revenue));
        _segmentation->ResetDefaultCheckContext();
    });
    _experience->CHANGE_STATE.Add(this, [this] { StartAds(false); });
}

// With the first points of experience, or as soon as an offer needs one.
void AdsManager::StartAds(bool isForced)
{
    // Even with UnlockExperience at 0 the player needs at least one point: 0 points fail the first
    // test, 1 point passes both.
    bool isUnlocked =
        _experience->GetExperience() > 0 && _experience->GetExperience() >= _config->UnlockExperience;
    // Starts only from Off, so repeated events of experience do nothing while it is starting or
    // on.
    if (_stage != Stage::Off || !_zandorra->IsInited() || (!isUnlocked && !isForced))
        return;
    _stage = Stage::Starting;
    // The units must be known before Load, which goes through the groups.
    _rewarded->SetGroups(_config->RewardedAdUnitsAndroid);
    _interstitial->SetGroups(_config->InterstitialAdUnitsAndroid);
    Ads::SetVerboseLog(_config->IsVerboseLoggingEnabled);
    Ads::Initialize({}, Guard(this, [this](bool isSuccess) {
        // A failure goes back to Off, so that a later call can try again.
        _stage = isSuccess ? Stage::On : Stage::Off;
        if (!isSuccess)
            return;
        Ads::SetUserId(fmt::format("{},{}", _account->GetAccountId(), _account->GetAccountInternalUserId()));
        _rewarded->Load();
        _interstitial->Load();
    }));
}

// --- Limits

// An offer or a limit may be meant for a certain advertisement only.
void AdsManager::ShowDebugger()
{
    if (_stage == Stage::On)
        Ads::ShowDebugger();
}

// Makes one context for each loaded advertisement, so that rules can depend on its unit, network
// or revenue. With none loaded it gives the player's own context, so the callers have at least one
// to ask with.
std::vector<CheckContext> AdsManager::GetContexts(const Format& format)
{
    const CheckContext& player = _segmentation->GetCheckContext();
    std::vector<CheckContext> contexts;
    for (const AdInfo& info : UnitsOf(format).Loaded()) {
        CheckContext& context = contexts.emplace_back(player);
        // The copy brings along what was cached for the player, which wouldn't fit the fields
        // added below.
        context.ResetCache();
        context.customFields.Put("ads_ad_unit_group", std::string(UnitsOf(format).GroupOf(info.unit)));
        context.customFields.Put("ads_ad_unit_id", info.unit);
        context.customFields.Put("ads_network", info.network);
        context.customFields.Put("ads_revenue", float(info.revenue));
        context.customFields.Put("ads_format", info.format);
        context.customFields.Put("ads_type", std::string(format.Name));
        _segmentation->DESCRIBED.Invoke(context);
    }
    return contexts.empty() ? std::vector{player} : contexts;
}

bool AdsManager::HasFallback(const Format& format, std::string_view placement) const
{
    return !((*_config).*format.Fallback).empty() && !((*_config).*format.Ignored).Contains(placement);
}

// Asks the fallback first, then the placement itself, and both must agree where both have limits.
// A placement without limits of its own passes if the fallback allows it; if neither has any,
// nothing may be shown.
bool AdsManager::IsAvailable(const Format& format, std::string_view placement)
{
    std::vector<CheckContext> contexts = GetContexts(format);
    auto allows = [&](std::string_view place) {
        // One loaded advertisement that is allowed is enough; the first decides which mediator is
        // remembered.
        for (const CheckContext& context : contexts) {
            AdvertisingAvailabilityResult answer = _limits->IsAdvertisingAvailable(place, context);
            if (answer.status != AdvertisingAvailabilityStatus::Available)
                continue;
            const auto& mediators = answer.unit.mediatorPriority;
            _mediators[String(place)] =
                mediators.empty() || mediators[0].empty() ? String(provider) : mediators[0];
            return true;
        }
        return false;
    };
    const String& fallback = (*_config).*format.Fallback;
    bool isLimited = HasFallback(format, placement) && _limits->HasAdvertisingConfig(fallback);
    if (isLimited && !allows(fallback))
        return false;
    return _limits->HasAdvertisingConfig(placement) ? allows(placement) : isLimited;
}

void AdsManager::AddImpression(const Format& format, const String& placement)
{
    const String& fallback = (*_config).*format.Fallback;
    // Counts for the placement and for the fallback that limits it too. A place for which
    // IsAvailable has remembered no mediator is left out.
    for (const String& place : {placement, HasFallback(format, placement) ? fallback : String()}) {
        if (_mediators.Contains(place))
            _limits->AddImpression(place, _mediators[place]);
    }
}

// --- Offers

std::vector<OfferItemInfo> AdsManager::GetOffers(
    std::string_view placement, const Map<String, FieldValue>& situation)
{
    std::vector<OfferItemInfo> infos;
    if (!_zandorra->IsInited() || !_shop->IsOffersInitialized() || !IsAvailable(rewardedFormat, placement))
        return infos;
    for (CheckContext& context : GetContexts(rewardedFormat)) {
        context.customFields.PutValues(situation);
        for (const Offer& offer : _offers->GetOffers(placement, context)) {
            // Several loaded advertisements can bring up the same offer, which is listed once, by
            // its key.
            bool isKnown = FindFirst(infos, [&](const OfferItemInfo& info) {
                return info.Key() == offer.Key();
            }) != nullptr;
            bool isAvailable = _offers->GetOfferState(offer).status == OfferStatus::Available;
            auto info = offer.IsAd() && isAvailable && !isKnown ? _iap->GetInfo(offer) : std::nullopt;
            if (info)
                infos.push_back(*info);
        }
    }
    // This can happen before anything is loaded, as the player's own context is used then. The
    // offer thus starts the service even for a player whose experience is too low.
    if (!infos.empty())
        StartAds(true);
    return infos;
}

void AdsManager::Refuse(const IapPayload& payload)
{
    AD_ACTION.Invoke({.Action = AdsActionType::Error, .Payload = payload});
    _windows->Open(SystemPopupData{.TitleText = _texts->Get("ADS_VIDEO_LOAD_FAILED"),
        .DescriptionText = _texts->Get("ADS_VIDEO_LOAD_HINT"),
        .ConfirmText = _texts->Get("OK")});
}

Task<AdsBuyResult> AdsManager::Buy(Offer offer, IapPayload payload)
{
    if (_isSelling)
        co_return {}; // he has tapped twice
    _isSelling = true;
    AD_ACTION.Invoke({.Action = AdsActionType::OfferClick, .Payload = payload});
    _windows->Open(LoadingPopupData{.Animated = true});
    constexpr double patience = 5; // until one is loaded
    // Goes on as soon as one is loaded, or after five seconds without; Sell then looks again and
    // gives up if there is none.
    co_await WhenAny(Until([this] { return _rewarded->IsLoaded(); }), Seconds(patience));
    AdsBuyResult result = co_await Sell(offer, payload);
    // The loading popup goes before Refuse can open its message.
    _windows->Close(WindowId::LoadingPopup);
    _isSelling = false;
    // Only a completed sale counts against the limits.
    if (result.Success)
        AddImpression(rewardedFormat, payload.AdsPlacement);
    else
        Refuse(payload);
    co_return result;
}

// The order comes with a token. Who has seen the advertisement gets for it what was ordered.
Task<AdsBuyResult> AdsManager::Sell(Offer offer, IapPayload payload)
{
    if (!_rewarded->IsLoaded())
        co_return {};
    // The order comes before the advertisement because its id is passed along to Show. If the
    // player doesn't finish watching, the purchase isn't completed and he gets nothing.
    PurchaseResult order = co_await _iap->Buy(offer, payload);
    if (order.status != PurchaseStatus::Success)
        co_return {};
    AD_ACTION.Invoke({.Action = AdsActionType::Show, .OrderId = order.orderId, .Payload = payload});
    if (!co_await _rewarded->Show(order.orderId))
        co_return {};
    AD_ACTION.Invoke({.Action = AdsActionType::Rewarded, .OrderId = order.orderId, .Payload = payload});
    // Remembered until IsBlockedByRewarded asks for this placement, which removes it again.
    _watched.insert(payload.AdsPlacement);
    co_return {.Success = true, .Items = _iap->CompleteSignedPurchase(order, payload)};
}

Task<bool> AdsManager::Watch(Offer offer, IapPayload payload)
{
    AdsBuyResult result = co_await Buy(offer, payload);
    // A success may come without items; then no window opens, but the caller still gets true.
    if (!result.Items.empty())
        _windows->Open(RewardWindowData{.Items = result.Items});
    co_return result.Success;
}

// --- Those that come by themselves

bool AdsManager::CanShowInterstitial(std::string_view placement)
{
    // Call this before ShowInterstitial: its check of the limits also stores the mediator with
    // which the showing is counted.
    return _interstitial->IsLoaded() && IsAvailable(interstitialFormat, placement);
}

Task<bool> AdsManager::ShowInterstitial(std::string placement)
{
    bool isShown = co_await _interstitial->Show();
    // One that failed or never appeared doesn't use up the limit.
    if (isShown)
        AddImpression(interstitialFormat, placement);
    co_return isShown;
}

}
