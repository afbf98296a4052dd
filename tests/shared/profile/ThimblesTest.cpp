/*
 * Checks the thimbles game, in which a play wins one reward from the pool of the current stage and
 * points carry the player on to later stages. Begin sets a state and asks CanPlay for a play,
 * GetPlayReward shows the three rewards with the winning one first, and Play carries it out. The
 * preview must not change the state, or the win would differ from what was shown. Draws come from
 * the seed in the state.
 */
#include "shared/profile/Thimbles.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Profile;
using Type = ThimbleEventRewardType;

namespace {

struct Thimbles : testing::Test {
    Thimbles()
    {
        event.Segments = {
            {.EventStages = {{.Index = 0,
                                 .TargetPoints = 10,
                                 .PlayCost = {{MoneyItem(), 3}},
                                 .StageReward = {{MoneyItem(), 1}},
                                 .RewardPool = {Points("points", 12, 1), Item("item", Type::Resource1, 1, 2),
                                     Item("base", Type::Base, 1, 1000),
                                     Item("last only", Type::Resource2, 9, 9)}},
                 {.Index = 1, .TargetPoints = 1, .StageReward = {{MoneyItem(), 2}}},
                 {.Index = 2,
                     .TargetPoints = 5,
                     .RewardPool = {Item("a", Type::Base, 1, 1), Item("b", Type::Resource2, 1, 1),
                         Points("points", 5, 9)}}},
                .PlayMultipliers = {{.Multiplier = 1}, {.Multiplier = 2}}}};
    }

    static ThimbleEventRewardEntityDto Points(const char* key, int32_t points, int32_t weight)
    {
        return {.RewardKey = key,
            .RewardType = Type::Points,
            .Points = points,
            .Probability = weight,
            .Count = 99};
    }

    static ThimbleEventRewardEntityDto Item(const char* key, Type type, int32_t weight, int32_t count)
    {
        return {.RewardKey = key,
            .RewardType = type,
            .Item = ItemDefinition(DiceItem(), 5),
            .Probability = weight,
            .Count = count};
    }

    ThimblePlay Begin(ThimbleDto thimble, bool isFirstPlay = false)
    {
        thimble.Multiplier = 1;
        // Every call replaces the whole state, so nothing from an earlier play in the same test
        // remains.
        thimbles.Init({event}, {.Thimbles = {thimble}, .FirstPlayDone = !isFirstPlay});
        return *thimbles.CanPlay("");
    }

    ThimbleEventDto event;
    ThimblesManager thimbles;
};

}

TEST_F(Thimbles, WinPointsFirstAndClimb)
{
    // The first play must win points whatever the seed, so many seeds are tried.
    for (int32_t seed = 0; seed < 20; ++seed) {
        ThimblePlay play = Begin({.Random = {.Seed = seed}}, true);
        auto shown = thimbles.GetPlayReward(play);
        auto result = thimbles.Play(play);
        EXPECT_EQ(result->Reward.Points, 12);
        EXPECT_EQ(shown[0].RewardKey, "points");
        EXPECT_NE(shown[1].RewardType, shown[2].RewardType);

        // 12 points fill the first stage and the second; the last one takes none.
        EXPECT_EQ(result->ThimbleState.StageIndex, 2);
        // The first stage takes 10 of the 12 points and the second 1; the last point is lost.
        EXPECT_EQ(result->ThimbleState.StagePoints, 0);
        EXPECT_EQ(result->StageRewards,
            (Map<int32_t, List<ItemDefinition>>{{0, {{MoneyItem(), 1}}}, {1, {{MoneyItem(), 2}}}}));
        // The win came from the pool of the first stage, and its usage is not carried over to the
        // next.
        EXPECT_TRUE(result->ThimbleState.PoolUsages.empty());
    }
}

TEST_F(Thimbles, DrawWhatTheServicesDraw)
{
    std::vector<std::string> drawn;
    for (int32_t seed = 0; seed < 4; ++seed) {
        for (const ThimbleReward& reward : thimbles.GetPlayReward(Begin({.Random = {.Seed = seed}})))
            drawn.push_back(reward.RewardKey);
    }
    // Each seed gives three names, the win first. "last only" has the highest weight, yet never
    // shows up in the first stage.
    EXPECT_THAT(drawn, testing::ElementsAre("points", "base", "item", "item", "points", "base", "base",
                           "item", "points", "points", "item", "base"));
}

TEST_F(Thimbles, DrawWhatThePreviewShows)
{
    ThimblePlay play = Begin({.Random = {.Seed = 3}});
    for (int i = 0; i < 20; ++i) {
        // The last play moved the state on, so a fresh play is needed before each preview.
        play = *thimbles.CanPlay("");
        auto shown = thimbles.GetPlayReward(play);
        ASSERT_EQ(shown.size(), 3);
        EXPECT_EQ(thimbles.Play(play)->Reward.RewardKey, shown[0].RewardKey);
    }
}

TEST_F(Thimbles, EndARowOfBaseRewards)
{
    event.MaxConsecutiveBaseRewards = 3;
    ThimblePlay play = Begin({.ConsecutiveBaseRewardsCount = 3});
    auto result = thimbles.Play(play);
    // Three base rewards in a row are the limit and already reached, so this play must give
    // something else and restart the count at 0.
    EXPECT_NE(result->Reward.RewardType, Type::Base);
    EXPECT_EQ(result->ThimbleState.ConsecutiveBaseRewardsCount, 0);
}

TEST_F(Thimbles, RefillTheLastPool)
{
    // "a" may be won once and is used up, which leaves "b" as the only item.
    ThimblePlay play = Begin({.StageIndex = 2, .PoolUsages = {{"a", 1}}});
    EXPECT_TRUE(play.LastStage);
    auto result = thimbles.Play(play);
    EXPECT_EQ(result->Reward.RewardKey, "b");
    // Winning "b" uses up the items, so the usages are cleared for another run, although the
    // points entry has a count of 99.
    EXPECT_TRUE(result->ThimbleState.PoolUsages.empty());
}

TEST_F(Thimbles, RefuseWhatCannotBe)
{
    // This stage has no rewards. CanPlay still returns a play, and it is Play that refuses,
    // without counting it.
    ThimblePlay play = Begin({.StageIndex = 1});
    EXPECT_FALSE(thimbles.Play(play));
    EXPECT_EQ(thimbles.GetState().Thimbles[0].PlaysCount, 0);
    EXPECT_FALSE(thimbles.CanPlay("unknown"));
    // Only the multipliers listed in the segment, 1 and 2, are accepted.
    EXPECT_FALSE(thimbles.SetMultiplier(play, 3));
    EXPECT_TRUE(thimbles.SetMultiplier(play, 2));
}
