#include "game/shop/AdsManager.h"

#include "app/kit/ZandorraSegmentationManager.h"
#include "app/settings/LocalizationManager.h"
#include "app/states/AppStateManager.h"
#include "base/Find.h"
#include "base/SecureRandom.h"
#include "framework/log/Log.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/profiles/ProfilesModuleAnalytics.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using Profile::PurchaseDto;

static constexpr const char* provider = "fake"; // its name in the limits

const AdsManager::Format AdsManager::rewardedFormat{
    "rewarded", &AdsConfig::RewardedFallbackPlacement, &AdsConfig::RewardedFallbackIgnore};
const AdsManager::Format AdsManager::interstitialFormat{
    "interstitial", &AdsConfig::InterstitialFallbackPlacement, &AdsConfig::InterstitialFallbackIgnore};

void AdsManager::Initialize()
{
    Manager::Initialize();
    AdFormat &rewarded = Ads::Rewarded(), &interstitial = Ads::FullScreen();
    _rewarded.emplace(rewarded);
    _rewarded->AD_LOADED.Add(this, [this](const AdInfo& info) {
        if (info.revenue > 0)
            _habits->AddAdCache(float(info.revenue));
        _segmentation->ResetDefaultCheckContext();
        REWARDED_LOADED.Invoke(info);
    });
    _rewarded->AD_SHOWED.Add(this, [this](const AdInfo& info) { Tell(AdsActionType::Show, info); });
    _rewarded->AD_ERROR.Add(this, [this](AdsErrorData error) {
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

    _interstitial.emplace(interstitial);
    _interstitial->AD_ERROR.Add(this, [this](AdsErrorData error) {
        if (error.Type == "FailedToDisplay")
            error.Placement = _interstitialShow.Placement;
        INTERSTITIAL_ERROR.Invoke(error);
    });
    for (auto [happened, told] : {std::pair(&interstitial.DISPLAYED, &INTERSTITIAL_DISPLAYED),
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

// New settings may come while the player plays.
void AdsManager::OnConfigsFetched()
{
    _config.Refresh();
    if (_stage == Stage::On) {
        UseConfig();
        _rewarded->Load();
        _interstitial->Load();
    } else if (_appStates->Current() == AppState::Lobby) {
        StartAds();
    }
}

void AdsManager::UseConfig()
{
    _rewarded->SetGroups(_config->RewardedAdUnitsAndroid);
    _interstitial->SetGroups(_config->InterstitialAdUnitsAndroid);
    Ads::SetVerboseLog(_config->IsVerboseLoggingEnabled);
}

// With the first points of experience, or as soon as an offer needs one.
void AdsManager::StartAds(const Offer& needed)
{
    int32_t experience = _experience->GetExperience();
    bool isUnlocked = experience > 0 && experience >= _config->UnlockExperience;
    bool isForced = needed && !_isForced;
    if (_stage != Stage::Off || !_zandorra->IsInited() || (!isUnlocked && !isForced))
        return;
    _stage = Stage::Starting;
    if (isForced) {
        _isForced = true;
        AD_ERROR.Invoke({.Type = "ForceInit",
            .Error = fmt::format("Unlock experience: {}, current: {}", _config->UnlockExperience, experience),
            .OfferKey = needed.ExtKey()});
    }
    UseConfig();
    Ads::Initialize({}, Guard(this, [this](bool isSuccess) {
        _stage = isSuccess ? Stage::On : Stage::Off;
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

// --- Limits

// An offer or a limit may be meant for a certain advertisement only.
std::vector<CheckContext> AdsManager::GetContexts(const Format& format)
{
    CheckContext player = _segmentation->GetCheckContext();
    player.ResetCache();
    std::vector<CheckContext> contexts;
    for (const AdInfo& info : UnitsOf(format).Loaded()) {
        CheckContext& context = contexts.emplace_back(player);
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

bool AdsManager::IsAvailable(
    const Format& format, std::string_view placement, const std::vector<CheckContext>& contexts)
{
    auto allows = [&](std::string_view place) {
        for (const CheckContext& context : contexts) {
            AdvertisingAvailabilityResult answer = _limits->IsAdvertisingAvailable(place, context);
            if (answer.status != AdvertisingAvailabilityStatus::Available)
                continue;
            _allowed[String(place)] = answer.unit;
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
    for (const String& place : {placement, HasFallback(format, placement) ? fallback : String()}) {
        const AdUnit* unit = _allowed.Find(place);
        if (!unit)
            continue;
        const auto& mediators = unit->mediatorPriority;
        _limits->AddImpression(place, mediators.empty() || mediators[0].empty() ? provider : mediators[0]);
    }
}

Json AdsManager::GetSegment(const String& placement) const
{
    return _allowed.Get(placement).customField;
}

// --- Offers

std::vector<OfferItemInfo> AdsManager::GetOffers(
    std::string_view placement, const Map<String, FieldValue>& situation)
{
    std::vector<OfferItemInfo> infos;
    if (!_zandorra->IsInited() || !_shop->IsOffersInitialized())
        return infos;
    std::vector<CheckContext> contexts = GetContexts(rewardedFormat);
    if (!IsAvailable(rewardedFormat, placement, contexts)) {
        Log::Info(LogChannel::Ads, "No offers for {}: the limits don't allow them", placement);
        return infos;
    }
    for (CheckContext& context : contexts) {
        context.customFields.PutValues(situation);
        context.ResetCache();
        for (const Offer& offer : _offers->GetOffers(placement, context)) {
            if (!offer.IsAd())
                continue;
            bool isKnown = FindBy(infos, &OfferItemInfo::Key, offer.Key());
            bool isAvailable = _offers->GetOfferState(offer).status == OfferStatus::Available;
            auto info = isAvailable && !isKnown ? _iap->GetInfo(offer) : std::nullopt;
            if (info)
                infos.push_back(*info);
        }
    }
    if (!infos.empty())
        StartAds(infos[0].Offer);
    return infos;
}

std::optional<OfferItemInfo> AdsManager::FindOffer(
    std::string_view placement, const Map<String, FieldValue>& situation)
{
    std::vector<OfferItemInfo> offers = GetOffers(placement, situation);
    if (offers.empty())
        return {};
    _iap->OFFERS_SHOWED.Invoke(placement, {offers[0]});
    return offers[0];
}

void AdsManager::GenerateTriggerOffers(std::string_view placement)
{
    if (_stage != Stage::On)
        return;
    for (const CheckContext& context : GetContexts(rewardedFormat))
        _triggered->GenerateTriggerOffers(placement, context);
}

// --- Sales

Task<AdsBuyResult> AdsManager::Buy(
    Offer offer, IapPayload payload, AdsPayload placement, std::optional<EndlessOfferInfo> chain)
{
    if (_sale) {
        AD_ACTION.Invoke({.Action = AdsActionType::Error,
            .Reason = "Another ads offer buying in process",
            .Payload = payload});
        co_return {};
    }
    _sale = Sale{.Payload = payload};
    _windows->Open(LoadingPopupData{.Animated = true});
    Task<AdsBuyResult> selling = Sell(offer, placement, chain);
    AdsBuyResult result = co_await selling.Ended() ? selling.Result() : AdsBuyResult();
    _sale = {};
    if (result.Success)
        AddImpression(rewardedFormat, payload.AdsPlacement);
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
    if (!_rewarded->IsLoaded()) {
        Tell(AdsActionType::Error, {}, _stage == Stage::On ? "Ads isn't loaded" : "Ads isn't initialized");
        co_return {};
    }
    Tell(AdsActionType::OfferClick, {});
    PurchaseResult order = co_await (
        chain ? _iap->BuyChainOffer(*chain, _sale->Payload) : _iap->Buy(offer, _sale->Payload, placement));
    if (order.status != PurchaseStatus::Success)
        co_return {};

    _sale->OrderId = order.orderId;
    _watched.insert(_sale->Payload.AdsPlacement);
    bool isSeen = co_await _rewarded->Show(order.orderId);
    bool isJwtEnabled = _config->IsJwtEnabled && (!chain || _config->IsChainJwtEnabled);
    bool canClaim = isJwtEnabled && !order.jsonWebToken.empty() && !order.entities.empty();
    auto findGrant = [this] { return FindBy(_iap->GetPurchases(), &PurchaseDto::OrderId, _sale->OrderId); };
    if (isSeen && !canClaim)
        co_await UntilOrLate([=] { return findGrant() != nullptr; }, patience);
    AdsBuyResult result;
    if (const PurchaseDto* granted = findGrant()) {
        PurchaseDto purchase = *granted;
        _iap->PURCHASED_SIGNED.Invoke(purchase, _sale->Payload);
        result = {.Success = true, .Items = _iap->CompletePurchase(purchase)};
    } else if (isSeen && canClaim)
        result = {.Success = true, .Items = _iap->CompleteSignedPurchase(order, _sale->Payload)};
    if (result.Success && chain)
        co_await _iap->NextChainOffer(*chain);
    co_return result;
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
    if (!result.Items.empty())
        _windows->ShowChain(RewardWindowData{.Items = result.Items});
    co_return result.Success;
}

Task<bool> AdsManager::Watch(std::string_view placement, std::string openId, AdsPayload signedPlacement)
{
    constexpr auto icon = PurchaseTriggerId::OfferIcon;
    constexpr auto player = PurchaseTriggerSourceId::Manual;
    if (auto offer = FindOffer(placement))
        co_return co_await Watch(
            offer->Offer, MakePayload(offer->Offer, {placement, icon, player}, openId), signedPlacement);
    Refuse();
    co_return false;
}

// --- Those that come by themselves

bool AdsManager::CanShowInterstitial(std::string_view placement)
{
    return _interstitial->IsLoaded() &&
           IsAvailable(interstitialFormat, placement, GetContexts(interstitialFormat));
}

Task<bool> AdsManager::ShowInterstitial(std::string placement)
{
    _interstitialShow = {.Placement = placement, .InternalTransactionId = NewGuid()};
    bool isShown = co_await _interstitial->Show();
    if (isShown)
        AddImpression(interstitialFormat, placement);
    co_return isShown;
}

}
