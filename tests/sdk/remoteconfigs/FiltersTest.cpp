/*
 * Checks the conditions by which remote configs choose their players. Read turns JSON into
 * filters, and Check compares them with a context that holds custom fields, special fields
 * beginning with "$", segments and bought offers. Segments are themselves named filters over the
 * same context, so a change of its fields can change which segments apply. Most tests are tables
 * of filters with the expected verdict, and the filter is printed when a row fails.
 */
#include "sdk/remoteconfigs/Filters.h"

#include "sdk/KitTest.h"
#include "sdk/remoteconfigs/CheckContext.h"
#include "sdk/remoteconfigs/Segmentation.h"

using namespace ZandorraSDK;
using testing::HasSubstr;

namespace {

Filters Read(std::string_view json)
{
    return Filters(FromJson<Map<String, Json>>(json));
}

struct FiltersTest : KitTest {
    FiltersTest()
    {
        player.customFields.Put("level", 5);
        player.customFields.Put("share", 0.5f);
        player.customFields.Put("name", "abc");
        player.customFields.Put("vip", true);
        player.specialFields.Put("$geo", "DE");
        // A field that is present but empty; it equals null, like an unknown one.
        player.specialFields.Put("$mt", FieldValue());
    }

    void UseSegments(const char* json)
    {
        player.segmentation = std::make_shared<const Segmentation>(FromJson<SegmentData>(json));
        // The context may have been checked before, so what it remembers of the former segments
        // must go.
        player.ResetCache();
    }

    CheckContext player;
};

}

TEST_F(FiltersTest, AskForFieldsOfThePlayer)
{
    // Numbers compare by value, so 5.0 equals 5, but the text "5" doesn't. An operand of the wrong
    // kind makes a condition false, as in $in without a list. $mod takes a divisor and a
    // remainder: 5 leaves 2 when divided by 3, and a divisor of 0 is allowed. Empty groups are
    // false, and so is an $and of one empty filter, though the empty filter alone is true.
    const std::pair<const char*, bool> cases[] = {
        {R"({})", true},
        {R"({"level":5, "vip":true, "$geo":"DE"})", true},
        {R"({"level":5, "name":"ABC"})", false},
        {R"({"level":5.0})", true},
        {R"({"level":"5"})", false},
        {R"({"level":[1,2]})", true}, // a list is no condition, so it always holds
        {R"({"level":{"$gt":4.5, "$lt":6}})", true},
        {R"({"level":{"$gte":5, "$lte":4}})", false},
        {R"({"name":{"$gt":1}})", false},
        {R"({"level":{"$in":[4, 5]}})", true},
        {R"({"level":{"$in":5}})", false},
        {R"({"level":{"$nin":[4, 5]}})", false},
        {R"({"level":{"$ne":[5]}})", true},
        {R"({"name":{"$begins":["x", 7, "ab"]}})", true},
        {R"({"name":{"$ends":"bc"}})", true},
        {R"({"name":{"$contains":"B"}})", false},
        {R"({"level":{"$begins":"5"}})", false},
        {R"({"level":{"$mod":[3, 2]}})", true},
        {R"({"level":{"$mod":[0, 5]}})", true},
        {R"({"level":{"$mod":[-1, 0]}})", true},
        {R"({"share":{"$mod":[1, 0]}})", false},
        {R"({"level":{"$xyz":5}})", false},
        {R"({"$mt":null})", true},
        {R"({"$mt":{"$ne":"x"}})", true},
        // An unknown field equals null and nothing else.
        {R"({"clan":null})", true},
        {R"({"clan":{"$gt":"NULL"}})", true},
        {R"({"clan":{"$in":[]}})", true},
        {R"({"clan":{"$nin":[1]}})", false},
        {R"({"clan":{"$ne":1}})", false},
        {R"({"$or":[{"level":1}, {"vip":true}]})", true},
        {R"({"$and":[{"level":5}, {"vip":false}]})", false},
        {R"({"$nor":[{"level":1}, {"clan":1}]})", true},
        {R"({"$or":[]})", false},
        {R"({"$and":[]})", false},
        {R"({"$nor":[]})", false},
        {R"({"$and":[{}]})", false},
    };
    for (const auto& [filters, holds] : cases)
        EXPECT_EQ(Read(filters).Check(player), holds) << filters;
}

TEST_F(FiltersTest, AskForSegmentsAndBoughtOffers)
{
    const struct {
        const char* filters;
        bool holds;
        // For an unknown player $nin holds and $ne does not, so the two aren't interchangeable.
        bool holdsForUnknown; // no segments, no shop
    } cases[] = {
        {R"({"$segment":"old"})", true, false},
        {R"({"$segment":{"$in":["none", "old"]}})", true, false},
        {R"({"$segment":{"$nin":["old"]}})", false, true},
        {R"({"$segment":{"$ne":"new"}})", true, false},
        {R"({"$segment":{"$gt":"a"}})", false, false},
        {R"({"$offerskeys":"gems"})", true, false},
        {R"({"$offerskeys":{"$nin":["gems"]}})", false, true},
    };
    // The first pass runs before segments and offers are set, and the second repeats the same rows
    // with both.
    for (const auto& [filters, holds, holdsForUnknown] : cases)
        EXPECT_EQ(Read(filters).Check(player), holdsForUnknown) << filters;

    UseSegments(R"({"l":[{"id":"old","f":{"level":5}}, {"id":"new","f":{"level":1}}]})");
    player.specialFeatureFields.boughtOffers = std::make_shared<const Ids>(Ids{"gems"});
    for (const auto& [filters, holds, holdsForUnknown] : cases)
        EXPECT_EQ(Read(filters).Check(player), holds) << filters;
}

