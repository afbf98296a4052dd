#pragma once

#include "app/kit/RemoteConfig.h"
#include "game/ads/AdUnits.h"
#include "game/items/Reward.h"
#include "game/shop/IAdOffers.h"
#include "sdk/remoteconfigs/CheckContext.h"
#include "sdk/shop/orders/PurchaseResult.h"

#include <set>

namespace ZandorraSDK {
class AdvertisingConfigService;
class IapService;
class IZandorraIdService;
class OfferService;
class ProfilesModuleAnalytics;
}

namespace Game {

class LocalizationManager;
class PlayerExperienceManager;
class WindowsManager;
class ZandorraIapManager;
class ZandorraSegmentationManager;

ENUM(AdsActionType, (OfferClick, 1), (Show), (Rewarded), (AdClicked, 5), (Error, 13));

struct AdsActionData {
    AdsActionType Action = AdsActionType::OfferClick;
    String OrderId;
    IapPayload Payload;
};

// What an advertisement has paid for. Where the caller pays by himself, there are no items.
struct AdsBuyResult {
    bool Success = false;
    Rewards Items; // the player's from now on
};

// Advertisements: which there are, how often they may come, and what the player gets for watching one.
//
//     payload.AdsPlacement = "AdsNoDice"; // whose limits count it
//     AdsBuyResult result = co_await _ads->Buy(offer, payload);
//     if (result.Success)
//         Show(result.Items);
class AdsManager : public Manager, public IAdOffers {
public:
    using KnownAs = Interfaces<IAdOffers>;

    Event<const AdsActionData&> AD_ACTION;
    Event<const AdsErrorData&> AD_ERROR;
    Event<std::string_view, const AdInfo&> INTERSTITIAL_SHOWED; // the placement first

    // Offers that the player pays by watching. There are none while nothing can be shown.
    std::vector<OfferItemInfo> GetOffers(
        std::string_view placement, const Map<String, FieldValue>& situation = {}) override;

    // Shows an advertisement for the offer. If that fails, the player is told.
    Task<AdsBuyResult> Buy(Offer offer, IapPayload payload);
    Task<bool> Watch(Offer offer, IapPayload payload) override; // and hands over what it pays

    // One that nobody has asked for.
    bool CanShowInterstitial(std::string_view placement);
    Task<bool> ShowInterstitial(std::string placement);

    // Once after the player has chosen to watch one there.
    bool IsBlockedByRewarded(std::string_view placement) { return _watched.erase(String(placement)) > 0; }

    void ShowDebugger(); // for developers

    const AdsConfig& Config() const { return *_config; }
    AdUnits& Rewarded() { return *_rewarded; }

protected:
    void Initialize() override;

private:
    // What differs between the two formats.
    struct Format {
        const char* Name;
        String AdsConfig::* Fallback;
        List<String> AdsConfig::* Ignored;
    };
    static const Format rewardedFormat, interstitialFormat;

    void StartAds(bool isForced);
    std::vector<CheckContext> GetContexts(const Format& format);
    bool IsAvailable(const Format& format, std::string_view placement);
    void AddImpression(const Format& format, const String& placement);
    bool HasFallback(const Format& format, std::string_view placement) const;
    AdUnits& UnitsOf(const Format& format)
    {
        return &format == &rewardedFormat ? *_rewarded : *_interstitial;
    }

    Task<AdsBuyResult> Sell(Offer offer, IapPayload payload);
    void Refuse(const IapPayload& payload);

    std::optional<AdUnits> _rewarded, _interstitial;
    enum class Stage { Off, Starting, On } _stage = Stage::Off;
    bool _isSelling = false;
    Map<String, String> _mediators; // of the placements that may show something
    std::set<String> _watched;      // placements that the player has paid in, until they have kept one away

    RemoteConfig<AdsConfig> _config{this, "ads", {.InterstitialIdleTime = 120}};

    Inject<AdvertisingConfigService> _limits{this};
    Inject<IapService> _shop{this};
    Inject<IZandorraIdService> _account{this};
    Inject<LocalizationManager> _texts{this};
    Inject<OfferService> _offers{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<ProfilesModuleAnalytics> _habits{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraManager> _zandorra{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
