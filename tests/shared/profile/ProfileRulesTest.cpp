/*
 * Checks the smaller profile managers: experience, challenges, check points, chests, skins and
 * gifts. Each test builds its own manager, gives it settings through Init and often a state as
 * well, then claims things twice to show that a reward is paid once. The managers with events
 * report through listeners, and the chest drops depend on the seeded random state. Gifts have no
 * manager here; MatchTime works from the gift and the time alone.
 */
#include "shared/profile/Challenges.h"
#include "shared/profile/CheckPoints.h"
#include "shared/profile/Chests.h"
#include "shared/profile/Experience.h"
#include "shared/profile/Gifts.h"
#include "shared/profile/Skins.h"
#include "shared/profile/Thimbles.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Profile;
using testing::ElementsAre;

static const List<ItemDefinition> fiveDice = {{DiceItem(), 5}};

// Returns the state of a manager without settings as JSON. The exact text matters to the callers:
// empty lists must be written out rather than left off.
template <class Manager> static std::string NewState()
{
    Manager manager;
    manager.Init({});
    return ToJson(manager.GetState());
}

TEST(Profile, BeginsWithWhatTheServicesSend)
{
    EXPECT_EQ(NewState<ThimblesManager>(), R"({"Thimbles":[],"FirstPlayDone":false})");
    EXPECT_EQ(NewState<ProfileExperienceManager>(), R"({"Experience":0,"Items":[]})");
    EXPECT_EQ(NewState<SkinsManager>(), R"({"SkinGroups":{}})");
    EXPECT_EQ(NewState<ChallengesManager>(), R"({"Challenges":[]})");
}

TEST(Experience, OpensAndRaisesGroups)
{
    ProfileExperienceManager manager;
    Tracked listener;
    std::vector<int32_t> levels;
    int grants = 0;
    manager.ITEM_CHANGED.Add(&listener, [&](const auto& old, const auto& item) {
        // The old item is read even for the first level, so it must be there with level 0 and not
        // be missing.
        EXPECT_EQ(old->Level, levels.empty() ? 0 : levels.back());
        levels.push_back(item.Level);
    });
    manager.ITEMS_GRANTED.Add(&listener, [&](const auto&) { ++grants; });

    manager.Init({{.GroupKey = "dice", .Points = 2, .Level = 1, .Items = fiveDice},
        {.GroupKey = "dice", .Points = 4, .Level = 2, .Items = fiveDice},
        {.GroupKey = "dice", .Points = 9, .Level = 3, .Items = fiveDice},
        {.GroupKey = "custom", .CustomRequirement = ProfileExperienceCustomRequirement{.Dices = 10}}});
    ClientEventBus bus;
    manager.SetEventBus(bus);
    // Connecting the same bus twice must not count events twice. Two upgrades give 2 points, the
    // threshold of the first level; counted double they would give 4 and reach the second level as
    // well.
    manager.SetEventBus(bus);
    for (int i = 0; i < 2; ++i)
        bus.CITY_UPGRADE.Invoke({});
    EXPECT_EQ(grants, 1);
    // Items are granted only when the experience lands exactly on a threshold. Going from 2 to 5
    // skips 4, so the level rises without a grant, and 9 is not reached.
    manager.SetExperience(5); // beyond the threshold: no items
    EXPECT_THAT(levels, ElementsAre(1, 2));
    EXPECT_EQ(grants, 1);

    // The listener compares with the last dice level, which would not fit another group.
    manager.ITEM_CHANGED.Clear();
    EXPECT_TRUE(manager.OpenCustomGroup("custom"));
    EXPECT_FALSE(manager.OpenCustomGroup("custom"));
    // A group without a custom requirement cannot be opened this way.
    EXPECT_FALSE(manager.OpenCustomGroup("dice"));
}

// The listener calls Init on the manager while it is still raising the event, which replaces the
// levels it is working through. Both groups reach their threshold at 1 point, and both grants must
// still arrive.
TEST(Experience, TakesNewLevelsWhileItTellsOfOld)
{
    ProfileExperienceManager manager;
    Tracked listener;
    List<ProfileExperienceItemDto> levels = {{.GroupKey = "dice", .Points = 1, .Items = fiveDice},
        {.GroupKey = "shields", .Points = 1, .Items = fiveDice}};
    List<ItemDefinition> granted;
    manager.ITEM_CHANGED.Add(
        &listener, [&](const auto&, const auto&) { manager.Init(levels, manager.GetState()); });
    manager.ITEMS_GRANTED.Add(&listener, [&](const auto& items) { granted.Append(items); });
    manager.Init(levels);
    manager.SetExperience(1);
    EXPECT_EQ(granted.Count(), 2);
}

