/*
 * Declares the manager that answers events of analytics and the remote configuration with facts
 * from the purchase history. It keeps no results, only its injected services.
 */
#pragma once

#include "framework/Manager.h"
#include "sdk/remoteconfigs/Fields.h"

namespace ZandorraSDK {

class AnalyticsManager;
class IapHistory;
class INtpTimer;
class RecencyService;
class RemoteConfigsService;
class RfmService;

// Tells filters and analytics what the player has paid.
class IapStatsService final : public Manager {
public:
    void Start();

private:
    using Facts = std::vector<std::pair<std::string_view, FieldValue>>;
    // The names in `Facts` are views that own no text, so they have to be literals.
    Facts GetEventFacts();
    Facts GetFilterFacts(); // what filters may ask for besides

    void TellFilters(SpecialFields& fields);
    void TellAnalytics();

    Inject<AnalyticsManager> _analytics{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<INtpTimer> _time{this};
    Inject<IapHistory> _history{this};
    Inject<RecencyService> _recency{this};
    Inject<RfmService> _rfm{this};
};

}
