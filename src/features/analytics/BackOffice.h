#pragma once

#include "app/kit/RemoteConfig.h"
#include "base/Poly.h"
#include "features/analytics/AnalyticsEvents.h"
#include "sdk/shop/orders/PurchaseResult.h"

namespace ZandorraSDK {
class CoreService;
class ZandorraIdService;
}

namespace Game {

class AnalyticsMetadataManager;
class GameDiceProgressManager;
class GameMultiplierManager;
class InventoryManager;
class PlayerExperienceManager;
class PlayerModel;

RECORD(AnalyticsConfig, Record,
    (List<String>) DisabledEvents,
    (List<String>) ErrorDisabledFilters, // errors with one of these texts aren't reported
    (int32_t) MaxErrorsPerSession,
    (bool) IgnoreAdBlockDetected, // errors of advertisements are told though something blocks them
    (bool) IgnoreCardDuplicates);

RECORD(ExternalAnalyticsConfig, Record,
    (bool) TestPurchaseEnabled,
    (bool) ProductAnalyticsEnabled,
    (List<int32_t>) FirebasePExp); // the milestones in the player's experience

// Sends events to the makers of the game. As long as the kit can't take any, they are only logged.
//
//     _backOffice->Send(MultChangedEvent{.NewMult = after, .OldMult = before});
class BackOffice : public Manager {
public:
    Event<const Poly<AnalyticsEvent>&> SENT; // for the outside services

    template <std::derived_from<AnalyticsEvent> Kind> void Send(Kind event)
    {
        if (Kind::isAlwaysSent || !IsDisabled<Kind>())
            SendAlways(std::move(event));
    }
    template <std::derived_from<AnalyticsEvent> Kind> void SendAlways(Kind event)
    {
        Complete(event);
        Finish(std::move(event));
    }

    template <std::derived_from<AnalyticsEvent> Kind> static std::string_view NameOf()
    {
        return NameOfEvent(recordType<Kind>);
    }
    template <std::derived_from<AnalyticsEvent> Kind> bool IsDisabled() const
    {
        return _config->DisabledEvents.Contains(NameOf<Kind>());
    }
    const AnalyticsConfig& Config() const { return *_config; }
    const ExternalAnalyticsConfig& ExternalConfig() const { return *_externalConfig; }

    // Whether outside services may hear of this purchase.
    bool IsExternalPurchaseEnabled(const PurchaseResult& purchase) const;

private:
    static std::string_view NameOfEvent(const RecordType& type);

    void Complete(AnalyticsEvent&) const {}
    void Complete(CityEvent& event) const;
    void Complete(PlayerEvent& event) const;
    void Complete(RequestEvent& event) const;
    void Complete(BetEvent& event) const;
    void Complete(LastBetEvent& event) const;
    void Complete(ShopEvent& event) const;
    void Finish(Poly<AnalyticsEvent> event);

    RemoteConfig<AnalyticsConfig> _config{this, "analytics"};
    RemoteConfig<ExternalAnalyticsConfig> _externalConfig{this, "external_analytics"};

    Inject<AnalyticsMetadataManager> _metadata{this};
    Inject<CoreService> _core{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<InventoryManager> _inventory{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerModel> _player{this};
    Inject<ZandorraIdService> _account{this};
};

}
