/*
 * Runs the loading of game settings against a small imitation of the services, which knows a hash
 * and a content for each scope. A test changes these, starts the game anew on the same folder,
 * fetches, and then looks at the settings and at the requests that were sent. What one start has
 * cached decides what the next one asks for, so the order of starts matters. Further tests choose
 * the player's segment from fetched settings, and check directly which settings are refused and
 * which unfinished entries are dropped before that check.
 */
#include "base/Find.h"
#include "engine/assets/Assets.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/Files.h"
#include "sdk/start/KitExtension.h"
#include "server/IPlayerFilters.h"
#include "server/ServerTest.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "server/settings/SettingsCheck.h"

using namespace Game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using testing::SizeIs;

namespace {

// A member without braces, to be pasted into a segment's JSON. The tests below use 36 keys for a
// board that can be played and 35 for one that can't.
std::string CellKeys(size_t cells)
{
    return fmt::format(R"("BoardCellKeys":{})", ToJson(List<String>::OfSize(cells, "start")));
}

struct Switches : Manager, IFeatures {
    bool IsFeatureAvailableRemote(FeatureType feature) const override { return feature != off; }

    // The one feature that is switched off; all others count as available.
    FeatureType off = FeatureType::None;
};

struct Filters : Manager, IPlayerFilters {
    void ResetDefaultCheckContext() override {}
    bool CheckFilters(const Json& filters) override { return filters.Text() == passing; }

    // Compared with the JSON text of a segment's filters. The tests write filters as plain
    // numbers, so "3" lets the segment with "Filters":3 pass.
    std::string passing;
};

// Services with settings, whose hashes are numbers.
struct SettingsTest : ServerTest {
    SettingsTest()
    {
        for (const SettingsGroup& group : SettingsGroups()) {
            // All scopes begin with hash 1, like the summary, so a test marks a change by raising
            // a number.
            for (const SettingsScope& scope : group.Scopes)
                hashes[std::string(scope.Name)] = 1;
        }
        contents["tarvo.profile.chests"] = R"({"Items":[{"Key":"gold"}]})";
        answer = [this](const WebQuery& query) { return Answer(query.url); };
    }

    // Plays all the services at once. A request whose hash is up to date gets a 304 without a
    // body; anything else gets the full content together with the current hash.
    WebAnswer Answer(const std::string& url)
    {
        size_t start = url.find("/Settings/") + 10;
        // Without a question mark, find gives npos and the size is taken instead. The name then
        // runs to the end and the query is empty, which matches no hash and so brings the full
        // content.
        size_t end = std::min(url.find('?'), url.size());
        std::string name = url.substr(start, end - start);
        std::string query = url.substr(end);
        if (name == "summary/data" || name == "summary/info") {
            std::string service = url.substr(8, url.find('.') - 8); // "board" from "https://board.invalid"
            // The "&" ends the number, so that a hash of 1 isn't taken for the beginning of 12.
            if (query.starts_with(fmt::format("?hash={}&", summaryHash)))
                return {.result = WebResult::Success, .status = 304};
            return WebAnswer::Of(200, Summary(service, name.ends_with("data")));
        }
        if (query == fmt::format("?hash={}", hashes[name]))
            return {.result = WebResult::Success, .status = 304};
        return WebAnswer::Of(
            200, fmt::format(R"({{"settings":{},"hash":"{}"}})", Content(name), hashes[name]));
    }

    // Lists the scopes of one service with their hashes. Contents come along for "summary/data";
    // for "summary/info" they are null, and the game has to ask for what it lacks.
    std::string Summary(const std::string& service, bool hasData)
    {
        std::string scopes;
        for (const auto& [name, hash] : hashes) {
            // A scope belongs to the service named between two dots, as "tarvo.board.engine.cells"
            // does to "board". The shared incomes name no service and come with the city.
            bool isOwn = name.find("." + service + ".") != name.npos ||
                         (service == "city" && name == "tarvo.shared.incomes");
            if (isOwn)
                scopes += fmt::format(R"({}{{"Scope":"{}","Hash":"{}","Data":{}}})",
                    scopes.empty() ? "" : ",", name, hash, hasData ? Content(name) : "null");
        }
        // One hash serves the summaries of all services, so raising it makes each of them
        // outdated, even where no scope has changed.
        return fmt::format(R"({{"Scopes":[{}],"Hash":"{}"}})", scopes, summaryHash);
    }