TEST_F(FiltersTest, NameTheSegmentsThatDecided)
{
    // Segments a and b have no conditions and take everybody; c asks for another level.
    UseSegments(R"({"l":[{"id":"a","v":2}, {"id":"b","f":{}}, {"id":"c","f":{"level":1}}]})");
    std::vector<Segment> segments;
    EXPECT_TRUE(Read(R"({"$nor":[{"$segment":"a", "level":1}], "$segment":{"$in":["c", "b"], "$eq":"a"}})")
                    .Check(player, &segments));
    // The $nor group names a too, but that group didn't hold and adds nothing. So b comes first,
    // from $in, followed by a from $eq.
    ASSERT_EQ(segments.size(), 2);
    EXPECT_EQ(segments[0].id, "b");
    EXPECT_EQ(segments[1].version, 2);
}

TEST_F(FiltersTest, LeaveOutSegmentsThatMakeNoSense)
{
    // The conditions of a and b can't be read, so nobody belongs to them. The second c doesn't
    // undo the first, and d stays out because a segment can't build on another.
    UseSegments(R"({"l":[{"id":"a","f":{"level":{"$eq":{}}}}, {"id":"b","f":{"level":{"$mod":[3]}}},
        {"id":"c","f":{"level":5}}, {"id":"c","f":{"level":1}},
        {"id":"d","f":{"$segment":"c"}}, {"id":"e"}]})");
    EXPECT_EQ(*player.GetActiveIds(), Ids({"c", "e"}));
    EXPECT_TRUE(Read(R"({"$segment":"c"})").Check(player));
    EXPECT_THAT(Logged(), HasSubstr("nobody belongs to the segment 'a'"));
}

TEST_F(FiltersTest, CompareContextsWhateverTheTime)
{
    CheckContext later = player;
    player.specialFields.Put("$ts", 1);
    later.specialFields.Put("$ts", 2);
    later.customFields.Put("dice", 3);
    // The contexts differ in $ts, which is ignored. The match goes one way: later may have a field
    // more, but player lacks dice when asked the other way round.
    EXPECT_TRUE(player.IsMatch(later));
    EXPECT_FALSE(later.IsMatch(player));

    // An empty context matches nobody, although it has no field that could differ.
    EXPECT_FALSE(CheckContext().IsMatch(player));

    // Custom fields refuse names with "$", and special fields refuse names without it. A value
    // that is already there stays, so $geo remains "DE" and level 5, while clan is new and is
    // taken.
    player.customFields.Put("$geo", 1);
    player.specialFields.Put("$geo", "AT");
    player.specialFields.Put("geo", 1);
    player.customFields.PutValues({{"level", 9}, {"clan", 7}});
    EXPECT_TRUE(Read(R"({"$geo":"DE", "geo":null, "level":5, "clan":7})").Check(player));
}

TEST_F(FiltersTest, TellWhatAnotherPlayerWouldGet)
{
    UseSegments(R"({"l":[{"id":"near","f":{"$geo":"DE"}}]})");
    player.specialFeatureFields.boughtOffers = std::make_shared<const Ids>(Ids{"gems"});
    Filters filters = Read(R"({"$segment":"near"})");
    EXPECT_TRUE(filters.Check(player));

    // The copy can be changed without touching the player. Its segments are worked out again from
    // the new country, so "near" no longer applies, and the bought offers are not carried over.
    CheckContext traveller = player.Clone();
    traveller.OverrideSpecialField("$geo", "US");
    EXPECT_FALSE(filters.Check(traveller));
    EXPECT_FALSE(Read(R"({"$offerskeys":"gems"})").Check(traveller));
    EXPECT_EQ(traveller.GetSpecialField<String>("$geo"), "US");
    // Another type and a missing field both give an empty result.
    EXPECT_FALSE(traveller.GetSpecialField<int64_t>("$geo"));
    EXPECT_FALSE(traveller.GetSpecialField<String>("$uid"));
}

TEST_F(FiltersTest, TakeTheFieldsOfOlderGames)
{
    ConfigFilters older;
    older.Put("level", 3);
    // The first value for a name is kept, so level remains 3.
    older.Put("level", 4);
    older.Put("$geo", "US");
    // Replaces the custom fields altogether, which is why name is null afterwards. The "$geo" from
    // the older filters doesn't reach the special field, which still says "DE".
    player.customFields = older.ToCustomFields();
    EXPECT_TRUE(Read(R"({"level":3, "$geo":"DE", "name":null})").Check(player));
}