TEST(Challenges, CountAndPayOnce)
{
    ChallengeEventSegmentDto segment{.CompleteThreshold = 1,
        .Tasks = {{.TaskKey = "laps", .RewardItems = fiveDice}},
        .Rewards = {{.RewardKey = "main"}}};
    ChallengeTaskDto task{.TaskKey = "laps", .ActionType = GameActionType::PassLap, .TargetAmount = 20};
    // Two tasks share one key, and the first needs only 2 more of its 20.
    ChallengeDto challenge{.EventKey = "event", .Tasks = {task, task}};
    challenge.Tasks[0].ProgressCounter = 18;
    ChallengesManager manager;
    manager.Init({{.Key = "event", .Segments = {segment}}}, {.Challenges = {challenge}});

    EXPECT_FALSE(manager.TryCompleteEvent("event", "main"));
    EXPECT_TRUE(manager.HandleProgress(GameActionType::CellLaw, 5).empty());
    // Another action or an amount of zero changes no task, so no update is reported.
    EXPECT_TRUE(manager.HandleProgress(GameActionType::PassLap, 0).empty());
    auto updated = manager.HandleProgress(GameActionType::PassLap, 5);
    ASSERT_EQ(updated.size(), 1);
    // The first task takes the 2 it lacks and the second all 5. The changes are summed under the
    // shared key in a single update for the challenge.
    EXPECT_EQ(updated[0].Tasks.Get("laps"), 2 + 5);
    EXPECT_TRUE(updated[0].Challenge.Tasks[0].Completed);

    // The threshold is one completed task, which is why the same call failed before the laps were
    // counted.
    EXPECT_TRUE(manager.TryCompleteEvent("event", "main"));
    EXPECT_FALSE(manager.TryCompleteEvent("event", "main"));
    EXPECT_EQ(manager.TryCompleteTask("event", "laps")->Items, fiveDice);
    EXPECT_FALSE(manager.TryCompleteTask("event", "laps"));
}

TEST(CheckPoints, LeadToTheNextTarget)
{
    CheckPointsManager manager;
    manager.Init(
        {.CheckPoints = {{.CheckPointKey = "a", .AggregatedPoints = 100, .RewardItems = fiveDice},
             {.AggregatedPoints = 250, .IsTarget = true}, {.CheckPointKey = "c", .AggregatedPoints = 400},
             {.AggregatedPoints = 600, .IsTarget = true}},
            .Targets = MilestoneCheckPointTargetsDto{
                .Groups = {{.ProgressTo = 0.5f, .TargetGroup = 1},
                    {.ProgressFrom = 0.5f, .ProgressTo = 1, .TargetGroup = 2}}}});
    // 300 points pass the target at 250, so the next one is 600.
    manager.AddPoints(300);
    auto group = manager.GetTargetGroup();
    EXPECT_EQ(group->TargetGroup, 2);
    // A progress of 0.5 is the end of the first group and the start of the second. It belongs to
    // the second, so ProgressTo is exclusive.
    EXPECT_EQ(group->Progress, 0.5f);
    EXPECT_EQ(group->TargetPoints, 600);
    // The index counts from one: the target is the fourth check point.
    EXPECT_EQ(group->TargetCheckPointIndex, 4);

    EXPECT_EQ(manager.TryComplete("a"), fiveDice);
    EXPECT_FALSE(manager.TryComplete("a"));
    EXPECT_FALSE(manager.TryComplete("c"));
    manager.AddPoints(300);
    // With 600 points the last target is reached and no group is left.
    EXPECT_FALSE(manager.GetTargetGroup());
}