    // Those that come with the game, where the test doesn't say anything else.
    std::string Content(const std::string& name)
    {
        if (contents.contains(name))
            return contents[name];
        for (const SettingsGroup& group : SettingsGroups()) {
            const SettingsScope* scope = FindBy(group.Scopes, &SettingsScope::Name, name);
            if (auto own =
                    scope ? Assets::Load<TextAsset>(fmt::format("JSON/{}", scope->LocalName)) : nullptr)
                return own->text;
        }
        // For scopes that have no file with the game.
        return R"({"Items":[]})";
    }

    // A new start of the game, which keeps its folder.
    GameSettingsManager& Start(bool isCaching = true)
    {
        // The old game has to end before a new one uses the same folder.
        game.reset();
        game = std::make_unique<Context>();
        game->Install<KitExtension>();
        game->Install<RpcManager>();
        game->Install<Switches>();
        // Makes the same object known under its interface as well, so that a test can reach the
        // switch through Switches while the game asks IFeatures.
        game->Install<IFeatures, Switches>();
        game->Install<Filters>();
        game->Install<IPlayerFilters, Filters>();
        game->Install<GameSettingsManager>();
        game->Install<GameSegmentsManager>();
        game->Initialize();
        // This is the new game's own connection, not the rpc of ServerTest. Its requests are
        // recorded all the same, as the faked network serves both. Without caching, scopes are
        // fetched one by one instead of through summaries.
        game->Get<RpcManager>()->Connect({.UseGameSettingsCaching = isCaching}, "token");
        return *game->Get<GameSettingsManager>();
    }

    std::string folder = Files::PersistentPath() + "/game_settings_cache/";
    // References from Start or Get point into it and end with the next Start.
    std::unique_ptr<Context> game;
    std::map<std::string, int32_t> hashes;
    std::map<std::string, std::string> contents;
    int32_t summaryHash = 1;
};

}

TEST_F(SettingsTest, ANewStartAsksOnlyForWhatHasChanged)
{
    EXPECT_TRUE(Finish(Start().Fetch()));
    EXPECT_EQ(game->Get<GameSettingsManager>()->Get<Profile::ChestScopeDto>().Items[0].Key, "gold");
    // Nothing is cached yet, so the three summaries are asked for with an empty hash. The three
    // scopes after them are asked for singly although the summaries list them; their hash of 1 can
    // only come from there.
    EXPECT_THAT(Sent(),
        ElementsAre("Settings/summary/data?hash=&customRedirect=true",
            "Settings/summary/data?hash=&customRedirect=true",
            "Settings/summary/data?hash=&customRedirect=true",
            "Settings/tarvo.profile.thimbles.events?hash=1", "Settings/tarvo.profile.event.containers?hash=1",
            "Settings/tarvo.profile.event.resources?hash=1"));

    auto& unchanged = Start();
    EXPECT_TRUE(Finish(unchanged.Fetch()));
    EXPECT_EQ(unchanged.Get<Profile::ChestScopeDto>().Items[0].Key, "gold");
    auto sent = Sent();
    // Three summaries and three single scopes again, but now the game knows the hash and asks for
    // the summary without contents.
    EXPECT_THAT(sent, SizeIs(6));
    EXPECT_EQ(sent[0], "Settings/summary/info?hash=1&customRedirect=true");

    // Both have to change: with the old summary hash the service would answer 304, and the game
    // would never learn of the new chests.
    summaryHash = hashes["tarvo.profile.chests"] = 2;
    contents["tarvo.profile.chests"] = R"({"Items":[{"Key":"iron"}]})";
    auto& changed = Start();
    EXPECT_TRUE(Finish(changed.Fetch()));
    EXPECT_EQ(changed.Get<Profile::ChestScopeDto>().Items[0].Key, "iron");
    sent = Sent();
    // One more than before: the chests, asked for with their old hash of 1, which no longer
    // matches and so brings the new content.
    EXPECT_THAT(sent, SizeIs(7));
    EXPECT_THAT(sent, IsSupersetOf({"Settings/tarvo.profile.chests?hash=1"}));
}

