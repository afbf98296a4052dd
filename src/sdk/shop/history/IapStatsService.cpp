/*
 * Turns the purchase history into short named facts and hands them out when asked. `Start`
 * registers the handlers, and the facts are worked out afresh at each event, so nothing here has
 * to be kept up to date. Filters get both groups of facts, analytics only the first. A fact
 * without a value is left out in both.
 */
#include "sdk/shop/history/IapStatsService.h"

#include "sdk/analytics/AnalyticsManager.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/shop/history/RecencyService.h"
#include "sdk/shop/history/RfmService.h"

namespace ZandorraSDK {

void IapStatsService::Start()
{
    _analytics->UPDATE_REQUIRED.Add(this, &IapStatsService::TellAnalytics);
    _configs->POPULATE_SPECIAL_FIELDS.Add(this, &IapStatsService::TellFilters);
    _configs->POPULATE_SPECIAL_FEATURE_FIELDS.Add(
        this, [this](SpecialFeatureFields& fields) { fields.boughtOffers = _history->GetBoughtOffers(); });
}

// An empty optional becomes an empty `FieldValue`, by which `TellFilters` and `TellAnalytics` know
// what to leave out.
template <class T> static FieldValue ValueOf(const std::optional<T>& value)
{
    return value ? FieldValue(*value) : FieldValue();
}

IapStatsService::Facts IapStatsService::GetEventFacts()
{
    const IapHistoryStats& stats = _history->GetStats();
    std::optional<int64_t> seconds, days; // since the last deposit
    // Without a deposit both stay empty and are not told, whereas "ldt" is still told as 0.
    if (stats.lastDepositTime > 0) {
        seconds = int64_t(_time->GetCurrentUnixTimeInt()) - stats.lastDepositTime;
        // Whole days only: 100000 seconds are 1 day.
        days = *seconds / 86400;
    }
    return {
        {"ltc", stats.depositCount},
        {"ltv", stats.paid.lifetime},
        {"ldv", stats.paid.last},
        {"ldt", stats.lastDepositTime},
        {"imed", stats.paid.average},
        {"ldd", ValueOf(days)},
        {"lds", ValueOf(seconds)},
        {"ldtr", ValueOf(_recency->GetReverseRecency(PaidUsd))},
        {"imedr", _recency->GetAverageDeposit(PaidUsd)},
        {"ldvp", stats.prices.last},
        {"ltvp", stats.prices.lifetime},
        {"imedp", stats.prices.average},
        {"ldtrp", ValueOf(_recency->GetReverseRecency(ProductUsd))},
        {"imedrp", _recency->GetAverageDeposit(ProductUsd)},
    };
}

IapStatsService::Facts IapStatsService::GetFilterFacts()
{
    const IapHistoryStats& stats = _history->GetStats();
    int64_t weekAgo = int64_t(_time->GetCurrentUnixTimeInt()) - 7 * 86400;
    // A deposit exactly seven days old no longer counts.
    auto isRecent = [&](const IapHistoryOrder& deposit) { return deposit.time > weekAgo; };
    // Empty if the player fits no segment; "rfmid" is then left out.
    auto segment = _rfm->GetResult();
    return {
        {"fdt", stats.firstDepositTime},
        {"ltc7d", std::ranges::count_if(_history->GetDeposits(), isRecent)},
        {"imed3p", stats.paid.averageLast3},
        {"ltm", stats.paid.max},
        {"imed3pp", stats.prices.averageLast3},
        {"ltmp", stats.prices.max},
        {"rfmid", segment ? segment->SegmentId : FieldValue()},
    };
}

void IapStatsService::TellFilters(SpecialFields& fields)
{
    for (const Facts& facts : {GetEventFacts(), GetFilterFacts()}) {
        for (const auto& [name, value] : facts) {
            // Filters know each fact by a leading dollar sign, so "ltv" is put as "$ltv".
            if (value != FieldValue())
                fields.Put(fmt::format("${}", name), value);
        }
    }
}

void IapStatsService::TellAnalytics()
{
    // Here the names go without the dollar sign, all in one JSON object.
    Map<String, Json> facts;
    for (const auto& [name, value] : GetEventFacts()) {
        if (value != FieldValue())
            facts[name] = JsonOf(value);
    }
    _analytics->SetIapJsonString(ToJson(facts));
}

}
