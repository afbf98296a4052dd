#pragma once

#include "sdk/profiles/ProfileAnalytics.h"
#include "sdk/profiles/RecencyMatrix.h"

namespace ZandorraSDK {

// A purchase in this game, which the backend's analytics may not know yet.
struct ProfileRecencyOrder {
    float Usd = 0;
    DateTime Time;
    String TransactionId;
};

// The reverse recency counts the days since the player has paid, but a purchase does not simply set it back.
class ProfilesRecencyCalculator {
public:
    // Sets what each purchase adds, by the recency before it. Without a matrix, the value of the backend has
    // to do.
    void SetMatrix(std::optional<RecencyMatrix<int32_t>> matrix) { _matrix = std::move(matrix); }

    int32_t GetReverseRecency(const ProfileAnalytics& analytics,
        const std::vector<ProfileRecencyOrder>& orders, DateTime now) const;

    // As the backend counts them: a day that has begun counts when hours, minutes and seconds, each on its
    // own, are not later than those of the earlier date.
    static int32_t GetGameDaysBetweenDays(DateTime current, DateTime previous);

private:
    int32_t GetClientReverseRecency(const ProfileAnalytics& analytics,
        const std::vector<ProfileRecencyOrder>& orders, DateTime now) const;

    std::optional<RecencyMatrix<int32_t>> _matrix;
};

}
