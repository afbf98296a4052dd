/*
 * Builds fixed settings for three features of a profile: levels of experience, a chest, and check
 * points with their target groups. Levels and check points are computed from small tables, while
 * the chest is written out. The chest names its packs by the root keys that CardsTestData forms,
 * so the two must agree.
 */
#include "shared/samples/ProfileTestData.h"

namespace Shared::Samples {

using namespace Profile;

List<ProfileExperienceItemDto> ProfileExperienceTestData::GetData()
{
    using enum ImprovementType;
    struct Level {
        const char* group;
        int32_t level;
        int32_t points;
        ImprovementType type;
        int32_t dice = 0;
    };
    // Rows are sorted by rising points, and within a group the levels count up from 1 without
    // gaps.
    constexpr Level levels[] = {
        {"AutoPlay", 1, 8, Feature},
        {"DiceLimit", 1, 45, Dices},
        {"StartCell", 1, 60, Board},
        {"ShutDown", 1, 100, Board},
        {"Shields", 1, 125, Shields},
        {"BankHeist", 1, 150, Board},
        {"DiceLimit", 2, 175, Dices},
        {"BusinessCell", 1, 250, Board},
        {"LawReward", 1, 300, Board},
        {"DiceRefill", 1, 350, Dices},
        {"ShutDown", 2, 500, Board},
        {"DiceLimit", 3, 600, Dices, 350},
        {"DiceLimit", 4, 900, Dices, 400},
        {"DiceReward", 1, 1000, Reward, 1000},
        {"DiceRefill", 2, 1100, Dices, 500},
        {"ShutDown", 3, 1200, Board},
        {"DiceLimit", 5, 1300, Dices, 500},
        {"BankHeist", 2, 1600, Board},
        {"Shields", 2, 1800, Shields},
        {"DiceRefill", 3, 2000, Dices, 500},
        {"LawReward", 2, 2200, Board},
        {"BusinessCell", 2, 2500, Board},
        {"StartCell", 2, 6000, Board},
    };

    List<ProfileExperienceItemDto> data;
    for (const Level& level : levels) {
        ProfileExperienceItemDto item{
            .GroupKey = level.group, .Points = level.points, .Level = level.level, .Type = level.type};
        // A feature is named by its group alone, as "AutoPlay"; other types add the level, as
        // "DiceLimit_3". A pure reward gets no key.
        if (level.type == Feature)
            item.ImprovementConfigKey = level.group;
        else if (level.type != Reward)
            item.ImprovementConfigKey = fmt::format("{}_{}", level.group, level.level);
        if (level.dice)
            item.Items = {{DiceItem(), level.dice}};
        data.push_back(std::move(item));
    }
    return data;
}

ChestScopeDto ChestTestData::GetChestScope()
{
    // Five packs share the slot, so 20 for each makes 100, the sum that the other slots reach as
    // well. A further pack needs new shares.
    auto pack = [](const char* key, int64_t amount) {
        return ChestSlotItemDto{
            .Probability = 20, .Item = {CardPackItemTemplate{.PackRootKey = key}, amount}};
    };
    return {.Items = {{.Key = "test",
                .Slots = {{.SlotItems = {{.Probability = 100, .Item = {IncomeItem(), 100}}}},
                    {.SlotItems = {{.Probability = 50, .Item = {DiceItem(), 10}},
                         {.Probability = 30, .Item = {DiceItem(), 20}},
                         {.Probability = 20, .Item = {DiceItem(), 30}}}},
                    {.SlotItems = {pack("season_common", 1), pack("season_uncommon", 2),
                         pack("season_rare", 3), pack("season_epic", 4), pack("season_legendary", 5)}}}}}};
}

List<MilestoneCheckPointDto> CheckPointsTestData::GetCheckPoints()
{
    // One start for each of the four groups. They lie at least 100 apart while a group spans 90,
    // so the points keep rising throughout.
    constexpr int64_t groupStarts[] = {0, 100, 400, 900};

    List<MilestoneCheckPointDto> checkPoints;
    for (int32_t i = 0; i < 4; ++i) {
        for (int32_t j = 0; j < 10; ++j) {
            // For i = 1 and j = 5 this gives the key "Test_1_5", 100 + 50 = 150 points and a
            // target.
            checkPoints.push_back({.CheckPointKey = fmt::format("Test_{}_{}", i, j),
                .AggregatedPoints = groupStarts[i] + 10 * j,
                .IsTarget = j % 5 == 0,
                .RewardItems = {{DiceItem(), 1}}});
        }
    }
    return checkPoints;
}

MilestoneCheckPointTargetsDto CheckPointsTestData::GetTargets()
{
    // Each range starts where the last one ends, so 0 to 1 is covered without a gap. These groups
    // count from 1, those in the check point keys from 0.
    return {.Groups = {{.ProgressFrom = 0, .ProgressTo = 0.5f, .TargetGroup = 1},
                {.ProgressFrom = 0.5f, .ProgressTo = 0.7f, .TargetGroup = 2},
                {.ProgressFrom = 0.7f, .ProgressTo = 0.9f, .TargetGroup = 3},
                {.ProgressFrom = 0.9f, .ProgressTo = 1, .TargetGroup = 4}}};
}

}
