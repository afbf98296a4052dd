/*
 * Checks that a catalogue sent as a packed SQLite file gives the same shop as the JSON answer, and
 * when such a file is fetched, kept or replaced. The server's OffersDatabase is filled from a
 * sample or by plain SQL, Read unpacks it to a file and gives that to ReadOffersDatabase, and
 * Shelf turns one placement into text for comparison. The last test goes the whole way through
 * IapService, with a second server for the configuration.
 */
#include "sdk/shop/offers/OffersDatabase.h"

#include "base/Text.h"
#include "base/Zip.h"
#include "engine/platform/App.h"
#include "sdk/shop/ShopTest.h"
#include "sdk/shop/logics/EndlessChain.h"
#include "services/ConfigsService.h"
#include "services/OffersDatabase.h"

using namespace ZandorraSDK;
using testing::HasSubstr;

namespace {

struct OffersDatabaseTest : ShopTest {
    // Only starts the game. The shop isn't opened, so that a test may set up the configuration
    // first.
    OffersDatabaseTest() { Restart(); }

    OfferCatalogue Read(
        const OffersDatabase& database, PaymentProvider provider = PaymentProvider::GooglePlay)
    {
        // Each call writes to the same path, so a later Read replaces the file of an earlier one.
        std::string packed = database.Packed(), path = root.path + "/offers";
        Files::Write(path, *Decompress(packed));
        // The 7 is an arbitrary nonce that only has to turn up again in the catalogue.
        return ReadOffersDatabase(path, 7, provider);
    }

    // All that there is in one placement.
    static std::string Shelf(const OfferCatalogue& catalogue, const char* placement = "shop")
    {
        std::string text;
        for (const Offer& offer : catalogue.GetOffers(placement, {})) {
            text += offer.Key();
            // Names the variants that were read, so that a variant left out shows in the text even
            // if it would not have been the current one.
            for (const EntitySet& set : offer.GetEntitySets())
                text += ":" + set.suffix;
            text +=
                offer.CurrentEntitySet().productKey->key + ToJson(offer.CurrentEntitySet().entities) + " ";
        }
        return text;
    }
};

}

TEST_F(OffersDatabaseTest, HoldsTheSameAsTheAnswer)
{
    // The same sample goes both ways: directly into a catalogue, and through the database and
    // back.
    auto sample = SampleShop::ReadCatalogue();
    OfferCatalogue expected(sample), read = Read(OffersDatabase(sample));
    EXPECT_EQ(read.Count(), expected.Count());
    for (const char* placement : {"shop", "ShopBundle"})
        EXPECT_EQ(Shelf(read, placement), Shelf(expected, placement));
    auto chains = expected.GetLogics<OfferLogic<EndlessChain>>(),
         readChains = read.GetLogics<OfferLogic<EndlessChain>>();
    EXPECT_EQ(ToJson(readChains.At("endless_chain")->conditionals),
        ToJson(chains.At("endless_chain")->conditionals));
    EXPECT_EQ(readChains.At("endless_chain")->logicHash, chains.At("endless_chain")->logicHash);
    EXPECT_EQ(read.Nonce(), 7);
    // The product is known but has no key for this store, so it is listed with an empty one.
    EXPECT_EQ(Read(OffersDatabase(sample), PaymentProvider::Amazon).Products().At("bundle").key, "");
}

TEST_F(OffersDatabaseTest, KnowsForWhomAndWhereItsLogicsAre)
{
    OffersDatabase database;
    // Logics of type 9 are read as EndlessChain here; "card" with type 5 must not show up among
    // them.
    database.Run(R"(
        INSERT INTO logic(key, type) VALUES ('all', 9), ('high', 9), ('card', 5);
        INSERT INTO logic_conditionals(logic, key, filter) VALUES ('all', 'a', NULL), ('high', 'a', NULL),
            ('high', 'b', '{"level":5,"vip":true}');
        INSERT INTO logic_placements VALUES ('high', 'shop');)");
    OfferCatalogue catalogue = Read(database);
    auto keys = [&](const char* placement, const CheckContext* context) {
        std::string text;
        for (const auto& [key, logic] : catalogue.GetLogics<OfferLogic<EndlessChain>>(placement, context))
            text += key + " ";
        return text;
    };
    CheckContext newcomer, master;
    newcomer.customFields.Put("level", 5);
    master.customFields.PutValues({{"level", 5}, {"vip", true}});
    // Without a context no filter is checked, and an empty placement stands for all of them.
    EXPECT_EQ(keys("", nullptr), "all high ");
    // The first conditional of "high" has no filter, but that isn't enough: the newcomer lacks
    // "vip" for the second, so the whole logic is left out.
    EXPECT_EQ(keys("", &newcomer), "all ");
    // "all" has no row in logic_placements, so it is found only when no placement is named.
    EXPECT_EQ(keys("shop", &newcomer), "");
    EXPECT_EQ(keys("shop", &master), "high ");
}