TEST_F(SettingsTest, AfterADisagreementAllAreFetchedAnew)
{
    contents["tarvo.profile.chests"] = R"({"Items":[]})"; // a service's fault, under the right hash
    EXPECT_TRUE(Finish(Start().Fetch()));
    contents["tarvo.profile.chests"] = R"({"Items":[{"Key":"gold"}]})";
    // The hash is still 1, so the service says that nothing has changed and the empty chests stay.
    EXPECT_TRUE(Finish(Start().Fetch()));
    EXPECT_TRUE(game->Get<GameSettingsManager>()->Get<Profile::ChestScopeDto>().Items.empty());

    // Makes the next start fetch everything again, whatever the hashes say. It has to come before
    // Start, which ends this game.
    game->Get<RpcManager>()->ShowError(RpcNetworkState::SyncError);
    EXPECT_TRUE(Finish(Start().Fetch()));
    EXPECT_EQ(game->Get<GameSettingsManager>()->Get<Profile::ChestScopeDto>().Items.Count(), 1);
}

TEST_F(SettingsTest, WhatCantBeReadIsAskedForByItself)
{
    hashes["tarvo.profile.gifts"] = 0;
    for (const char* unreadable : {R"({"Items":5})", "null"}) {
        contents["tarvo.profile.gifts"] = unreadable;
        EXPECT_TRUE(Finish(Start().Fetch()));
        // Asked for without a hash, as there is nothing readable that a 304 could confirm.
        EXPECT_THAT(Sent(), IsSupersetOf({"Settings/tarvo.profile.gifts"}));
        EXPECT_FALSE(game->Get<GameSettingsManager>()->Get<Profile::GiftScopeDto>().Items.empty())
            << "those that come with the game hold";
    }

    // From here on the service sends the gifts that come with the game, so the chests below are
    // the one thing damaged.
    contents.erase("tarvo.profile.gifts");
    EXPECT_TRUE(Finish(Start().Fetch()));
    game.reset();
    Files::Write(folder + "ChestScope.settings", "damaged");
    // Forgets the requests so far, so that the count below is about the last start.
    Sent();
    EXPECT_TRUE(Finish(Start().Fetch()));
    auto sent = Sent();
    // Six as in an unchanged start, and the damaged chests on top, without a hash.
    EXPECT_THAT(sent, SizeIs(7));
    EXPECT_THAT(sent, IsSupersetOf({"Settings/tarvo.profile.chests"}));
}

TEST_F(SettingsTest, TheGameReadsWhatAToolHasWritten)
{
    auto& settings = Start();
    std::string content = ContentFolder();
    // After Start, which still needs the real content, and only until the written file has been
    // read. If it stayed, later tests would look for their content in a folder that is gone.
    SetContentFolder(root.path);
    GameSettingsManager::Write(Profile::ChestScopeDto{.Items = {{.Key = "steel"}}});
    settings.ReadLocal();
    SetContentFolder(content);
    EXPECT_EQ(settings.Get<Profile::ChestScopeDto>().Items[0].Key, "steel");
}

TEST_F(SettingsTest, AScopeWithoutAContentIsEmpty)
{
    auto& settings = Start(false);
    answer = [](const WebQuery&) { return WebAnswer::Of(200, R"({"hash":"9"})"); };
    EXPECT_TRUE(Finish(settings.Fetch()));
    EXPECT_TRUE(settings.Get<Profile::ChestScopeDto>().Items.empty());
    // Another hash than before, so this answer counts as new, too.
    answer = [](const WebQuery&) { return WebAnswer::Of(200, R"({"settings":null,"hash":"10"})"); };
    EXPECT_TRUE(Finish(settings.Fetch()));
    EXPECT_TRUE(settings.Get<Profile::ChestScopeDto>().Items.empty());
}

