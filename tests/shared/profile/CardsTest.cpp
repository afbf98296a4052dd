/*
 * Checks the card album: opening packs, boosters, repeated cards and the safe, rewards for sets
 * and rounds, and the adaptive chance of new cards. Each test gives Init a configuration and a
 * state with a fixed random seed, so the draws are repeatable and can be compared by name. Edits
 * to config count only after another Init, which also puts the random state back to the seed
 * passed with it. AdaptiveCards builds a small album whose keys show whether a drawn card was new.
 */
#include "shared/samples/CardsTestData.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Profile;
using namespace Shared::Samples;
using testing::ElementsAre;

namespace {

constexpr int64_t hour = 60 * 60;

struct Cards : testing::Test {
    Cards()
    {
        config = {.Collection = CardsTestData::GetCollectionData(2, true),
            .CardPacks = CardsTestData::GetPacksData(),
            .CardChances = CardsTestData::GetChancesData(),
            .Cards = CardsTestData::GetCardItems(),
            .RepeatsSafe = CardsTestData::GetRepeatsSafeData()[0]};
        cards.Init(config, {.Random = RandomState{.Seed = 1}});
    }

    // The result is empty when the pack cannot be opened. The time is in seconds and matters only
    // for chances that depend on the hour.
    std::optional<CardsOpenPackResult> Open(
        const char* pack, const CardPackBooster* booster = nullptr, int64_t time = 0)
    {
        return cards.TryOpenPack({.PackRootKey = pack}, booster, time);
    }

    CardsConfig config;
    CardsManager cards;
};

}

TEST_F(Cards, ComeInPacks)
{
    EXPECT_FALSE(cards.GetState().Cards.IsNull()); // the services count it as empty, not as missing
    for (int i = 0; i < 30; ++i) {
        auto result = Open("season_epic");
        ASSERT_EQ(result->Cards.Count(), 4);
        // The first card of this pack has a fixed rarity, and the set below shows that no card
        // comes twice within one pack.
        EXPECT_EQ(cards.GetCardDto(result->Cards[0])->Rarity, CardRarityType::Star4);
        EXPECT_EQ(std::set<String>(result->Cards.begin(), result->Cards.end()).size(), 4);
        EXPECT_TRUE(result->AdaptiveInfos.IsNull());
    }
    EXPECT_FALSE(Open("season_unknown"));

    // The same state brings the same cards.
    CardsManager other;
    // Passing the state through JSON also shows that the random position survives saving;
    // otherwise the two managers would draw different cards.
    other.Init(config, FromJson<CardsState>(ToJson(cards.GetState())));
    EXPECT_EQ(
        other.TryOpenPack({.PackRootKey = "season_rare"}, nullptr, 0)->Cards, Open("season_rare")->Cards);
    EXPECT_TRUE(other.GetState() == cards.GetState());
}

TEST_F(Cards, AreThoseThatTheServicesDraw)
{
    // Half of five cards is 2.5, which gives two booster cards.
    CardPackBooster booster{{}, 0.5};
    auto plain = Open("season_legendary", &booster);
    EXPECT_THAT(plain->Cards, ElementsAre("Card_1_9", "Card_4_1", "Card_2_7", "Card_4_7", "Card_3_8"));
    EXPECT_THAT(plain->BoosterCards, ElementsAre("Card_1_5", "Card_4_8"));
    // The position of the generator is part of the expectation: an extra or missing random step
    // would shift every later draw even if these cards still matched.
    EXPECT_EQ(cards.GetState().Random->SubIteration, 14);

    config.Collection.Adaptive =
        CardCollectionAdaptiveDto{.BaseNewChance = 0.6f, .MaxNewChance = 1, .CardsProgressWeight = 1};
    // Seeding again makes the adaptive draw start from the same point as the plain one. It takes
    // more random steps, 50 instead of 14.
    cards.Init(config, {.Random = RandomState{.Seed = 1}});
    auto adaptive = Open("season_legendary", &booster);
    EXPECT_THAT(adaptive->Cards, ElementsAre("Card_4_9", "Card_3_3", "Card_4_5", "Card_3_8", "Card_1_9"));
    EXPECT_THAT(adaptive->BoosterCards, ElementsAre("Card_1_8", "Card_4_8"));
    EXPECT_EQ(cards.GetState().Random->SubIteration, 50);
}

