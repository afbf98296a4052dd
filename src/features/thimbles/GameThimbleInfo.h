#pragma once

#include "game/events/GameThimbleUIData.h"
#include "game/items/Reward.h"
#include "shared/profile/Thimbles.h"

namespace Game {

// How the player stands in an event. Its floors are the stages of the rules; the last one, which has no end,
// isn't counted.
struct GameThimbleInfo : Profile::ThimblePlay {
    GameThimbleUIData UI;
    int64_t Balance = 0; // in tokens

    int32_t FloorsCount() const { return SegmentConfig->EventStages.Count() - 1; }
    const Profile::ThimbleEventStageDto& GetFloor(int32_t index) const; // an empty one if there is none
    const ItemDefinitionList& GetMainReward() const { return GetFloor(FloorsCount() - 1).StageReward; }

    // Whether a floor's prize is so large that it comes in a chest.
    bool IsChest(const ItemDefinitionList& prize) const;
    // Returns the prize as the player gets to see it. Outside of a chest these are the cells in `content`.
    Rewards ConvertStageReward(const ItemDefinitionList& prize, Rewards content) const;

    int64_t GetPlayCost(int32_t multiplier) const;
    int64_t GetAvailablePlayCounts() const; // with the present bet
    // The bets among which the player can choose, the lowest first. Never empty.
    std::vector<int32_t> GetMultipliers() const;
};

}
