#pragma once

#include "sdk/profiles/ProfilesRecencyService.h"

namespace ZandorraSDK {

class ProfilesService;

struct ProfileAdData {
    float AdRevenue = 0;
    int32_t AdRevenueCount = 0;

    float Ecpm() const { return AdRevenueCount < 1 ? 0 : AdRevenue * 1000 / float(AdRevenueCount); }
};

// What is known of the player's habits: what the backend has said at the last start and what has happened
// since. Purchases belong to ProfilesRecencyService.
class ProfilesModuleAnalytics final : public Manager {
public:
    int32_t GameDay() const { return _recency->GetAnalytics()->GameDay; }
    DateTime LastSeenTime() const { return _recency->GetAnalytics()->GameDaySeen; }

    // Predictions and values of advertisements that still hold.
    Map<String, ProfileAnalyticsItem> GetAnalyticsData() const;

    const ProfileAdData& GetAdData() const { return _watched; }
    const ProfileAdData& GetAdCacheData() const { return _loaded; }
    void AddAdOrder(float adRevenue); // the player has watched an advertisement for a reward
    void AddAdCache(float adRevenue); // an advertisement is ready to be shown; the backend hears of it

protected:
    void Initialize() override;

private:
    void OnUserProfileChanged();

    Inject<INtpTimer> _clock{this};
    Inject<ProfilesService> _profiles{this};
    Inject<ProfilesRecencyService> _recency{this};

    ProfileAdData _watched;
    ProfileAdData _loaded;
};

}
