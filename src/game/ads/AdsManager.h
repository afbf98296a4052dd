#pragma once

#include "app/kit/RemoteConfig.h"
#include "game/ads/AdUnits.h"
#include "game/items/Reward.h"
#include "game/shop/OfferItemInfo.h"
#include "game/shop/OfferLogicInfo.h"
#include "sdk/remoteconfigs/AdvertisingConfigService.h"
#include "sdk/remoteconfigs/CheckContext.h"
#include "sdk/shop/orders/PurchaseResult.h"

#include <set>

namespace ZandorraSDK {
class IapService;
class IZandorraIdService;
class OfferService;
class ProfilesModuleAnalytics;
class TriggerOfferService;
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
    String Reason; // of an error
    String OrderId;
    AdInfo Info;
    IapPayload Payload;
};

struct AdsInterstitialActionData {
    AdInfo Info;
    String Placement;
    String InternalTransactionId; // one for each time
};

// What an advertisement has paid for. Where the caller pays by himself, there are no items.
struct AdsBuyResult {
    bool Success = false;
    Rewards Items; // the player's from now on
};

// Advertisements: which there are, how often they may come, and what the player gets for watching one.
//
//     if (auto offer = _ads->FindOffer(OfferPlacement::BoardReward))
//         Show(offer->Items);
//     ...
//     _ads->Watch(OfferPlacement::BoardReward); // from a tap on it to the reward's window
//
// Some rewards are given by whoever asks. For these the services have signed what they will know of it. Let a
// manager do that, since the player has it even if the window is gone by then:
//
//     if (co_await _ads->Watch(OfferPlacement::AdsCityUpgrade, openId, placement))
//         TryUpgradeCityItem(key, true);
class AdsManager : public Manager {
public:
    Event<const AdsActionData&> AD_ACTION;
    Event<const AdsErrorData&> AD_ERROR;
    Event<const AdsInterstitialActionData&> INTERSTITIAL_DISPLAYED;
    Event<const AdsInterstitialActionData&> INTERSTITIAL_REVENUE_PAID;
    Event<const AdsErrorData&> INTERSTITIAL_ERROR;
    Event<const AdInfo&> REWARDED_LOADED; // there may be other offers now

    // Offers that the player pays by watching. There are none while nothing can be shown.
    std::vector<OfferItemInfo> GetOffers(
        std::string_view placement, const Map<String, FieldValue>& situation = {});
    // The first of them, which the player is about to see.
    std::optional<OfferItemInfo> FindOffer(
        std::string_view placement, const Map<String, FieldValue>& situation = {});
    void GenerateTriggerOffers(std::string_view placement);

    // Shows an advertisement for the offer. If that fails, the player is told. A chain that has come to this
    // offer moves on; limits don't keep him from that.
    Task<AdsBuyResult> Buy(Offer offer, IapPayload payload, AdsPayload placement = {},
        std::optional<EndlessOfferInfo> chain = {});

    // Also hands over what it pays.
    Task<bool> Watch(Offer offer, IapPayload payload, AdsPayload placement = {});

    // The same for the first offer of a place. A window adds its own id.
    Task<bool> Watch(std::string_view placement, std::string openId = {}, AdsPayload signedPlacement = {});

    // And will take itself what is granted for it.
    bool IsSelling(const String& orderId) const { return _sale && _sale->OrderId == orderId; }

    // One that nobody has asked for.
    bool CanShowInterstitial(std::string_view placement);
    Task<bool> ShowInterstitial(std::string placement);

    // Once after the player has chosen to watch one there.
    bool IsBlockedByRewarded(std::string_view placement) { return _watched.erase(String(placement)) > 0; }

    void ShowDebugger(); // for developers

    const AdsConfig& Config() const { return *_config; }
    const AdUnits& Rewarded() const { return *_rewarded; }
    const AdUnits& Interstitial() const { return *_interstitial; }
    Json GetSegment(const String& placement) const; // that the designers have put the player in, or null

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

    // What the player is just paying for.
    struct Sale {
        IapPayload Payload;
        String OrderId;
    };

    void StartAds(const Offer& needed = {});
    void Tell(AdsActionType action, const AdInfo& info, std::string reason = {});
    std::vector<CheckContext> GetContexts(const Format& format);
    bool IsAvailable(
        const Format& format, std::string_view placement, const std::vector<CheckContext>& contexts);
    void AddImpression(const Format& format, const String& placement);
    bool HasFallback(const Format& format, std::string_view placement) const;
    AdUnits& UnitsOf(const Format& format)
    {
        return &format == &rewardedFormat ? *_rewarded : *_interstitial;
    }

    Task<AdsBuyResult> Sell(Offer offer, AdsPayload placement, std::optional<EndlessOfferInfo> chain);
    void Refuse();

    std::optional<AdUnits> _rewarded, _interstitial;
    enum class Stage { Off, Starting, On } _stage = Stage::Off;
    bool _isForced = false; // to start before its time, which happens once
    std::optional<Sale> _sale;
    AdsInterstitialActionData _interstitialShow; // the newest
    Map<String, AdUnit> _allowed;                // the placements that may show something
    std::set<String> _watched; // placements in which he has chosen one, until that has kept another away

    RemoteConfig<AdsConfig> _config{this, "ads", {.InterstitialIdleTime = 120}};

    Inject<AdvertisingConfigService> _limits{this};
    Inject<IapService> _shop{this};
    Inject<IZandorraIdService> _account{this};
    Inject<LocalizationManager> _texts{this};
    Inject<OfferService> _offers{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<ProfilesModuleAnalytics> _habits{this};
    Inject<TriggerOfferService> _triggered{this};
    Inject<WindowsManager> _windows{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraManager> _zandorra{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
