/*
 * Plays and inspects the game with nothing but its built-in settings, with no service to ask. The
 * fixture reads the local settings into GameSettingsManager, from which the segments and rules are
 * then taken. One test walks the first lap of the board, and the other follows the keys in the
 * player's city and profile segments to the entries they name.
 */
#include "base/Find.h"
#include "engine/assets/Assets.h"
#include "sdk/start/KitExtension.h"
#include "server/ServerTest.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"
#include "services/RulesConfigs.h"
#include "shared/board/GameManager.h"

using namespace Game;

namespace {

// The game as a new player finds it, without services.
struct OfflineTest : testing::Test {
    OfflineTest()
    {
        context.Install<KitExtension>();
        context.Install<RpcManager>();
        context.Install<GameSettingsManager>();
        context.Install<GameSegmentsManager>();
        context.Install<GameStorageManager>();
        context.Initialize();
        // Nothing connects in these tests, so the settings have to be read here before a test asks
        // for segments or rules.
        Get<GameSettingsManager>().ReadLocal();
    }

    template <class T> T& Get() { return *context.Get<T>(); }
    template <class Scope> const auto& Items() { return Get<GameSettingsManager>().Get<Scope>().Items; }

    // The entry that the player's segment names.
    template <class Scope> auto Chosen(const String& key)
    {
        // The lookup is itself the check: a key without an entry fails the test and prints the
        // key. That is why many callers below drop the returned copy.
        const auto* entry = FindBy(Items<Scope>(), [](auto& item) { return item.Key; }, key);
        EXPECT_TRUE(entry) << key;
        return *entry;
    }

    // The order of these members matters. The runtime is given the path of root, and since members
    // are destroyed in reverse, the context goes first and the folder last.
    Engine::TemporaryRoot root;
    Engine::Runtime runtime{{.manual = true, .root = root.path}};
    Context context;
};

}

TEST_F(OfflineTest, TheFirstRoundShowsEveryGame)
{
    Board::GameManager board;
    // The folder is new for each test, so no saved game can change where this one begins.
    auto state = Get<GameStorageManager>().Read<Board::BoardState>(StateFile::Game);
    board.Init(RulesConfigs(context).Board(), *state);
    board.PrepareState();
    std::string cells;
    // Plays until the first lap is over. The throw that ends it is still recorded, so the seventh
    // and last name is the cell reached in the new lap, Start. A change to the rules, the cells or
    // the random numbers of a new game shows up in this string.
    while (board.GetLiveState().Circle == 0) {
        board.Play(1, Board::PlayStrategyType::Default);
        cells += NameOf(GetCellType(board.GetConfig().Cells[board.GetLiveState().Cell])) + " ";
    }
    EXPECT_EQ(cells, "DarkScam ShootingGallery Law Police Casino Law Start ");
}

TEST_F(OfflineTest, EverySettingIsThereAndEveryKeyLeadsSomewhere)
{
    using namespace Shared::Profile;
    for (const SettingsGroup& group : SettingsGroups()) {
        for (const SettingsScope& scope : group.Scopes) {
            // The check goes both ways: a setting that isn't purely online must have its JSON
            // asset, and an online one must not have any.
            bool isBuiltIn = scope.Source != SettingsSource::Online;
            auto text = Assets::Load<TextAsset>(fmt::format("JSON/{}", scope.LocalName));
            EXPECT_EQ(text != nullptr, isBuiltIn) << scope.LocalName;
        }
    }
    const auto& city = *Get<GameSegmentsManager>().GetCitySegment();
    Chosen<City::CityDistrictScopeDto>(city.CityDistrictKey);
    for (const String& key : city.CityUpgradeKeys)
        Chosen<City::CityUpgradeScopeDto>(key);

    const CommonSegmentDto& profile = *Get<GameSegmentsManager>().GetProfileSegment();
    Chosen<CalendarTargetScopeDto>(profile.CalendarTargetKey);
    Chosen<WeeklyMissionScopeDto>(profile.WeeklyMissionKey);
    for (const String& key : profile.CalendarDayKeys)
        Chosen<CalendarDayScopeDto>(key);
    for (const String& key : profile.DailyMissionSetKeys)
        Chosen<DailyMissionSetScopeDto>(key);

    // A level names its improvement by a key whose meaning depends on Type, so each type is looked
    // up in a scope of its own. A level of another type isn't checked further.
    for (const String& key : profile.ExperienceKeys) {
        auto level = Chosen<ExperienceScopeDto>(key);
        // The dice and cell rules are reached through pointers, hence the search with rule->Key
        // instead of Chosen, which reads item.Key directly.
        if (level.Type == ImprovementType::Dices)
            EXPECT_TRUE(FindFirst(Items<Board::RuleDiceScopeDto>(),
                [&](const auto& rule) { return rule->Key == level.ImprovementConfigKey; }));
        if (level.Type == ImprovementType::Board)
            EXPECT_TRUE(FindFirst(Items<Board::RuleCellScopeDto>(),
                [&](const auto& rule) { return rule->Key == level.ImprovementConfigKey; }));
        if (level.Type == ImprovementType::Shields)
            Chosen<Board::RuleShieldScopeDto>(level.ImprovementConfigKey);
        if (level.Type == ImprovementType::SpyHunt)
            Chosen<Board::RuleSpyHuntScopeDto>(level.ImprovementConfigKey);
    }
}
