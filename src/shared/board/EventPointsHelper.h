#pragma once

#include "shared/board/GameConfig.h"

// Chooses what the next throw aims at, by how far the player is on the way to the event's target.
namespace Shared::Board {

// Why the throws that the player can pay were held for enough or not. The names are those of the logs.
struct EventPointsMetricsTG2 {
    int64_t Nat = 0;  // throws that the player can pay
    float Prbc = 0;   // chance of a cell with an object
    int32_t Pobc = 0; // its points
    float Pracbh = 0; // chance of a bank heist
    int32_t Bhp = 0;  // its points
    float Pracsd = 0; // chance of a shut down
    int32_t Sdp = 0;  // its points
    int32_t Np = 0;   // points to expect
    float Pot = 0;    // share of the target to expect

    std::string ToString() const;
};

struct EventPointsMetricsTG4 {
    int64_t Nat = 0;
    int32_t TvLimit = 0;

    std::string ToString() const;
};

struct EventPointsHelperMetrics {
    int64_t Dices = 0;
    int32_t Multiplier = 0;
    std::optional<EventPointsMetricsTG2> TG2;
    std::optional<EventPointsMetricsTG4> TG4;
};

namespace EventPointsHelper {

PlayStrategyType GetStrategyType(const GameConfig& config, int64_t dices, int32_t multiplier,
    int32_t targetGroup, int64_t targetPoints, float targetProgress, EventPointsHelperMetrics& metrics);

}

}
