/*
 * Keeps running totals of advertisement revenue, one for watched and one for loaded
 * advertisements. When the user profile changes, both totals restart from its figures and its
 * analytics go on to the recency service. Advertisements after that are added on top, and the
 * loaded ones are also written back to the profile.
 */
#include "sdk/profiles/ProfilesModuleAnalytics.h"

#include "sdk/profiles/ProfilesService.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

struct ProfileAdCacheUserData : ProfileInfoBase {
    float AdCacheRevenue = 0;
    int32_t AdCacheCount = 0;

    FIELDS(ProfileInfoBase, FIELD(AdCacheRevenue, "analytics.client.adCacheRevenue"),
        FIELD(AdCacheCount, "analytics.client.adCacheCount"))
};

void ProfilesModuleAnalytics::Initialize()
{
    Manager::Initialize();
    _profiles->USER_PROFILE_CHANGED.Add(this, &ProfilesModuleAnalytics::OnUserProfileChanged);
}

void ProfilesModuleAnalytics::OnUserProfileChanged()
{
    const Nested<ProfileAnalytics>& analytics = _profiles->UserProfile()->Analytics;
    _recency->SetData(analytics);
    _watched = {analytics->AdRevenue, analytics->AdCount};
    _loaded = {analytics->Client.AdCacheRevenue, analytics->Client.AdCacheCount};
}

Map<String, ProfileAnalyticsItem> ProfilesModuleAnalytics::GetAnalyticsData() const
{
    DateTime now = _clock->GetTime().dateTime;
    Map<String, ProfileAnalyticsItem> valid;
    for (const auto* items : {&_recency->GetAnalytics()->Predictions, &_recency->GetAnalytics()->Ads}) {
        for (const auto& [key, item] : *items) {
            // Predictions are visited first, so they win over advertisement values with the same
            // key. An expired prediction is not stored and leaves the key free.
            if (item.ExpiresAt >= now && !valid.Contains(key))
                valid[key] = item;
        }
    }
    return valid;
}

static void Add(ProfileAdData& data, float adRevenue)
{
    data.AdRevenue += adRevenue;
    ++data.AdRevenueCount;
}

void ProfilesModuleAnalytics::AddAdOrder(float adRevenue)
{
    Add(_watched, adRevenue);
}

void ProfilesModuleAnalytics::AddAdCache(float adRevenue)
{
    Add(_loaded, adRevenue);
    // Sends the new totals, not the increase: 0.50 from 10 advertisements and another 0.02 become
    // 0.52 and 11.
    _profiles->SetData(
        ProfileAdCacheUserData{.AdCacheRevenue = _loaded.AdRevenue, .AdCacheCount = _loaded.AdRevenueCount});
}

}
