#pragma once

#include "app/kit/RemoteConfig.h"
#include "game/items/Reward.h"
#include "game/shop/AdUnits.h"
#include "game/shop/OfferItemInfo.h"
#include "game/shop/OfferLogicInfo.h"
#include "sdk/shop/orders/PurchaseResult.h"

#include <set>

namespace ZandorraSDK {
class IZandorraIdService;
class OfferService;
class ProfilesModuleAnalytics;
class TriggerOfferService;
}

namespace Game {

class AdLimits;
class AppStateManager;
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
    String InternalTransactionId; // a new one for each advertisement
};

// What an advertisement has paid for. There are no items if the caller gives the reward.
struct AdsBuyResult {
    bool Success = false;
    Rewards Items; // owed to the player from now on
};

// Lets the player pay by watching an advertisement, and shows those that nobody has asked for.
//
//     if (auto offer = _gameOffers->PresentAd(OfferPlacement::BoardReward))
//         Show(offer->Items);
//     ...
//     _ads->Watch(OfferPlacement::BoardReward); // all from the tap to the window with the reward
//
// Some rewards are given by the caller. For these the services have signed a placement, which goes back to
// them. Let a manager do it, not a window: the player gets the reward even if the window is closed by then.
//
//     if (co_await _ads->Watch(OfferPlacement::AdsCityUpgrade, openId, placement))
//         TryUpgradeCityItem(key, true);
class AdsManager : public Manager {
public:
    Event<> INITIALIZED; // advertisements have started, or can't
    Event<const AdsActionData&> AD_ACTION;
    Event<const AdsErrorData&> AD_ERROR;
    Event<const AdsInterstitialActionData&> INTERSTITIAL_SHOWED; // the player is about to see it
    Event<const AdsInterstitialActionData&> INTERSTITIAL_DISPLAYED;
    Event<const AdsInterstitialActionData&> INTERSTITIAL_REVENUE_PAID;
    Event<const AdsErrorData&> INTERSTITIAL_ERROR;
    Event<const AdInfo&> REWARDED_LOADED; // there may be other offers now

    bool IsInited() const { return _stage == Stage::On; }
    bool InitInProgress() const { return _stage == Stage::Starting; }

    // Offers that the player can pay by watching an advertisement. `GameOffers` tells more of them.
    std::vector<Offer> GetOffers(
        std::string_view placement, const Map<String, FieldValue>& situation = {}) const;

    // Call it when a moment of the game has come.
    void GenerateTriggerOffers(std::string_view placement);
    // The player sees this offer, so an advertisement should be ready.
    void PrepareFor(const Offer& offer) { StartAds(offer); }

    // Shows an advertisement for the offer. If that fails, a toast says so. `chain` is the chain whose next
    // offer this is, if there is one: it moves on.
    Task<AdsBuyResult> Buy(Offer offer, IapPayload payload, AdsPayload placement = {},
        std::optional<EndlessOfferInfo> chain = {});

    // The same, and hands over what it pays in a window.
    Task<bool> Watch(Offer offer, IapPayload payload, AdsPayload placement = {});

    // The same for the first offer of a place. A window adds its own id.
    Task<bool> Watch(std::string_view placement, std::string openId = {}, AdsPayload signedPlacement = {});

    // An advertisement that the player hasn't asked for.
    bool CanShowInterstitial(std::string_view placement) const;
    Task<bool> ShowInterstitial(std::string placement);

    // Whether the player has chosen to watch an advertisement in this placement. From then on that is
    // forgotten.
    bool TakeWatched(std::string_view placement) { return _watched.erase(String(placement)) > 0; }

    void ShowDebugger(); // for developers

    const AdsConfig& Config() const { return *_config; }
    const AdUnits& Rewarded() const { return *_rewarded; }
    const AdUnits& Interstitial() const { return *_interstitial; }

protected:
    void Initialize() override;

private:
    // The order for which the player is watching an advertisement.
    struct Sale {
        IapPayload Payload;
        String OrderId;
    };

    void StartAds(const Offer& needed = {});
    void UseConfig();
    void OnConfigsFetched();
    void Tell(AdsActionType action, const AdInfo& info, std::string reason = {});
    Task<AdsBuyResult> Sell(Offer offer, AdsPayload placement, std::optional<EndlessOfferInfo> chain);
    void Refuse();

    std::optional<AdUnits> _rewarded, _interstitial;
    enum class Stage { Off, Starting, On } _stage = Stage::Off;
    bool _isForced = false; // it was started before its time, which happens only once
    std::optional<Sale> _sale;
    AdsInterstitialActionData _interstitialShow; // the latest one
    // Placements in which the player has chosen to watch one, until that has kept an interstitial away.
    std::set<String> _watched;

    RemoteConfig<AdsConfig> _config{this, "ads", {.InterstitialIdleTime = 120}};

    Inject<AdLimits> _limits{this};
    Inject<AppStateManager> _appStates{this};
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