TEST(Chests, DropOneItemForEachSlot)
{
    Item chest = ChestItemTemplate{.ChestKey = "other"};
    ChestSlotDto usual{
        .SlotItems = {{.Probability = 50, .Item = {chest, 1}}, {.Probability = 70, .Item = {MoneyItem(), 1}},
            {.Probability = 30, .Item = {DiceItem(), 1}}}};
    ChestSlotDto weightless{.SlotItems = {{.Item = {MoneyItem(), 9}}}};
    ChestSlotDto nested{.SlotItems = {{.Probability = 1, .Item = {chest, 1}}}};
    ChestManager manager;
    manager.Init(
        {{.Key = "gold", .Slots = {usual, {}, weightless, nested}}}, {.Random = RandomState{.Seed = 5}});

    EXPECT_FALSE(manager.TryOpenChest("silver"));
    auto drops = manager.TryOpenChest("gold");
    // The empty slot and the one that holds only the chest give nothing, so two of the four slots
    // drop an item.
    ASSERT_EQ(drops->size(), 2);
    bool isMoney = GetItemType((*drops)[0].Item.Template) == ItemType::Money;
    // The chest is taken out before the weights are shared: 70 / (70 + 30) = 0.7, not 70 / 150.
    EXPECT_EQ((*drops)[0].Probability, isMoney ? 0.7 : 0.3);
    // Where the weights add up to 0, the slot still drops its item and reports a probability of 0.
    EXPECT_EQ((*drops)[1].ToString(), "I:MoneyItemTemplate 9, P:0");
    EXPECT_EQ(manager.GetState().Random->SubIteration, 3);
}

TEST(Skins, AreCollectedInBlocks)
{
    SkinsManager manager;
    manager.Init({.Skins = {{.Key = "a", .Type = SkinType::Dices}, {.Key = "b", .Type = SkinType::Dices}},
        .Rewards = {{.Key = "r", .Type = SkinType::Dices, .BlockIndexTill = 3, .Items = fiveDice}},
        .RewardBlockSize = 1});
    EXPECT_TRUE(manager.TryAddSkin("a"));
    EXPECT_FALSE(manager.TryAddSkin("a"));
    // A skin that is not owned cannot be selected.
    EXPECT_FALSE(manager.TrySelectSkin(SkinType::Dices, "b"));
    // With blocks of one skin, block 1 needs two skins, and only one is owned so far.
    EXPECT_FALSE(manager.TryCompleteBlock(SkinType::Dices, 1));
    EXPECT_TRUE(manager.TryAddSkin("b"));
    EXPECT_EQ(manager.TryCompleteBlock(SkinType::Dices, 1), fiveDice);
    // The reward covers the blocks up to 3 and is paid once for all of them, whichever is claimed
    // first.
    EXPECT_FALSE(manager.TryCompleteBlock(SkinType::Dices, 0)); // the same reward

    EXPECT_TRUE(manager.TryRemoveSkin("a"));
    EXPECT_FALSE(manager.TryRemoveSkin("a"));
    // No selection succeeded above, so adding the first skin selected it. Removing the skin leaves
    // that choice in place.
    EXPECT_EQ(manager.GetState().SkinGroups.At(SkinType::Dices).SelectedSkinKey, "a");
}

TEST(Gifts, OpenInStages)
{
    auto at = [](int32_t hour, int32_t minute = 0) { return DateTime(2024, 5, 1, hour, minute, 0); };
    GiftDto gift{.StartsAt = at(10), .FinishAt = at(20), .StageDuration = TimeSpan(2, 0, 0)};
    // The result is the end of the running stage, 10:00 plus two hours.
    EXPECT_EQ(MatchTime(gift, at(11, 59)), at(12));
    // Without a delay there is a single stage, and its end no longer belongs to it.
    EXPECT_EQ(MatchTime(gift, at(12)), std::nullopt);

    gift.NextStageDelay = TimeSpan(1, 0, 0);
    EXPECT_EQ(MatchTime(gift, at(9)), std::nullopt);
    // With a delay of one hour the stages run 10 to 12, 13 to 15, 16 to 18 and 19 to 21. Here the
    // end does belong to the stage, while 12:30 lies in the pause.
    EXPECT_EQ(MatchTime(gift, at(12)), at(12));
    EXPECT_EQ(MatchTime(gift, at(12, 30)), std::nullopt);
    EXPECT_EQ(MatchTime(gift, at(13)), at(15));
    EXPECT_EQ(MatchTime(gift, at(19, 30)), std::nullopt); // would end too late

    // The delay cancels the duration, so a round would last no time at all. The answer must be
    // empty rather than a division by zero.
    gift.NextStageDelay = -gift.StageDuration;
    EXPECT_EQ(MatchTime(gift, at(11)), std::nullopt);
}