TEST_F(Cards, StayInAPackThatFailsToOpen)
{
    // The negative chance lets the pack's own cards be drawn and makes only the booster's draw
    // throw, so the failure comes halfway through the opening.
    config.CardPacks[0].BoosterRarityChances = {{CardRarityType::Star1, -1}};
    cards.Init(config, {.Random = RandomState{.Seed = 1}});
    CardsState before = cards.GetState();
    // This points into config, so the key must stay unchanged until the last Open below.
    const char* pack = config.CardPacks[0].RootKey.c_str();
    CardPackBooster booster;
    EXPECT_ANY_THROW(Open(pack, &booster)); // fails when the booster's cards are drawn
    EXPECT_EQ(cards.GetState(), before);
    EXPECT_EQ(cards.GetCardsCount("Card_1_1"), 0);
    CardsManager other;
    other.Init(config, before);
    // A manager built from the earlier state draws the same cards, so the failed attempt left
    // nothing behind in the random generator either.
    EXPECT_EQ(Open(pack)->Cards, other.TryOpenPack({.PackRootKey = pack}, nullptr, 0)->Cards);
}

TEST_F(Cards, AreMoreWithABooster)
{
    // The pack has four cards: 0.5 gives 2, 0.625 gives 2.5 and is cut to 2, and 2 gives 8. The
    // count is held between 1 and 1000, as 0 and 1e9 show.
    for (auto [multiplier, count] : std::initializer_list<std::pair<double, int32_t>>{
             {0.5, 2}, {0.625, 2}, {0, 1}, {2, 8}, {1e9, 1000}}) {
        CardPackBooster booster{{}, multiplier};
        EXPECT_EQ(Open("season_epic", &booster)->BoosterCards.Count(), count) << multiplier;
    }
}

// From the tenth to the fourteenth hour only two of the one-star cards of the first set and one of the second
// drop.
TEST_F(Cards, HaveOtherChancesForAWhile)
{
    config.Collection.DropDuplicates = true;
    cards.Init(config, {.Random = RandomState{.Seed = 1}});
    std::set<String> within, after;
    for (int i = 0; i < 100; ++i) {
        // The last second before the fourteenth hour still has the special chances, while the hour
        // itself does not: the end is exclusive.
        within.insert(Open("season_common", nullptr, 14 * hour - 1)->Cards[0]);
        after.insert(Open("season_common", nullptr, 14 * hour)->Cards[0]);
    }
    EXPECT_THAT(within, ElementsAre("Card_1_1", "Card_1_2", "Card_2_1"));
    // Outside those hours, the hundred draws bring twelve different cards.
    EXPECT_EQ(after.size(), 12);
}

TEST_F(Cards, TurnIntoStarsWhenTheyRepeat)
{
    EXPECT_TRUE(cards.AddCard("Card_1_6", 1));
    EXPECT_TRUE(cards.AddCard("Card_1_6", 1));
    // The second copy is turned into 3 stars instead of being kept, which is why only one of the
    // two removals below succeeds.
    EXPECT_EQ(cards.GetState().Safe.StarsCount, 3);
    EXPECT_TRUE(cards.RemoveCard("Card_1_6", 1));
    EXPECT_FALSE(cards.RemoveCard("Card_1_6", 1));
    EXPECT_FALSE(cards.AddCard("unknown", 1));

    // Three stars are too few for this safe; the twenty cards added next fill it up.
    EXPECT_FALSE(cards.TryOpenSafe("Medium", 0));
    for (int i = 0; i < 20; ++i)
        cards.AddCard("Card_1_9", 1);
    // The third opening at 0 locks until 60, the one at 60 until 120 and the one at 120 until 180.
    // Opening exactly at the end of a lock works, and 179 is a second too early.
    for (int64_t time : {0, 0, 0, 60, 120}) // from the third opening on it locks for a minute
        EXPECT_EQ(cards.TryOpenSafe("Medium", time)->Count(), 2);
    EXPECT_FALSE(cards.TryOpenSafe("Medium", 179));
    EXPECT_EQ(cards.GetSafeCooldownSkipPrice("Medium"), (List<ItemDefinition>{{MoneyItem(), 100}}));
    EXPECT_TRUE(cards.TrySkipSafeCooldown("Medium", 179));
    // Skipping works only while a lock is running, and the first skip has ended it.
    EXPECT_FALSE(cards.TrySkipSafeCooldown("Medium", 179));
    EXPECT_TRUE(cards.TryOpenSafe("Medium", 179));
}