TEST_F(SettingsTest, AFullDiskDoesntKeepTheGameFromStarting)
{
    // A file where the cache folder belongs: no settings can be stored, as on a full disk.
    Files::Write(Files::PersistentPath() + "/game_settings_cache", "in the way");
    auto& settings = Start();
    EXPECT_TRUE(Finish(settings.Fetch()));
    EXPECT_EQ(settings.Get<Profile::ChestScopeDto>().Items[0].Key, "gold");
    Sent();
    EXPECT_TRUE(Finish(Start().Fetch()));
    // Nothing was kept, so the second start asks for everything with an empty hash, like a first
    // one.
    EXPECT_EQ(Sent()[0], "Settings/summary/data?hash=&customRedirect=true");
}

TEST_F(SettingsTest, FetchesGroupByGroupAsFarAsTheirFeaturesAreOn)
{
    auto& settings = Start(false);
    // Set after the start and before the fetch, so the switch has to be read while fetching.
    game->Get<Switches>()->off = FeatureType::Calendar;
    EXPECT_TRUE(Finish(settings.Fetch()));
    EXPECT_THAT(Sent(), SizeIs(44));
    EXPECT_TRUE(Finish(settings.Fetch())); // all answers say that nothing has changed
    EXPECT_EQ(settings.Get<Profile::ChestScopeDto>().Items[0].Key, "gold");

    Sent();
    answer = [](const WebQuery& query) {
        bool isCells = query.url.find("engine.cells") != query.url.npos;
        return isCells ? WebAnswer::Of(500) : WebAnswer::Of(200, R"({"settings":{},"hash":"3"})");
    };
    EXPECT_FALSE(Finish(settings.Fetch()));
    // Far fewer than the 44 above: once a scope has failed, the groups after it aren't asked for
    // any more.
    EXPECT_THAT(Sent(), SizeIs(9));
}

TEST_F(SettingsTest, ThePlayersSegmentIsTheTestedTheMatchingOrTheDefaultOne)
{
    contents["tarvo.city.common"] = R"({"DefaultSegmentKey":"b"})";
    contents["tarvo.profile.common.segments"] = R"({"Items":[]})";
    contents["tarvo.city.common.segments"] =
        R"({"Items":[{"Key":"a","Filters":1},{"Key":"b","Filters":2},{"Key":"c","Filters":3}]})";
    EXPECT_TRUE(Finish(Start().Fetch()));
    auto& segments = *game->Get<GameSegmentsManager>();
    // InitSegments makes the choice, so the filter and the tested key have to be set before it.
    auto city = [&](std::string passing, String tested = {}) {
        game->Get<Filters>()->passing = passing;
        segments.SetAbData({.CitySegmentKey = tested});
        segments.InitSegments();
        return segments.GetCitySegment()->Key;
    };
    // No filter is "0", so the default segment is taken, although its own filter doesn't pass
    // either.
    EXPECT_EQ(city("0"), "b");
    EXPECT_EQ(city("3"), "c");
    EXPECT_EQ(city("0"), "c"); // keeps the last one that matched
    // The tested segment wins over "c", whose filter passes.
    EXPECT_EQ(city("3", "a"), "a");
    segments.SetAbData({.CitySegmentKey = "b"}); // while the player plays
    // New test data waits for the next InitSegments, so the segment doesn't change in the middle
    // of a game.
    EXPECT_EQ(segments.GetCitySegment()->Key, "a");
    // A key that no segment has is passed over, and the matching one is taken.
    EXPECT_EQ(city("3", "unknown"), "c");
    EXPECT_EQ(segments.GetProfileSegment(), nullptr);
}

TEST_F(SettingsTest, WhatCantBePlayedIsRefusedAndOlderSettingsHold)
{
    constexpr const char* cells = "tarvo.board.engine.cells";
    auto countCells = [&] {
        EXPECT_TRUE(Finish(Start().Fetch()));
        return game->Get<GameSettingsManager>()->Get<Board::EngineCellScopeDto>().Items.Count();
    };
    // The only cell is a law cell without laws, so nothing is left to play and the game's own
    // cells stay.
    contents[cells] = R"({"Items":[{"$type":"LawCellDto","Key":"law","Laws":[]}]})";
    EXPECT_GT(countCells(), 1) << "those that come with the game";

    contents[cells] = R"({"Items":[{"$type":"StartCellDto","Key":"start"}]})";
    // The hashes are still 1, yet the new content arrives. So the refused content wasn't kept
    // under its hash, or a 304 would have hidden the mended one.
    EXPECT_EQ(countCells(), 1);
    contents[cells] = R"({"Items":[]})";
    // Without new hashes the service would answer 304, and the empty list would never be put to
    // the test.
    summaryHash = hashes[cells] = 2;
    // 0 would mean that the empty list was taken, and more than 1 that the game had gone back to
    // its own cells.
    EXPECT_EQ(countCells(), 1) << "the last ones that could be played";
}

