/*
 * Describes the player by fields and checks filters against them. GetFields gathers what the
 * profile, the shop, the advertising data and the clock tell, then lets COLLECT_FIELDS listeners
 * add theirs. GetCheckContext passes this to the configuration service and lets DESCRIBED
 * listeners change the result. CheckFilters and Describe both start from there, so each call
 * gathers everything anew.
 */
#include "app/kit/ZandorraSegmentationManager.h"

#include "app/PlayerModel.h"
#include "base/Version.h"
#include "engine/platform/App.h"
#include "framework/log/Log.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/profiles/ProfilesModuleAnalytics.h"
#include "sdk/remoteconfigs/Filters.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

void ZandorraSegmentationManager::Initialize()
{
    Manager::Initialize();
    _store->PURCHASED.Add(this, [this](const IapHistoryOrder& order, const List<String>&) {
        if (order.usdProduct > 0)
            _recency->AddOrder({.Usd = order.usdProduct,
                .Time = _clock->GetTime().dateTime,
                .TransactionId = order.transactionId});
    });
}

const CheckContext& ZandorraSegmentationManager::GetCheckContext()
{
    // A reference, so what the listeners of DESCRIBED change is the very context that is returned.
    CheckContext& context = _configs->DescribePlayer(GetFields());
    DESCRIBED.Invoke(context);
    if (!context.IsMatch(_logged)) {
        // Only this copy is shortened for the log. _logged keeps the full context, because the
        // next comparison needs all of it.
        CheckContext news = context;
        if (news.specialFeatureFields.boughtOffers == _logged.specialFeatureFields.boughtOffers)
            news.specialFeatureFields = {}; // years bring thousands
        news.LogFields();
        _logged = context;
    }
    return context;
}

CheckContext ZandorraSegmentationManager::Describe(const Map<String, FieldValue>& situation)
{
    // A copy, so the fields of the situation stay out of the context that other checks use.
    CheckContext context = GetCheckContext();
    for (const auto& [name, value] : situation)
        context.customFields.Put(name, value);
    // Sent a second time, so that listeners also see the caller's fields.
    DESCRIBED.Invoke(context);
    context.ResetCache();
    return context;
}

bool ZandorraSegmentationManager::CheckFilters(const Json& filters)
try {
    // Filters that can't be read or checked throw, and the catch below turns this into false: a
    // broken filter lets nobody in.
    return Filters(filters.As<Map<String, Json>>()).Check(GetCheckContext());
} catch (const std::exception& error) {
    Log::Warning(LogChannel::Core, "nobody meets the filters {}: {}", filters.Text(), error.what());
    return false;
}

void ZandorraSegmentationManager::ResetDefaultCheckContext()
{
    _configs->ResetDefaultCheckContext();
}

// 1.23.4 is 12304.
static int32_t GetVersionNumber()
{
    // Without a readable version all parts are 0. The resize fills up a short one, so 1 and 5
    // become 1, 5, 0 and give 10500, and it drops parts after the third. Order holds while the
    // second and third parts stay below 100.
    auto parts = ReadVersion(App::Build().version).value_or(std::vector<int32_t>());
    parts.resize(3);
    return parts[0] * 10'000 + parts[1] * 100 + parts[2];
}

CustomFields ZandorraSegmentationManager::GetFields()
{
    CustomFields fields;
    fields.Put("district", _player->City());
    fields.Put("visited_days", GetVisitedDays());
    fields.Put("unvisited_days", GetUnvisitedDays());
    fields.Put("ldtrg", _recency->GetRecency());
    fields.Put("client_version", GetVersionNumber());
    fields.Put("iap_available", _shop->IsOffersInitialized() && _store->IsInitialized() ? 1 : 0);

    const ProfileAdData &watched = _habits->GetAdData(), &loaded = _habits->GetAdCacheData();
    fields.Put("ads_ecpm", watched.Ecpm());
    fields.Put("ads_seen_revenue", watched.AdRevenue);
    fields.Put("ads_seen_revenue_count", watched.AdRevenueCount);
    fields.Put("ads_cache_ecpm", loaded.Ecpm());
    fields.Put("ads_cache_revenue", loaded.AdRevenue);
    fields.Put("ads_cache_revenue_count", loaded.AdRevenueCount);
    for (const auto& [name, item] : _habits->GetAnalyticsData())
        fields.Put(name, float(item.Value));

    // Comes last, so listeners get the fields above already filled in.
    COLLECT_FIELDS.Invoke(fields);
    return fields;
}

int32_t ZandorraSegmentationManager::GetVisitedDays() const
{
    // The account's own day stands in as long as the analytics have none above 0.
    return _habits->GameDay() > 0 ? _habits->GameDay() : int32_t(_account->GetAccount()->gameDay);
}

int32_t ZandorraSegmentationManager::GetUnvisitedDays() const
{
    const DateTime never = DateTime::FromUnixSeconds(0);
    DateTime lastSeen = _habits->LastSeenTime();
    // A time before 1970 counts as unknown and is replaced by the account's login. Exactly 1970 is
    // not replaced; like a login time of 0 it gives 0 days below, not the decades since then.
    if (lastSeen < never)
        lastSeen = DateTime::FromUnixSeconds(_account->GetAccountLoginTimestamp());
    return lastSeen <= never
               ? 0
               : ProfilesRecencyCalculator::GetGameDaysBetweenDays(_clock->GetTime().dateTime, lastSeen);
}

}
