/*
 * Reads small JSON catalogues and checks which offers, variants, segments and products come out of
 * them, and separately which state an offer is in at a given time. Read turns the JSON into a
 * catalogue, Player makes a context with a level, and Contents flattens offers to one line of
 * text, so that a single comparison covers order, variant and entities. StateOf goes round the
 * catalogue and hands one offer, its purchase times and the clock straight to OfferState, so the
 * real time plays no part there.
 */
#include "sdk/shop/offers/OfferCatalogue.h"

#include "base/Text.h"
#include "sdk/KitTest.h"
#include "sdk/remoteconfigs/Segmentation.h"
#include "sdk/shop/offers/OfferState.h"

using namespace ZandorraSDK;
using testing::HasSubstr;

namespace {

struct OfferCatalogueTest : KitTest {
    static OfferCatalogue Read(const char* json) { return OfferCatalogue(FromJson<OfferResponseData>(json)); }

    static CheckContext Player(int32_t level)
    {
        CheckContext player;
        player.customFields.Put("level", level);
        return player;
    }

    // Gives the extended key, then count and id of what the current entity set holds, as in
    // "pro:master 3xcard 9xmoney". Without entities only the key is left, as in "pro:half".
    static std::string Contents(const Offer& offer)
    {
        std::string text(offer.ExtKey());
        for (const Entity& entity : offer.CurrentEntitySet().entities)
            text += fmt::format(" {}x{}", entity.count, entity.id);
        return text;
    }
    static std::string Contents(const std::vector<Offer>& offers)
    {
        std::vector<std::string> texts;
        for (const Offer& offer : offers)
            texts.push_back(Contents(offer));
        return Join(texts, ", ");
    }
};

// The map of packs is empty here, so the offer can have only entities of its own. Purchases and
// the clock are Unix seconds.
OfferState StateOf(const char* offer, std::vector<int64_t> purchases, int64_t now)
{
    Offer read(std::make_shared<const OfferRecord>(FromJson<OfferData>(offer), Map<String, EntityPack>()));
    return OfferState(read, purchases, DateTime::FromUnixSeconds(now));
}

}

TEST_F(OfferCatalogueTest, FindsWhatIsMeantForThePlayerInItsOrder)
{
    OfferCatalogue catalogue = Read(R"({"n":7,"off":[
        {"key":"late","pri":5,"pla":["shop"],"ent":[{"id":"dice","num":1}]},
        {"key":"pro","pri":1,"pla":["shop","popup"],"fil":{"level":{"$gte":5}},
            "pac":"bag","ent":[{"id":"dice","num":2}],"con":[
            {"suf":"master","fil":{"level":{"$gte":9}},"ent":[{"id":"card","num":3}],"pac":"bag"},
            {"suf":"half","fil":{"level":{"$gte":7}}}]},
        {"key":"gift","pri":0,"pla":["shop"],"trg":4}],
        "pac":[{"key":"bag","ent":[{"id":"money","num":9}]}]})");

    EXPECT_EQ(Contents(catalogue.GetOffers("shop", Player(1))), "late 1xdice");
    // The lower "pri" comes first, so "pro" with 1 precedes "late" with 5 although the JSON has
    // them the other way round. The pack's entities follow the offer's own.
    EXPECT_EQ(Contents(catalogue.GetOffers("shop", Player(5))), "pro 2xdice 9xmoney, late 1xdice");
    // Level 7 passes only the filter of "half". That variant names neither entities nor a pack,
    // and it takes over neither from the offer.
    EXPECT_EQ(Contents(catalogue.GetOffers("popup", Player(7))), "pro:half");
    // Level 9 passes the filters of both variants, and the one listed first is chosen.
    EXPECT_EQ(Contents(catalogue.GetOffers("popup", Player(9))), "pro:master 3xcard 9xmoney");
    // "gift" has priority 0 and no filter, yet the calls above don't return it: an offer with
    // "trg" comes only when the third argument is true, and then the others stay away.
    EXPECT_EQ(Contents(catalogue.GetOffers("shop", Player(1), true)), "gift");
    EXPECT_EQ(Contents(catalogue.GetOffers("cellar", Player(9))), "");
    EXPECT_THAT(Logged(), HasSubstr("Offers for placement: cellar has not been found!"));

    // Another variant concerns only the copy at hand.
    Offer offer = catalogue.Find("pro"), copy = offer;
    copy.SetOverrideEntitySet("master");
    // A suffix that the offer doesn't have changes nothing, so "master" remains chosen.
    copy.SetOverrideEntitySet("unknown");
    EXPECT_EQ(Contents(copy) + ", " + Contents(offer), "pro:master 3xcard 9xmoney, pro 2xdice 9xmoney");
    EXPECT_EQ(Contents(catalogue.Find("pro:master")), "pro:master 3xcard 9xmoney");
    // A key takes one suffix at most; a second one makes the offer unknown instead of being cut
    // off.
    EXPECT_FALSE(catalogue.Find("pro:master:x"));

    // The chosen variant stays until it is cleared, even if the player's segment changes.
    copy.SetEntity(Player(7));
    EXPECT_EQ(copy.CurrentEntitySet().suffix, "master");
    copy.ClearOverrideEntitySet();
    EXPECT_EQ(copy.CurrentEntitySet().suffix, "half");
}

