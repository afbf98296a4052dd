/*
 * Plays the game with settings that are wrong or unusual and checks that it neither stops nor
 * leaves its normal state. SpoilScope changes as many values of a scope as the checks on settings
 * accept, and Put lays the result over the asset that the game will load. This must happen before
 * StartGame, so the fixtures do it in their constructors. The sweep runs each kind of slip with a
 * new and an advanced player offline, while the odd settings are played against the online
 * services.
 */
#include "ExpectError.h"
#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "features/calendar/GameCalendarManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "server/settings/SettingsCheck.h"
#include "server/settings/SettingsScopes.h"
#include "start/OnlineGameTest.h"
#include "start/PlayUntilAttack.h"
#include "start/RestOnBoard.h"
#include "ui/windows/WindowId.h"

#include <set>

using namespace Game;

namespace {

// One way to spoil settings. The kind of a value is told by the first character of its JSON text:
// a list begins with [, a number with a digit or a minus.
struct Slip {
    const char* name;
    std::string_view beginnings; // values that begin with one of these characters are changed
    const char* value;
    int32_t depth;                       // how many outer lists are left as they are
    std::vector<const char*> complaints; // errors that the game may log
};
const Slip slips[] = {
    {"NoEntries", "[", "[]", 0, {"and goes without", "Can't find config for city", "Can't find location"}},
    {"EmptyLists", "[", "[]", 1, {"No cell is free", "Can't find cell dto", "Can't find config for city"}},
    {"Zeros", "-0123456789", "0", 0, {"can't find star reward"}},
    {"Largest", "-0123456789", "2147483647", 0, {"No cell is free"}}};

// All values of a kind are wrong, but for these fields.
Json Spoil(const Json& settings, Slip slip, const std::set<std::string>& spared)
{
    // With depth 1, [[1],[2]] becomes [[],[]], because the outer list is passed first. With depth
    // 0 it becomes [] at once.
    if (slip.depth == 0 && slip.beginnings.find(settings.Text()[0]) != slip.beginnings.npos)
        return Json::Parse(slip.value);
    if (settings.Text()[0] == '[') {
        // The slip is a copy, so the lower depth holds only inside this list and not for its
        // neighbours. It stops at zero, where every further list is replaced.
        slip.depth = std::max(slip.depth - 1, 0);
        auto entries = settings.As<List<Json>>();
        for (Json& entry : entries)
            entry = Spoil(entry, slip, spared);
        return Json::Of(entries);
    }
    if (settings.Text()[0] != '{')
        return settings;
    auto fields = settings.As<Map<String, Json>>();
    for (auto& [name, value] : fields) {
        // A spared field keeps its whole content, and the name counts at every level, wherever it
        // occurs in the scope.
        if (!spared.contains(name))
            value = Spoil(value, slip, spared);
    }
    return Json::Of(fields);
}

// Reads and checks the text as settings. A text that can't be read gives the path of the error in
// the same way as a failed check, so the caller can spare a field in both cases.
std::optional<std::string> FindFaultIn(const std::string& text, const RecordType& type)
try {
    SharedRecord settings(type);
    ReadJson(text, settings.Get(), {ValueKind::Record, &type});
    LeaveOutDrafts(settings);
    return FindFault(settings);
} catch (const JsonError& error) {
    return error.Path();
}

// As wrong as the game still takes it.
std::string SpoilScope(const SettingsScope& scope, const Slip& slip)
{
    auto original = Json::Parse(Assets::Load<TextAsset>(fmt::format("JSON/{}", scope.LocalName))->text);
    std::set<std::string> spared;
    // Begins with everything spoiled and spares one more field name after each fault, always
    // starting from the original. Each round adds a new name or returns, so the loop ends.
    while (true) {
        std::string text(Spoil(original, slip, spared).Text());
        auto fault = FindFaultIn(text, *scope.Type);
        if (!fault)
            return text;
        // Takes the last field without its index: a fault at Cells[2].Reward[0] spares Reward. A
        // path without a dot is used from its beginning, since npos + 1 is 0.
        std::string field = fault->substr(fault->rfind('.') + 1);
        // The field was spared already and the fault is still there, so sparing can't help and the
        // scope stays unspoiled.
        if (!spared.insert(field.substr(0, field.find('['))).second)
            return std::string(original.Text());
    }
}

void Put(const std::string& name, const std::string& text)
{
    // The text is captured by value, as the asset may be loaded long after the caller's string is
    // gone.
    Assets::Add(name, [text] { return std::make_unique<TextAsset>(text); });
}

// The parameters are an index into slips and whether the player is advanced. The original has to
// be loaded before Put replaces it under the same name, which the order of the calls ensures.
struct SettingsSweepTest : GameTest, testing::WithParamInterface<std::tuple<int, bool>> {
    SettingsSweepTest()
    {
        auto [slip, isAdvanced] = GetParam();
        for (const SettingsGroup& group : SettingsGroups()) {
            for (const SettingsScope& scope : group.Scopes) {
                if (scope.Source != SettingsSource::Online)
                    Put(fmt::format("JSON/{}", scope.LocalName), SpoilScope(scope, slips[slip]));
            }
        }
        if (!isAdvanced)
            return;
        // Saved states of a player far into the game, with a chest, a booster and a card pack, so
        // that the spoiled settings of these features are used too.
        Put("game/player-state", R"({"City":26})");
        Put("game/dices-state", R"({"Amount":900,"Multiplier":1})");
        Put("game/inventory-state", R"({"Items":[{"$type":"MoneyItemDto","Amount":90000000},
            {"$type":"ChestItemDto","Template":{"ChestKey":"gold"}},
            {"$type":"BoosterItemDto","Template":{"BoosterKey":"double_money"}},
            {"$type":"CardPackItemDto","Template":{"PackRootKey":"season_rare"}}]})");
    }
};