TEST_F(SettingsTest, TheFieldIsNamedThatCantBePlayed)
{
    // Gives the path of the first field that can't be played, or nullopt if there is none. Fields
    // that the text leaves out keep the defaults of their type.
    auto findFault = [](const RecordType& type, const std::string& text) {
        SharedRecord settings(type);
        ReadJson(text, settings.Get(), {ValueKind::Record, &type});
        return FindFault(settings);
    };
    for (const SettingsGroup& group : SettingsGroups()) {
        for (const SettingsScope& scope : group.Scopes) {
            // Scopes from elsewhere than the services alone have to pass as they come with the
            // game, or there would be nothing to fall back on.
            if (scope.Source != SettingsSource::Online)
                EXPECT_EQ(findFault(*scope.Type, Content(std::string(scope.Name))), std::nullopt)
                    << scope.Name;
        }
    }

    // Sums and totals are checked as well as single values: probabilities of 2147483647 and 1 add
    // up to more than an int32_t holds. A heist that needs 3 of a kind can't be won with 2 of
    // each. One that needs 7 can take 6 of "a", 6 of "b" and one more, which is 13. A fault
    // between entries is named by their list, such as two sets with the same key, and entries of a
    // map by position, so the rewards under "a" are SetRewards[0].
    struct {
        const RecordType& type;
        std::string settings;
        const char* fault;
    } cases[] = {
        {recordType<Board::CommonScopeDto>, R"({"Cubes":{"Values":[[1,2],[]]}})", "Cubes"},
        {recordType<Board::CommonSegmentScopeDto>,
            R"({"Items":[{"Dices":{"Multipliers":[{"Multiplier":0}]},)" + CellKeys(36) + "}]}",
            "Items[0].Dices.Multipliers[0].Multiplier"},
        {recordType<Board::CommonSegmentScopeDto>,
            R"({"Items":[{"Dices":{"Limit":50,"Multipliers":[{"Multiplier":51}]},)" + CellKeys(36) + "}]}",
            "Items[0].Dices.Multipliers"},
        {recordType<Board::CommonSegmentScopeDto>, R"({"Items":[{)" + CellKeys(35) + "}]}",
            "Items[0].BoardCellKeys"},
        {recordType<Shared::SharedIncomeScopeDto>,
            R"({"Items":[{"FactorA":2147483647,"FactorB":1,"FactorC":10,"FactorD":1}]})", "Items[0].FactorA"},
        {recordType<Shared::SharedIncomeScopeDto>,
            R"({"Items":[{"OverrideItems":[{"IndexFrom":2,"IndexTo":9,"CustomFactor":-1}]}]})",
            "Items[0].FactorA"},
        {recordType<Board::EngineCellScopeDto>,
            R"({"Items":[{"$type":"LawCellDto","Laws":[{"Probability":2147483647},{"Probability":1}]}]})",
            "Items[0].Laws"},
        {recordType<Board::EngineCellScopeDto>,
            R"({"Items":[{"$type":"DarkScamCellDto",
                "BankHeist":{"CollectCount":3,"Items":[{"Key":"a","ItemsCount":2},{"Key":"b","ItemsCount":2}]}}]})",
            "Items[0].BankHeist"},
        {recordType<Board::EngineCellScopeDto>,
            R"({"Items":[{"$type":"DarkScamCellDto",
                "BankHeist":{"CollectCount":7,"Items":[{"Key":"a","ItemsCount":9},{"Key":"b","ItemsCount":9}]}}]})",
            "Items[0].BankHeist"}, // the player may need 13 bags, but there are only 12
        {recordType<Board::EngineCellScopeDto>,
            R"({"Items":[{"$type":"DarkScamCellDto","GamesProbability":{"ShutDown":1},
                "BankHeist":{"CollectCount":3,"Items":[{"Key":"a","ItemsCount":2}]}}]})",
            "Items[0].BankHeist"}, // a scripted throw could bring this heist
        {recordType<Board::EngineCellScopeDto>, R"({"Items":[{"$type":"PoliceCellDto","ThrowsCount":11}]})",
            "Items[0].ThrowsCount"},
        {recordType<City::CityUpgradeScopeDto>,
            R"({"Items":[{"IndexTo":1,"UpgradeItems":[{},{},{},{},{},{}]}]})", "Items[0].UpgradeItems"},
        {recordType<City::CityUpgradeScopeDto>,
            R"({"Items":[{"IndexFrom":2,"IndexTo":9,"UpgradeItems":[{}]}]})", "Items"},
        {recordType<Profile::CardSetsScopeDto>, R"({"Items":[{"Sets":[{"SetKey":"a"},{"SetKey":"a"}]}]})",
            "Items[0].Sets"},
        {recordType<Profile::CardChancesScopeDto>, R"({"Items":[{"DefaultChance":100000000}]})",
            "Items[0].Chances"},
        {recordType<Profile::BoosterDefinitionScopeDto>,
            R"({"Items":[{"$type":"CardPackBoosterDefinitionDto","Multiplier":1000000}]})",
            "Items[0].Multiplier"},
        {recordType<Profile::CardCollectionScopeDto>,
            R"({"Items":[{"Rewards":{"SetRewards":{"a":[{"Template":{"$type":"ChestItemTemplate"},"Amount":5000}]}}}]})",
            "Items[0].Rewards.SetRewards[0][0].Amount"},
    };
    for (const auto& [type, settings, fault] : cases)
        EXPECT_EQ(findFault(type, settings), fault) << settings;
}