// Plays five whole rounds in the order the rules demand: cards, then sets, then the collection,
// then the repetition. The refusals at the top of each round show that repeating has cleared the
// earlier claims.
TEST_F(Cards, PayForSetsAndRepetitions)
{
    EXPECT_TRUE(cards.TryCompleteIntro());
    EXPECT_FALSE(cards.TryCompleteIntro());
    std::vector<int64_t> money;
    for (int round = 0; round < 5; ++round) {
        EXPECT_FALSE(cards.TryCompleteCollection());
        EXPECT_FALSE(cards.TryRepeatCollection());
        // The cheat pack brings all cards at once, 36 for the four sets.
        EXPECT_EQ(cards.OpenCheatPack().Count(), 36);
        // One call claims every set that is full and returns the rewards by set key, so a second
        // call finds nothing.
        auto sets = cards.TryCompleteSet();
        ASSERT_EQ(sets->Count(), 4);
        EXPECT_FALSE(cards.TryCompleteSet());
        money.push_back(sets->At("Set_1")[0].Amount);
        money.push_back((*cards.TryCompleteCollection())[0].Amount);
        EXPECT_TRUE(cards.TryRepeatCollection());
    }
    // The last tier has no set rewards of its own.
    EXPECT_THAT(money, ElementsAre(1000, 10000, 2000, 20000, 3000, 30000, 1000, 40000, 1000, 40000));
}

TEST_F(Cards, PayNothingForASetWithoutAny)
{
    config.Cards.Sets.push_back({.SetKey = "empty"});
    cards.Init(config);
    // An empty set is not complete just because no card is missing from it, so it pays nothing
    // even before the first card.
    EXPECT_FALSE(cards.TryCompleteSet());
    cards.OpenCheatPack();
    EXPECT_EQ(cards.TryCompleteSet()->Count(), 4);
    // Nor does the empty set hold up the collection once the four others are done. If an album has
    // only empty sets, as below, its collection can never be completed.
    EXPECT_TRUE(cards.TryCompleteCollection());

    config.Cards.Sets = {{.SetKey = "empty"}};
    cards.Init(config);
    EXPECT_FALSE(cards.TryCompleteCollection());
}

TEST_F(Cards, PayForTheFirstRoundWhereTheStateIsDamaged)
{
    // A negative count of completed rounds is treated as the first round and must not be used as
    // an index into the tiers.
    cards.Init(config, {.Complete = {.CompleteCount = -3}});
    EXPECT_EQ(cards.GetCollectionRewards()[0].Amount, 10000);
}

TEST_F(Cards, AreSkippedWhereTheAlbumHasNone)
{
    // The only card has four stars, so draws of other rarities find nothing. They are skipped, and
    // a pack may come out empty without failing.
    config.Cards.Sets = {{.Cards = {{.Key = "only", .Rarity = CardRarityType::Star4}}}};
    config.Collection.RepeatableRewards = CardsCollectionRepeatableRewardsDto();
    for (bool isAdaptive : {false, true}) {
        if (isAdaptive)
            config.Collection.Adaptive = CardCollectionAdaptiveDto();
        // One finished round would ask for a repetition tier, but there are none, so the normal
        // reward of 10000 is paid.
        cards.Init(config, {.Random = RandomState{.Seed = 1}, .Complete = {.CompleteCount = 1}});
        EXPECT_EQ(Open("season_common")->Cards, List<String>::Empty());
        EXPECT_EQ(Open("season_epic")->Cards[0], "only");
        EXPECT_EQ(cards.GetCollectionRewards()[0].Amount, 10000);
    }
}