TEST_F(OffersDatabaseTest, LeavesOutWhatIsForOtherVersionsOrMakesNoSense)
{
    OffersDatabase database;
    // DISTINCT is needed because "d" is there twice, and it must still appear on the shelf once.
    // The rows of offer_entities include an offer "lost" and a variant "x" of "b" that don't
    // exist; nothing may come of them.
    database.Run(R"(
        INSERT INTO offers(key, version_min, version_max) VALUES
            ('a', '2.6', NULL), ('b', '2.5', NULL), ('c', NULL, '2.5'), ('d', '2.5.0', '2.5.0'), ('e', '3', ''),
            ('f', '2.x', NULL), ('d', NULL, NULL);
        INSERT INTO offers(key, filters) VALUES ('g', '{');
        INSERT INTO productkeys VALUES ('dice', 1, 'dice', 4.99), ('elsewhere', 1, NULL, NULL), ('free', 8, NULL, NULL);
        INSERT INTO offers(key, product_key) VALUES ('h', 'elsewhere'), ('i', 'dice'), ('j', 'free'), ('k', '');
        INSERT INTO offer_conditionals(offer, key, product_key) VALUES ('i', 'x', 'elsewhere'), ('i', 'y', 'dice');
        INSERT INTO offer_placements SELECT DISTINCT key, 'shop' FROM offers;
        INSERT INTO offer_entities VALUES ('b', NULL, 'Dice', 1), ('b', 'x', 'Dice', 2), ('lost', NULL, 'Dice', 3),
            ('i', 'y', 'Dice', -1), ('i', 'y', 'Dice', 4294967296), ('i', 'y', 'Dice', 4294967295);)");
    // Must be set before Read, as rows for other versions are dropped while the file is read.
    App::Build().version = "2.5.0";
    // 2.5 counts as lower than 2.5.0, so it serves "b" as a minimum but shuts out "c" as a
    // maximum. "h" and the variant "x" go because their product has no key for this store, while
    // the likewise keyless "free" with flags 8 keeps "j". Of the three counts of "i:y" only
    // 4294967295, the greatest of 32 bits, is in range.
    EXPECT_EQ(Shelf(Read(database)),
        R"(b[{"id":"Dice","num":1}] dnull enull i:ydice[{"id":"Dice","num":4294967295}] jnull knull )");
    EXPECT_THAT(Logged(), HasSubstr("a row of offers is left out"));
}

TEST_F(OffersDatabaseTest, ComesWhenTheConfigurationWantsIt)
{
    ConfigsService configs;
    auto start = [&](bool isDatabase) {
        // Restart keeps the folder, so what an earlier start has downloaded is still there.
        Restart();
        Get<ZandorraSettings>().Test.Configs = configs.Url();
        configs.AnswerWith("config", "iap_params", fmt::format(R"({{"DbContainer":{}}})", isDatabase));
        Finish(Get<RemoteConfigsService>().Init());
        // The configuration has to be there before Open, since it decides in which form the shop
        // asks for its offers.
        Finish(Get<RemoteConfigsService>().FetchConfigs({}));
        return Open().IsSucceed() && Find("dice");
    };
    // Counts requests to the shop's server only; those for the configuration go to the other one.
    auto asked = [&] { return service.Server.Requests().size(); };
    EXPECT_TRUE(start(false));
    size_t before = asked();
    EXPECT_TRUE(start(true));
    EXPECT_EQ(asked() - before, 3); // the history, the address and the file
    before = asked();
    EXPECT_TRUE(start(true));
    // The history and the address are asked for again, but the file with the same nonce is already
    // on the disk.
    EXPECT_EQ(asked() - before, 2);

    // While a new one can't be had, the old one stays.
    const LocalServer::Reply address{
        200, fmt::format(R"({{"nonce":9,"url":"{}"}})", service.Server.Url("/lost"))};
    // Two ways to fail at the file itself: the server refuses it, or sends something that isn't a
    // database. The nonce 9 is new, so the file on the disk doesn't satisfy the request.
    for (const LocalServer::Reply& reply : {LocalServer::Reply{500}, {200, "no database"}}) {
        for (const LocalServer::Reply& next : {address, address, reply}) // the history has no news in it
            service.Server.Answer(next);
        EXPECT_FALSE(Finish(Get<IapService>().Fetch()).IsSucceed());
        EXPECT_TRUE(Find("dice"));
    }
    // The same server, but by name instead of by its loopback address. Such an address must not be
    // accepted, so the fetch fails.
    std::string unsafe = Replace(service.Server.Url("/offers.sqlite.gz"), "127.0.0.1", "localhost");
    for (const std::string& next : {std::string("{}"), fmt::format(R"({{"nonce":9,"url":"{}"}})", unsafe)})
        service.Server.Answer({200, next});
    EXPECT_FALSE(Finish(Get<IapService>().Fetch()).IsSucceed());
    EXPECT_THAT(analytics->Events, testing::IsEmpty()); // the configuration has switched them off
    service.Restock({.nonce = 2, .offers = catalogue.offers});
    EXPECT_TRUE(Finish(Get<IapService>().Fetch()).IsSucceed());
    // The list must match exactly: the file of nonce 2 is there and the former one has been
    // removed.
    EXPECT_THAT(Files::List(Files::PersistentPath() + "/zandorra/iap"),
        testing::ElementsAre(testing::EndsWith("/offers_db_2.sqlite")));
    // Going back to the plain answer must work even with a database left on the disk.
    EXPECT_TRUE(start(false));
}
