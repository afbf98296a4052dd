#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "sdk/profiles/ProfilesRecencyCalculator.h"

namespace ZandorraSDK {

class INtpTimer;
class RemoteConfigsService;

RECORD(ProfilesRecencyConfig, Record, (std::optional<RecencyMatrix<int32_t>>) rec);

struct ProfilesRecencyData {
    int32_t Recency = 0;
    String TransactionId; // of the last purchase, if it was made since the profile was read
    int32_t DayIn = 0;    // the player's game day
    int32_t DayInFromLastPayment = 0;
};

// Follows the player's purchases, so that their recency is right before the backend hears of them.
class ProfilesRecencyService final : public Manager {
public:
    Event<const ProfilesRecencyData&> RECENCY_CHANGED;

    void SetData(const Nested<ProfileAnalytics>& analytics); // as the profile was just read
    const Nested<ProfileAnalytics>& GetAnalytics() const { return _analytics; }
    void AddOrder(const ProfileRecencyOrder& order);
    int32_t GetRecency() const { return _recency; }

protected:
    void Initialize() override;

private:
    void ReadMatrix();
    void UpdateRecency();

    Inject<INtpTimer> _clock{this};
    Inject<RemoteConfigsService> _configs{this};

    ProfilesRecencyCalculator _calculator;
    Nested<ProfileAnalytics> _analytics;
    std::vector<ProfileRecencyOrder> _orders; // since the profile was read
    int32_t _recency = 0;
};

}