namespace {

// An album of one-star cards in one set, of which the player has some.
struct AdaptiveCards : Cards {
    // The cards are named "0" to "9" and the lowest ones are owned, so a drawn key is new exactly
    // when its number is at least collected. Edits to adaptive must come before this call, which
    // copies it into config.
    void Begin(int32_t collected, int32_t packsWithoutNew)
    {
        CardSetDto set;
        CardsState state{.Random = RandomState{.Seed = 5}, .Adaptive = {.FreePacksCounter = packsWithoutNew}};
        for (int32_t i = 0; i < 10; ++i) {
            String key = std::to_string(i);
            set.Cards.push_back({.Key = key, .Rarity = CardRarityType::Star1});
            if (i < collected)
                state.Cards.push_back({.CardKey = key, .Count = 1});
        }
        config.Cards.Sets = {set};
        config.CardPacks = {
            {.RootKey = "pack", .CollectionType = CardCollectionType::Season, .Cards = {{.Count = 1}}}};
        config.Collection.Adaptive = adaptive;
        cards.Init(config, state);
    }

    CardCollectionAdaptiveDto adaptive{.BaseNewChance = 0.6f,
        .MinNewChance = 0.05f,
        .MaxNewChance = 0.9f,
        .CardsProgressWeight = 1,
        .FreePack = CardCollectionAdaptivePackDto{
            .DeltaChance = CardCollectionAdaptivePackDeltaChancesDto{.DeltaChance = 0.02f},
            .Protection =
                CardCollectionAdaptivePackProtectionsDto{.NewCardsLimit = 2, .ProtectionCounter = 4}}};
};

}

TEST_F(AdaptiveCards, FollowTheProgress)
{
    struct Case {
        int32_t collected, packsWithoutNew;
        float chance;
        bool isProtective;
    };
    // The chance is the base times the missing share plus 0.02 for each pack without a new card:
    // 0.6 * 0.5 + 3 * 0.02 = 0.36, and 0.6 * 0.2 + 4 * 0.02 = 0.2. With all ten cards owned it is
    // raised to the minimum, 0.05. Four such packs trigger the protection with five cards missing,
    // but not with two, the NewCardsLimit.
    for (const Case& test : std::initializer_list<Case>{{5, 3, 0.36f, false}, {9, 0, 0.06f, false},
             {5, 4, 0, true}, {8, 4, 0.2f, false}, {10, 0, 0.05f, false}}) {
        Begin(test.collected, test.packsWithoutNew);
        auto result = Open("pack");
        const CardAdaptiveInfo& info = result->AdaptiveInfos[0];
        EXPECT_NEAR(info.ChanceNew, test.chance, 1e-6);
        EXPECT_EQ(info.IsProtective, test.isProtective);
        EXPECT_EQ(info.ProtectiveCounter, test.packsWithoutNew);
        EXPECT_EQ(info.IsNew, std::stoi(result->Cards[0]) >= test.collected);
        // A new card resets the counter, any other raises it by one.
        EXPECT_EQ(cards.GetState().Adaptive.FreePacksCounter, info.IsNew ? 0 : test.packsWithoutNew + 1);
    }
}

TEST_F(AdaptiveCards, AreNewForWantOfOldOnes)
{
    // With the maximum at 0 the bonus for waiting is capped too, and a counter of 3 is below the
    // protection's 4. Only the lack of owned cards can then make the card new.
    adaptive.BaseNewChance = adaptive.MinNewChance = adaptive.MaxNewChance = 0;
    Begin(0, 3);
    EXPECT_TRUE(Open("pack")->AdaptiveInfos[0].IsNew);
    // A new card that came for want of others neither resets nor raises the counter.
    EXPECT_EQ(cards.GetState().Adaptive.FreePacksCounter, 3);
}
