#pragma once

#include "sdk/profiles/ProfileAnalytics.h"

namespace ZandorraSDK {

// A purchase in this game, which the backend's analytics may not know yet.
struct ProfileRecencyOrder {
    float Usd = 0;
    DateTime Time;
    String TransactionId;
};

// What a purchase adds to the recency, by the player's average purchase and his recency before.
struct ProfilesRecencyMatrix : Record {
    List<int32_t> daySegments; // where each column but the last one ends
    List<float> avgSegments;   // and each row
    List<List<int32_t>> coef;

    FIELDS(Record, FIELD(daySegments, "ds"), FIELD(avgSegments, "as"), FIELD(coef, "c"))

    bool IsValid() const;
    int32_t GetCoefficient(float average, int32_t days) const;
};

// The reverse recency counts the days since the player has paid, but a purchase does not simply set it back.
class ProfilesRecencyCalculator {
public:
    // None: what the backend says has to do.
    void SetMatrix(std::optional<ProfilesRecencyMatrix> matrix) { _matrix = std::move(matrix); }

    int32_t GetReverseRecency(const ProfileAnalytics& analytics,
        const std::vector<ProfileRecencyOrder>& orders, DateTime now) const;

    // As the backend counts them: a day that has begun counts when hours, minutes and seconds, each on its
    // own, are not later than those of the earlier date.
    static int32_t GetGameDaysBetweenDays(DateTime current, DateTime previous);

private:
    int32_t GetClientReverseRecency(const ProfileAnalytics& analytics,
        const std::vector<ProfileRecencyOrder>& orders, DateTime now) const;

    std::optional<ProfilesRecencyMatrix> _matrix;
};

}