TEST_F(SettingsTest, DraftsAreLeftOutAndTheRestIsPlayed)
{
    // What has to go is named "draft" and what has to stay "ready", so one search through the
    // written text tells both. The last case has no draft: its factor of 0.334 must not be taken
    // for a fault.
    const std::pair<const RecordType&, std::string> cases[] = {
        {recordType<Board::EngineCellScopeDto>,
            R"({"Items":[{"$type":"LawCellDto","Key":"draft"},{"$type":"CasinoCellDto","Key":"draft"},
                {"$type":"DarkScamCellDto","Key":"draft"},
                {"$type":"DarkScamCellDto","Key":"ready","GamesProbability":{"ShutDown":1}}]})"},
        {recordType<Board::CommonSegmentScopeDto>,
            R"({"Items":[{"Key":"draft",)" + CellKeys(35) + R"(},{"Key":"ready",)" + CellKeys(36) + "}]}"},
        {recordType<Board::EngineEventPointsScopeDto>,
            R"({"Items":[{"AdditionalSources":[{"SourceKey":"draft","Source":2},{"SourceKey":"ready"}]}]})"},
        {recordType<City::CityUpgradeScopeDto>,
            R"({"Items":[{"Key":"draft","UpgradeItems":[{"Key":"house"}]},
                {"Key":"ready","IndexTo":1,"UpgradeItems":[{"UpgradePriceMultipliers":[1]}]}]})"},
        {recordType<Shared::SharedIncomeScopeDto>, // a third more in each city
            R"({"Items":[{"Key":"ready","FactorA":1000,"FactorBd":0.334}]})"},
    };
    for (const auto& [type, text] : cases) {
        SharedRecord settings(type);
        const ValueType asData{ValueKind::Record, &type};
        ReadJson(text, settings.Get(), asData);
        // Has to come before the check for faults, which refuses a whole scope for one entry, such
        // as a segment with 35 cells.
        LeaveOutDrafts(settings);
        EXPECT_EQ(FindFault(settings), std::nullopt) << text;
        EXPECT_THAT(WriteJson(settings.Get(), asData, JsonLayout::Compact),
            AllOf(HasSubstr("ready"), Not(HasSubstr("draft"))));
    }
}
