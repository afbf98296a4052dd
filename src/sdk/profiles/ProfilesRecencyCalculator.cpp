/*
 * Works out the reverse recency in game days, either from the backend's figures alone or by
 * replaying the purchases made here on top of them through the matrix.
 */
#include "sdk/profiles/ProfilesRecencyCalculator.h"

#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

int32_t ProfilesRecencyCalculator::GetGameDaysBetweenDays(DateTime current, DateTime previous)
{
    if (current < previous || current.Date() == previous.Date())
        return 0;
    // From the 1st at 20:30:10 to the 3rd at 10:15:05 is one whole day plus a begun one, so 2. At
    // 10:45:05 the minutes are later than 30, so it stays 1.
    bool hasBegunAnother = current.Hour() <= previous.Hour() && current.Minute() <= previous.Minute() &&
                           current.Second() <= previous.Second();
    return (current - previous).Days() + hasBegunAnother;
}

static int32_t GetServerReverseRecency(const ProfileAnalytics& analytics)
{
    if (!analytics.LastOrder)
        return 0;
    return analytics.RecencyGameDay + std::max(analytics.GameDay - analytics.LastOrder->Day, 0);
}

int32_t ProfilesRecencyCalculator::GetReverseRecency(
    const ProfileAnalytics& analytics, const std::vector<ProfileRecencyOrder>& orders, DateTime now) const
{
    // The client's way reads orders[0] and indexes the matrix without checking bounds, so both
    // conditions must hold before it is taken.
    bool isOwn = _matrix && _matrix->IsValid() && !orders.empty();
    int32_t recency =
        isOwn ? GetClientReverseRecency(analytics, orders, now) : GetServerReverseRecency(analytics);
    ZandorraDebug::LogDebug("PROFILES", "RecencyType: {}, Value: {}, Orders: {}", isOwn ? "Client" : "Server",
        recency, orders.size());
    return recency;
}

int32_t ProfilesRecencyCalculator::GetClientReverseRecency(
    const ProfileAnalytics& analytics, const std::vector<ProfileRecencyOrder>& orders, DateTime now) const
{
    // If the backend knows of no purchase, the count begins with the first one here.
    bool isKnown = bool(analytics.LastOrder);
    int32_t days = GetServerReverseRecency(analytics);
    int32_t count = isKnown ? analytics.OrdersCount : 1;
    float usd = isKnown ? analytics.TotalUsdSum : orders[0].Usd;
    DateTime previous = isKnown ? analytics.GameDaySeen : orders[0].Time;

    // A first purchase that serves as the start gets no coefficient, so the loop skips it.
    for (size_t i = isKnown ? 0 : 1; i < orders.size(); ++i) {
        days += GetGameDaysBetweenDays(orders[i].Time, previous);
        usd += orders[i].Usd;
        // The average already includes this purchase: 10 dollars from 2 purchases and another 5
        // give 15 / 3 = 5. With 10 days and a coefficient of -4, 6 remain; the sum never drops
        // below 0.
        days = std::max(days + _matrix->GetCoefficient(usd / float(++count), days), 0);
        previous = orders[i].Time;
    }
    return days + GetGameDaysBetweenDays(now, previous);
}

}