TEST_F(OfferCatalogueTest, ListsAllThatThereIs)
{
    OfferCatalogue catalogue = Read(R"({"off":[{"key":"a","pri":2,"pla":["shop","popup"],"pac":"bag"},
        {"key":"b","pri":1,"pla":["popup"],"fil":{"level":5}}],
        "pac":[{"key":"bag","v":3}],"ent":[{"id":"Dice","tag":["rare"]},5]})");
    // No player is involved here, so "b" is listed in spite of its filter, and before "a" because
    // of its priority.
    EXPECT_EQ(Contents(catalogue.Offers()), "b, a");
    EXPECT_EQ(ToJson(catalogue.Placements()), R"(["popup","shop"])");
    // The version is that of the pack "bag", since the offer itself gives none.
    EXPECT_EQ(catalogue.Find("a").CurrentEntitySet().packVersion, 3);
    // The stray 5 in the list of entities doesn't keep "Dice" from being read.
    EXPECT_EQ(ToJson(catalogue.FindEntity("Dice")->tags), R"(["rare"])");
    EXPECT_FALSE(catalogue.FindEntity("Card"));
}

TEST_F(OfferCatalogueTest, TellsBySegmentsWhyThePlayerSeesAnOffer)
{
    OfferCatalogue catalogue = Read(R"({"off":[{"key":"a","pla":["shop"],"fil":{"$segment":"new"}},
        {"key":"b","pla":["shop"],"fil":{"$segment":"new"},"con":[{"suf":"x","fil":{"$segment":"poor"}}]}]})");
    CheckContext player;
    player.segmentation =
        std::make_shared<const Segmentation>(FromJson<SegmentData>(R"({"l":[{"id":"new"},{"id":"poor"}]})"));
    std::string segments;
    for (const Offer& offer : catalogue.GetOffers("shop", player)) {
        for (const Segment& segment : offer.Segments())
            segments += offer.ExtKey() + " " + segment.id + ", ";
    }
    // "b" needs the segment "new" and its variant "poor". Once the variant is chosen, only the
    // variant's segment is reported.
    EXPECT_EQ(segments, "a new, b:x poor, ");
    EXPECT_EQ(Finish(catalogue.Find("a").CheckAsync(player)).segment->id, "new");
    // An empty context has no segmentation, so a filter on a segment can't pass.
    EXPECT_FALSE(Finish(catalogue.Find("a").CheckAsync({})).success);
    OfferCatalogue strict = Read(R"({"off":[{"key":"a","fil":{"$segment":"new","level":5}}]})");
    // The player is in "new" but has no level. The filter fails as a whole, and then no segment is
    // reported, not even the one that matched.
    EXPECT_FALSE(Finish(strict.Find("a").CheckAsync(player)).segment);
}

TEST_F(OfferCatalogueTest, LeavesOutWhatMakesNoSense)
{
    // One fault for each entry: a key used twice, a priority that is a text, a filter with an
    // incomplete $mod, a bare number, an invalid escape in a key, and an offer whose pack and
    // schedule make no sense. None of them may cost the rest of the answer.
    OfferCatalogue catalogue = Read(R"({"off":[
        {"key":"a","pri":1,"pla":["shop"]}, {"key":"a","pri":0,"pla":["shop"],"ent":[{"id":"dice","num":1}]},
        {"key":"b","pri":"first"}, {"key":"c","fil":{"level":{"$mod":[0]}}}, 5, {"\y":5},
        {"key":"d","pri":2,"pla":["shop"],"pac":"lost","sch":"at noon"}]})");
    // Of the two offers "a" the first stays, which shows in the missing dice: the second has the
    // lower "pri" and an entity. "d" stays too, without entities, as neither its lost pack nor its
    // unreadable schedule removes it from the list.
    EXPECT_EQ(Contents(catalogue.GetOffers("shop", Player(1))), "a, d");
    EXPECT_EQ(catalogue.Count(), 2);
    for (const char* line : {"'\"b\"' of the catalogue is left out", "nobody gets the offer 'c'",
             "Entity pack with key lost", "timer string at noon"})
        EXPECT_THAT(Logged(), HasSubstr(line));
}