// Sensible ones that few designers think of.
struct OddSettings {
    OddSettings()
    {
        constexpr const char* edits[][3] = {{"ExperienceScope", R"("Points": 3,)", R"("Points": 0,)"},
            {"ProfileCommonSegmentScope", R"(["day_1", "day_2",)", R"(["day_2", "day_1", "day_2",)"},
            {"CityCommonSegmentScope", R"(["start", "first", "small", "medium", "large"])", R"(["start"])"},
            {"EngineCellScope", R"("BankHeist")", R"("None")"}}; // all dark cells are for attacks
        for (auto [scope, sought, replacement] : edits) {
            std::string path = fmt::format("JSON/{}", scope);
            Put(path, Base::Replace(Assets::Load<TextAsset>(path)->text, sought, replacement));
        }
    }
};

// The settings come first, because the services read them when they are made.
struct OddSettingsTest : OddSettings, OnlineGameTest {};

// Gives each run a name such as ZerosAdvanced. The names have to be unique and free of punctuation
// for the test framework.
std::string DescribeRun(const testing::TestParamInfo<SettingsSweepTest::ParamType>& run)
{
    auto [slip, isAdvanced] = run.param;
    return fmt::format("{}{}", slips[slip].name, isAdvanced ? "Advanced" : "New");
}

}

TEST_P(SettingsSweepTest, WhatIsTakenCanBePlayed)
{
    for (const char* complaint : slips[std::get<0>(GetParam())].complaints)
        ExpectError(complaint);
    StartGame();
    ASSERT_TRUE(hurried.Until([] { return bool(FindAnywhere<EngineStartBehaviour>()); }, 60));
    // The condition can't come true, so this only lets time pass after the board has appeared.
    hurried.Until([] { return false; }, 5);
    RestOnBoard(hurried);
    for (const char* button : {"TASKS", "ALBUM", "BUILD", "ROLL", "ROLL", "ROLL", "ROLL", "ROLL", "ROLL"}) {
        player.Press(button); // if it is there
        hurried.Steps(10);
        RestOnBoard(hurried);
        Get<GameMultiplierManager>().TryToIncreaseMultiplier();
    }
    // ROLL is pressed six times, but a press may find no button, so three throws are enough.
    EXPECT_GE(Get<GamePlayManager>().GetState()->ThrowsCount, 3);
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::OfflineGame);
}

// Four slips with two players each make eight runs, and a new entry in slips is included by
// itself.
INSTANTIATE_TEST_SUITE_P(Settings, SettingsSweepTest,
    testing::Combine(testing::Range(0, int(std::size(slips))), testing::Bool()), &DescribeRun);

// The game and the services read the same edited settings. If they judged them differently, the
// game wouldn't still be in the lobby after the answers have come.
TEST_F(OddSettingsTest, TheServicesPlayByThemLikeTheGame)
{
    ExpectError("Can't find config for city 2");
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    EXPECT_EQ(Get<PlayerExperienceManager>().GetState()->Items.Count(), 1);
    EXPECT_FALSE(Get<GameCalendarManager>().TryCompleteDaily().empty());
    PlayUntilAttack(runtime);
    Press("aims");
    player.Steps(100);
    player.Tap({300, 300});
    Press("COLLECT");

    Give(MoneyItem(), 1'000'000);
    auto& city = Get<GameCityManager>();
    for (int32_t round = 0; round < 2; ++round) {
        for (const CityItemInfo& item : city.GetCityItemsInfoList()) {
            // Upgrades the item until it is refused, so the body has nothing to do.
            while (city.TryUpgradeCityItem(item.Key)) {
            }
        }
        EXPECT_TRUE(city.CompleteCity());
    }
    player.Steps(300); // the answers come
    // Both completions succeed, yet the city stays at 1, because city 2 has no configuration, as
    // the error expected above says.
    EXPECT_EQ(Get<PlayerModel>().City(), 1);
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
}
