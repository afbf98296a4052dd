/*
 * Reads configured logics from a catalogue's JSON and picks the variants that suit a player.
 * Entries that can't be used are left out without harming the others. A `CheckContext` carries the
 * player's fields and segments, and the variants' filters are compared with it.
 */
#include "sdk/shop/logics/ConfigLogics.h"

#include "sdk/KitTest.h"
#include "sdk/remoteconfigs/Segmentation.h"

using namespace ZandorraSDK;

struct ConfigLogicsTest : KitTest {};

TEST_F(ConfigLogicsTest, ComeWithTheCatalogue)
{
    // Long and short names of the fields are both understood, as `task` shows. Of the three
    // entries of type 8 it alone remains: one has no data, and the other has a text where a list
    // belongs.
    OfferCatalogue catalogue(FromJson<OfferResponseData>(R"({
        "pac":[{"key":"bag","ent":[{"id":"money","num":9},{"id":"card","num":1}]}],
        "log":[
            {"typ":5,"key":"month","v":3,"dat":{"def":{"off":"card","day":-1,"pac":"bag","ent":[{"id":"dice","num":5}],
                "spe":[{"day":7,"pac":"lost","ent":[{"id":"dice","num":50}]},{"day":14,"dur":2}]}}},
            {"type":8,"key":"task","data":{"conditionals":[{"filter":{"vip":true,"level":5},"config":{"chain":[{"offer":"dice"}]}}]}},
            {"typ":8,"key":"month"},
            {"typ":8,"key":"wrong","dat":{"con":"none"}}]})"));

    auto cards = catalogue.GetLogics<PeriodicCardLogic>();
    ASSERT_EQ(cards.size(), 1);
    const PeriodicCard& card = cards.At("month")->defaultConfig;
    EXPECT_TRUE(card.IsMonthlyCard());
    // The card's own entities come first, then those of its pack `bag`.
    EXPECT_EQ(ToJson(card.GetEntities(catalogue)),
        R"([{"id":"dice","num":5},{"id":"money","num":9},{"id":"card","num":1}])");
    // The pack `lost` doesn't exist. The day still gives its own entities, and the log names the
    // missing pack.
    EXPECT_EQ(ToJson(card.special[0].GetEntities(catalogue)), R"([{"id":"dice","num":50}])");
    // Without `dur` a special day lasts 1, otherwise as long as it says.
    EXPECT_EQ(card.special[0].GetDuration(), 1);
    EXPECT_EQ(card.special[1].GetDuration(), 2);
    EXPECT_THAT(Logged(), testing::HasSubstr("Entity pack with key lost"));

    auto tasks = catalogue.GetLogics<OfferTaskLogic>();
    ASSERT_EQ(tasks.size(), 1);
    const auto& variant = tasks.At("task")->conditionals[0];
    EXPECT_EQ(variant.config.chainOfferTasks[0].offerId, "dice");
    CheckContext player;
    EXPECT_FALSE(variant.IsFor(player));
    player.customFields.Put("level", 5);
    EXPECT_TRUE(variant.IsFor(player)); // one condition is enough
}

TEST_F(ConfigLogicsTest, HaveVariantsForThePlayersSegments)
{
    // At level 5 the player is in `newcomers` but not in `payers`, which needs 6. So `new` fits by
    // its segment and `high` by its level above 4, while `rich` doesn't. `all` has no filter and
    // isn't found either, not even for an empty context.
    auto logic = FromJson<CouponLogic>(R"({"con":[{"key":"all"},{"key":"new","fil":{"$segment":"newcomers"}},
        {"key":"rich","fil":{"$segment":"payers"}},{"key":"high","fil":{"$segment":"payers","level":{"$gt":4}}}]})");
    CheckContext player;
    player.customFields.Put("level", 5);
    player.segmentation = std::make_shared<const Segmentation>(FromJson<SegmentData>(
        R"({"l":[{"id":"newcomers","f":{"level":5}},{"id":"payers","f":{"level":6}}]})"));
    auto found = logic.GetConditionals(player);
    ASSERT_EQ(found.size(), 2);
    EXPECT_EQ(found[0].segments[0].id, "newcomers");
    EXPECT_EQ(found[1].conditional.key, "high");
    EXPECT_EQ(logic.GetFirstConditional(player)->conditional.key, "new");
    EXPECT_FALSE(logic.GetFirstConditional(CheckContext()));

    EXPECT_EQ(Finish(logic.GetConditionalsAsync(player)).size(), 2);
    EXPECT_EQ(Finish(logic.GetFirstConditionalAsync(player))->segments[0].id, "newcomers");
    EXPECT_FALSE(Finish(logic.GetFirstConditionalAsync({})));
}

// Here every condition must hold, whereas one is enough above. A variant without conditions fits
// everybody, and a field the player lacks, such as `vip`, fails.
TEST_F(ConfigLogicsTest, OlderVariantsAreForWhoeverMeetsAllConditions)
{
    auto meets = [](const char* variant) {
        CheckContext player;
        player.customFields.Put("level", 5);
        return FromJson<ConditionalCoupon>(variant).MeetsAll(player);
    };
    EXPECT_TRUE(meets(R"({"cfg":{"id":"a"}})"));
    EXPECT_TRUE(meets(R"({"fil":{"level":{"$gt":4}}})"));
    EXPECT_FALSE(meets(R"({"fil":{"level":{"$gt":4},"vip":true}})"));
}

TEST_F(ConfigLogicsTest, ATaskSaysWhatItRequires)
{
    auto task = FromJson<OfferTask>(R"({"rr":{"duration":60}})");
    // The caller names the type in which the requirements are read. A task without any gives
    // nothing, so the result has to be checked before use.
    EXPECT_EQ(task.GetConcreteRequirements<DurationRequirements>()->duration, 60);
    EXPECT_FALSE(OfferTask().GetConcreteRequirements<DurationRequirements>());
}