TEST_F(OfferCatalogueTest, AVariantAddsToTheOffer)
{
    OfferCatalogue catalogue = Read(R"({"off":[{"key":"a","pk":{"key":"dice_1","id":"p1","$":0.99,"flg":1},
        "dis":{"key":"dice_2","id":"p2","$":1.99},"dtxt":"-50%",
        "add":{"Title":"DICE","Colour":{"text":"red","edge":"blue"},"Tags":[1]},"con":[
        {"suf":"v","add":{"Title":null,"Colour":{"edge":"white"},"Tags":[2],"New":true},
            "pk":{"key":"dice_3","id":"p1","flg":17}}]}]})");
    Offer offer = catalogue.Find("a");
    EXPECT_FALSE(offer.IsFree());
    offer.SetOverrideEntitySet("v");
    const EntitySet& set = offer.CurrentEntitySet();
    // The variant's data is merged into the offer's: null keeps the old value, objects are merged
    // key by key, arrays are joined, and new keys go to the end.
    EXPECT_EQ(set.additional.Text(),
        R"({"Title":"DICE","Colour":{"text":"red","edge":"white"},"Tags":[1,2],"New":true})");
    // The variant brings a product key of its own, and with it the flags 17 in place of the
    // offer's 1.
    EXPECT_TRUE(offer.IsFree() && offer.IsAd());
    // The variant names no discount, so product and text of the discount are still those of the
    // offer.
    EXPECT_EQ(set.discountProductKey->key + set.discountText, "dice_2-50%");
    // Both product keys have the id "p1". The offer's own is kept, not the variant's "dice_3".
    EXPECT_EQ(catalogue.Products().At("p1").key, "dice_1");
    // The data is an object and can't be read as a number, which gives an empty result.
    EXPECT_FALSE(set.TryParseAdditionalData<int32_t>());
}

TEST(OfferStateTest, TellsWhenAnOfferCanBeHad)
{
    // Cuts the time down to midnight UTC and adds twelve hours: 1715000400 is 13:00 of 6.5.2024,
    // so noon is 1714996800. Cron times such as "0 13 * * *" then lie at a known distance.
    constexpr int64_t noon = 1'715'000'400 - 1'715'000'400 % 86400 + 43200, hour = 3600;
    // With "thr" 3600 a purchase counts for an hour and no longer at exactly 3600 seconds.
    // Purchases 10, 20 and 30 minutes ago with two allowed leave 0, not -1, and the next turn
    // comes when the second newest runs out, 60 - 20 = 40 minutes from now. "thr" without "thrn"
    // allows one. "thrn" alone counts purchases of any age, so there is no later turn. With a
    // schedule, only purchases since the window opened count: 11:00 today does, noon yesterday
    // doesn't.
    const struct {
        const char* offer;
        std::vector<int64_t> purchases;
        int64_t now;
        const char* state;
    } cases[] = {
        {"{}", {noon}, noon, "Available, timeless, countless, 0 of 0, until -1, again -1"},
        {R"({"thr":3600})", {noon - 600}, noon, "Cooldown, 0 of 1, until -1, again 50"},
        {R"({"thr":3600})", {noon - hour}, noon, "Available, 1 of 1, until -1, again -1"},
        {R"({"thr":3600,"thrn":2})", {noon - 600, noon - 1200, noon - 1800}, noon,
            "Cooldown, 0 of 2, until -1, again 40"},
        {R"({"thrn":2})", {noon - 99 * hour}, noon, "Available, timeless, 1 of 2, until -1, again -1"},
        {R"({"thrn":2})", {noon, 1}, noon, "NotAvaialble, timeless, 0 of 2, until -1, again -1"},
        // Once a day, each day anew.
        {R"({"thrn":1,"sch":"0 0 * * *"})", {noon - hour}, noon, "Cooldown, 0 of 1, until -1, again 720"},
        {R"({"thrn":1,"sch":"0 0 * * *"})", {noon - 24 * hour}, noon,
            "Available, 1 of 1, until -1, again 720"},
        {R"({"sch":"0 13 * * *","dur":600})", {}, noon, "Cooldown, countless, 0 of 0, until 70, again 60"},
        {R"({"sch":"1.1.2024","dur":600})", {}, noon, "Expired, countless"},
        {R"({"sch":"1.1.2024","dur":2147483647,"thr":2147483647})", {}, noon, "Available, 1 of 1"},
        {R"({"sch":"at noon"})", {}, noon, "NotAvaialble, countless"},
    };
    for (const auto& [offer, purchases, now, expected] : cases) {
        OfferState state = StateOf(offer, purchases, now);
        // Minutes from noon, or -1 for no time: a window from 13:00 to 13:10 reads "until 70,
        // again 60".
        auto minutes = [&](std::optional<int64_t> time) { return time ? (*time - noon) / 60 : -1; };
        std::string text = fmt::format("{}{}{}, {} of {}, until {}, again {}", NameOf(state.status),
            state.isTimeless ? ", timeless" : "", state.isCountless ? ", countless" : "", state.countLeft,
            state.countMax, minutes(state.endTime), minutes(state.startTime));
        // Only the beginning is compared, so a case may leave out what doesn't matter to it.
        EXPECT_THAT(text, testing::StartsWith(expected)) << offer;
    }
}
