/*
 * Holds the analytics of the last profile read and the purchases added since, and works out the
 * recency from both. SetData starts over from new analytics, AddOrder builds on them, and both end
 * in UpdateRecency, which announces the result.
 */
#include "sdk/profiles/ProfilesRecencyService.h"

#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

void ProfilesRecencyService::Initialize()
{
    Manager::Initialize();
    // A new matrix does not change the recency by itself; it counts from the next SetData or
    // AddOrder on.
    _configs->FETCH_COMPLETED.Add(this, [this](const ConfigResponse&) { ReadMatrix(); });
}

void ProfilesRecencyService::ReadMatrix()
{
    auto config = _configs->TryParseConfig<ProfilesRecencyConfig>("iap", "recency");
    _calculator.SetMatrix(config ? config->rec : std::nullopt);
}

void ProfilesRecencyService::SetData(const Nested<ProfileAnalytics>& analytics)
{
    _analytics = analytics;
    // The new analytics are the base from here on, so purchases gathered on top of the old ones
    // are dropped.
    _orders.clear();
    _recency = 0;
    if (!_analytics)
        return;
    ReadMatrix();
    // A date before 1970 would add thousands of game days to the count, so counting starts now
    // instead.
    if (_analytics->GameDaySeen < DateTime::FromUnixSeconds(0))
        _analytics.Edit().GameDaySeen = _clock->GetTime().dateTime;
    UpdateRecency();
}

void ProfilesRecencyService::AddOrder(const ProfileRecencyOrder& order)
{
    if (order.Usd == 0)
        return;
    ZandorraDebug::LogDebug("PROFILES", "AddRecencyOrder: {} {}", order.TransactionId, order.Usd);
    _orders.push_back(order);
    UpdateRecency();
}

void ProfilesRecencyService::UpdateRecency()
{
    bool hasPaid = !_orders.empty() || _analytics->LastOrder;
    if (!_analytics || !hasPaid)
        return;
    DateTime now = _clock->GetTime().dateTime;
    int32_t day =
        _analytics->GameDay + ProfilesRecencyCalculator::GetGameDaysBetweenDays(now, _analytics->GameDaySeen);
    _recency = _calculator.GetReverseRecency(*_analytics, _orders, now);
    // Without purchases here, hasPaid implies a LastOrder to read: on day 14 with a last order on
    // day 9, 5 days have passed.
    RECENCY_CHANGED.Invoke({.Recency = _recency,
        .TransactionId = _orders.empty() ? String() : _orders.back().TransactionId,
        .DayIn = day,
        .DayInFromLastPayment = _orders.empty() ? std::max(day - _analytics->LastOrder->Day, 0) : 0});
}

}
