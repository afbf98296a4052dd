/*
 * Cuts a track of seven goals, 10 to 70, down to a given count and lists the start of the stretch
 * followed by its goals.
 */
#include "game/rewards/RewardTrack.h"

#include <gmock/gmock.h>

using namespace Game;
using testing::ElementsAre;

static std::vector<int64_t> Seen(int64_t score, size_t count)
{
    RewardTrack track{.Score = score};
    for (int64_t points = 10; points <= 70; points += 10)
        track.Goals.push_back({.Points = points});
    RewardTrack stretch = track.GetStretch(count);
    std::vector<int64_t> seen{stretch.Start};
    for (const RewardGoal& goal : stretch.Goals)
        seen.push_back(goal.Points);
    return seen;
}

TEST(RewardTrackTest, ALongWayIsShownFromTheLastGoalReachedAndWithTheFinalOne)
{
    EXPECT_THAT(Seen(0, 4), ElementsAre(0, 10, 20, 30, 70));
    // With 35 points the stretch begins at 30, the last goal reached, and starts from the 20
    // before it. The final 70 takes the fourth place instead of 60.
    EXPECT_THAT(Seen(35, 4), ElementsAre(20, 30, 40, 50, 70));
    EXPECT_THAT(Seen(99, 4), ElementsAre(30, 40, 50, 60, 70));
    EXPECT_THAT(Seen(35, 7), ElementsAre(0, 10, 20, 30, 40, 50, 60, 70));
}
