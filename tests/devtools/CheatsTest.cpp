/*
 * Plays the game with the developer tools and uses the cheats in two ways: by touch through the
 * panel, or by calling a row's action directly. CheatsTest holds the helpers for touch, and
 * UseAll() and OpenAllWindows() go through the list that CheatManager gives. OnlineCheatsTest adds
 * local services, which must be set up before the game starts and must outlive it. Between steps
 * Rest() brings the board back to idle, so that what one cheat opens does not cover the next.
 */
#include "app/kit/ZandorraSegmentationManager.h"
#include "base/Find.h"
#include "devtools/DeveloperTest.h"
#include "devtools/cheats/CheatManager.h"
#include "engine/assets/Assets.h"
#include "engine/platform/Files.h"
#include "engine/testing/Reach.h"
#include "engine/testing/ViewCheck.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"
#include "features/tutorial/GuideView.h"
#include "game/ITutorials.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/items/InventoryManager.h"
#include "sdk/gameservices/leaderboard/LeaderboardService.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/tourneys/TourneysService.h"
#include "services/LocalServices.h"
#include "ui/windows/WindowId.h"

using namespace Game;

namespace {

// The constructor does not start the game, so a test can still add assets or choose another way to
// start.
struct CheatsTest : DeveloperTest {
    CheatsTest()
    {
        // No window opens by itself.
        Assets::Add("WindowQueueSettings", [] { return std::make_unique<TextAsset>("{}"); });
    }

    // Taps the four corners of the code, close to the middle of the screen, where the taps open nothing else.
    void OpenPanel()
    {
        // Clockwise from the upper left, as heights are counted from below. The order is part of
        // the code.
        Tap({{0.45, 0.55}, {0.55, 0.55}, {0.55, 0.45}, {0.45, 0.45}});
        player.Steps(20);
    }

    // Searches anew each time, because the panel may have been closed and opened since the last
    // call.
    Ref<ScrollView> Rows() { return FindByName("CheatPanel")->FindBelow<ScrollView>(); }

    // Scrolls until the row can be pressed. Returns false if something else has opened above the panel.
    bool TryUse(SceneObject& row)
    {
        // Tries 33 places from 1 down to 0. The step is 1/32, which a float holds exactly, so the
        // last round is at 0 itself and the end of the list is not missed.
        for (float place = 1; place >= 0; place -= 0.03125f) {
            Rows()->SetPosition({0, place});
            player.Steps(2);
            // The last widget of the row is taken for its control, so a row needs at least one.
            Vec2 control = MiddleOf(*row.FindAllBelow<Widget>().back()->Object());
            auto touched = GraphicsAt(control);
            // Taps only if the first graphic at that point belongs to the row. When something
            // covers the panel this fails at each place, and the result is false.
            if (!touched.empty() && touched[0]->Object()->IsBelow(row)) {
                player.Tap(control);
                return true;
            }
        }
        return false;
    }

    // Needs the exact label in the tab that is open. If a matching row can't be pressed, the
    // search goes on to the next. A failure is reported, but the test continues.
    void Use(std::string_view label)
    {
        for (SceneObject* row : Rows()->content->Object()->Children()) {
            if (row->FindBelow<Text>()->GetText() == label && TryUse(*row))
                return;
        }
        ADD_FAILURE() << label;
    }

    // Gives the throw 60 steps to get going before Rest(), which might otherwise find the board
    // still idle.
    void Throw()
    {
        Press("ROLL");
        player.Steps(60);
        Rest();
    }

    // The number counts the rows within the cheat's own tab, from 0. It fits only as long as the
    // panel shows them in the order of GetCheats().
    bool TryUse(const Cheat& cheat, int32_t number)
    {
        GetRunning<WindowsManager>().Open(WindowId::CheatPanel); // by now a tap might meet something else
        player.Steps(20);
        // The tab has to be chosen before the row is looked up, because the number is a place in
        // that tab's list.
        Press(NameOf(cheat.Tab));
        Ref<SceneObject> row = Rows()->content->Object()->ChildAt(number);
        // Appends a digit, so that the value changes and stays a number: "100" becomes "1002", and
        // an empty field becomes "2".
        if (std::holds_alternative<CheatNumber>(cheat.Kind))
            row->FindBelow<InputField>()->SetText(row->FindBelow<InputField>()->GetText() + "2");
        return TryUse(*row);
    }

    // Uses each row by touch, and checks that the game goes on. Rows that open windows or talk to services
    // have tests of their own.
    void UseAll()
    {
        // The next row number for each tab, starting at 0. The third cheat of a tab gets 2, even
        // if rows of other tabs stand between.
        std::map<CheatCategory, int32_t> rows;
        std::vector<Cheat> cheats = Get<CheatManager>().GetCheats();
        // Removes whole tabs from a copy of the list, so the row numbers in the remaining tabs
        // still fit.
        std::erase_if(cheats, [](const Cheat& cheat) {
            return cheat.Tab == CheatCategory::Windows || cheat.Tab == CheatCategory::Services;
        });
        for (const Cheat& cheat : cheats) {
            SCOPED_TRACE(cheat.Label);
            // Counted before the first attempt, so that a second one uses the same row.
            int32_t number = rows[cheat.Tab]++;
            // The first attempt may fail because something has opened above the panel. Rest()
            // clears that away, and then the row must work.
            if (!TryUse(cheat, number)) {
                Rest();
                EXPECT_TRUE(TryUse(cheat, number));
            }
            player.Steps(60);
            Rest();
            if (!std::holds_alternative<CheatSwitch>(cheat.Kind))
                Throw();
            // The comparison turns into 1 or 0: exactly one lost connection after the cheat that
            // asks for it, none after the others. As counting goes on from the last call, each
            // round sees only its own.
            EXPECT_EQ(CountTroubles(), cheat.Label == "Connection error");
        }
    }

    void OpenAllWindows()
    {
        // Parts of them lie on each other on purpose, or below what can be seen of a list, or have gone.
        const std::set crowded{WindowId::AlbumWindow, WindowId::AlbumOpenCardsPackWindow,
            WindowId::CheckpointsEventInfoPopup, WindowId::PiggyPathWindow, WindowId::WheelOfFortuneWindow};
        auto& windows = Get<WindowsManager>();
        for (const Cheat& row : Get<CheatManager>().GetCheats()) {
            // Rows in this tab whose label is not the name of a window are skipped.
            auto window = ParseEnum<WindowId>(row.Label);
            if (row.Tab != CheatCategory::Windows || !window)
                continue;
            SCOPED_TRACE(row.Label);
            std::get<CheatButton>(row.Kind).Do();
            // Waits for the window manager first. The view is looked up later, once the window has
            // had time to build itself.
            EXPECT_TRUE(player.Until([&] { return windows.IsOpened(*window); }));
            player.Steps(240); // until it has shown all
            // If there is no view, the assertion below leaves this function, and the remaining
            // windows are not opened.
            Ref<SceneObject> view = FindByName(row.Label);
            ASSERT_TRUE(view);
            // The middle of the veil lies below the card.
            if (!crowded.contains(*window))
                EXPECT_THAT(CheckView(*view), testing::Each(testing::StartsWith("veil")));
            // Starts the next window from an empty, resting board.
            windows.CloseAll();
            Rest();
        }
    }

    // Counts how often the game has lost its connection since the last call.
    int32_t CountTroubles()
    {
        int32_t count = 0;
        // Moves the mark up to the end of the log, so that no record is counted twice.
        for (; _read != Log::CountLogs(); ++_read)
            count += Log::Record(_read).Data.ends_with("AppState: Change state connectionError");
        return count;
    }

private:
    // Index of the first log record not yet looked at. It starts at 0, so the first call covers
    // everything logged so far.
    int32_t _read = 0;
};

// Local services for the game. A base class, so that they end after the game.
struct LocalTown {
    LocalServices services;
};
// Starts the game in its constructor, so its tests begin on a resting board and don't call Start()
// themselves.
struct OnlineCheatsTest : LocalTown, CheatsTest {
    // The advertisement that flies over the board would catch taps that are meant for other things.
    static OfferResponseData WithoutAds(OfferResponseData catalogue)
    {
        // An offer without a product key stays. The key is tested before its flags are read.
        catalogue.offers.RemoveWhere([](const Json& offer) {
            Nested<ProductKey> product = offer.As<OfferData>().productKey;
            return product && product->flags == ProductKeyFlags::Ad;
        });
        return catalogue;
    }

    OnlineCheatsTest()
    {
        // Everything the game is to find, from the queue and the shop to the settings file, is in
        // place before Start().
        services.configs.WindowQueue = "{}";
        services.shop.Restock(WithoutAds(SampleShop::ReadCatalogue()));
        App::SettingsFile() = root.path + "/settings.json";
        Files::Write(App::SettingsFile(), ToJson(services.Settings()));
        Start();
        StatesUpTo("lobby");
        Rest();
    }

    // Runs a button's action without the panel, so it works whatever covers the screen. The label
    // must belong to a CheatButton: std::get throws for another kind of row.
    void Do(std::string_view label)
    {
        // Kept in a variable because the row that FindBy() finds lies in this list.
        std::vector<Cheat> rows = Get<CheatManager>().GetCheats();
        std::get<CheatButton>(FindBy(rows, &Cheat::Label, label)->Kind).Do();
    }
};

}

TEST_F(CheatsTest, FourTapsOpenThePanelButNotForPlayers)
{
    Start();
    Rest();
    // The third corner is tapped twice. The right last one would be {0.4, 0.4}.
    Tap({{0.4, 0.6}, {0.6, 0.6}, {0.6, 0.4}, {0.6, 0.4}}); // the last one is wrong
    EXPECT_FALSE(Shows("Set money"));
    OpenPanel();
    EXPECT_TRUE(Shows("Set money"));
    Press("close");
    // Tap() works with fractions, so the same code fits the new size: 0.45 of 1280 is 576.
    Screen::Inject(1280, 720);
    OpenPanel();
    EXPECT_TRUE(Shows("Set money"));
}

TEST_F(CheatsTest, ProductionHasNoTools)
{
    // Installs the tools as Start() does but leaves out the stage, so the release stage alone must
    // keep the panel shut.
    StartGame(InstallDeveloperTools);
    Rest();
    OpenPanel();
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
}

TEST_F(CheatsTest, OfflineEachWorksAndTheGameGoesOn)
{
    Start();
    Rest();
    UseAll();
}

TEST_F(CheatsTest, EachWindowHasSomethingToSeeAndCanBeUsed)
{
    Start();
    Rest();
    std::vector<Cheat> rows = Get<CheatManager>().GetCheats();
    // Sets the value without the panel. The steps and Rest() then let its consequences play out
    // before the windows are examined.
    std::get<CheatNumber>(FindBy(rows, &Cheat::Label, "Set experience")->Kind).Set(10'000);
    player.Steps(60);
    Rest();
    OpenAllWindows();
}

TEST_F(CheatsTest, TheDiceLeadToThePolice)
{
    Start();
    Rest();
    OpenPanel();
    Press("TargetCells");
    Use("Police");
    Use("APPLY");
    // The panel has to go first, as Throw() needs to reach the button on the board.
    Press("close");
    constexpr int32_t police = 18;
    auto& board = Get<GamePlayManager>();
    // The loop ends at cell 6 or later: 6 + 12 = 18, so from there on the police can be within one
    // throw.
    while (board.GetState()->Cell < police - 12) // too far for two dice
        Throw();
    Throw();
    EXPECT_EQ(board.GetState()->Cell, police);
}

TEST_F(CheatsTest, WhoeverKnowsTheGameIsLeftAlone)
{
    // An empty state makes the game begin with its tutorial, as if it had not been played.
    Assets::Add("game/tutorial-state", [] { return std::make_unique<TextAsset>("{}"); });
    Start();
    // Plain steps instead of Rest(), which would tap at windows and wait for an idle board while
    // the tutorial should still be active.
    player.Steps(60);
    EXPECT_TRUE(player.Until([this] { return Get<ITutorials>().IsActive(); }));
    OpenPanel();
    Use("Finish Tutorial");
    player.Steps(60);
    Rest();
    EXPECT_FALSE(GetRunning<ITutorials>().IsActive());
    for (TutorialType tutorial : EnumValues<TutorialType>())
        EXPECT_TRUE(GetRunning<ITutorials>().IsFinished(tutorial)) << NameOf(tutorial);
}

TEST_F(CheatsTest, TheOlderTutorialsCanBePlayedToTheirEnd)
{
    Assets::Add("game/tutorial-state", [] { return std::make_unique<TextAsset>("{}"); });
    Start();
    player.Steps(60);
    Get<CheatManager>().Run("Begin anew with older tutorials");
    EXPECT_TRUE(player.Until([] { return bool(FindAnywhere<GuideView>()); }));
    // Collects each text the guide has shown, since by the end the guide itself may be gone.
    std::set<std::string> told;
    // True while at least one of the four is unfinished. The manager is fetched on each call, as
    // the command has begun another game.
    auto isLeft = [] {
        return std::ranges::any_of(std::array{TutorialType::Main, TutorialType::Attack,
                                       TutorialType::BankHeist, TutorialType::Shields},
            [](TutorialType type) { return !GetRunning<ITutorials>().IsFinished(type); });
    };
    for (int32_t i = 0; isLeft(); ++i) {
        // A tutorial that gets stuck ends the test after 4000 rounds of 4 steps instead of hanging
        // it.
        ASSERT_LT(i, 4000);
        player.Steps(4);
        Ref<GuideView> guide = FindAnywhere<GuideView>();
        // The guide may be missing, so it is tested first. The active hand tells that it wants a
        // tap.
        bool isPointing = guide && guide->IsSeen() && guide->hand->Object()->IsActive();
        if (guide)
            told.insert(guide->words->GetText());
        // A pointing guide is obeyed. Without guide and windows it is time to roll, and anything
        // else gets taps that wander with the round. Here player.Press() is used because the
        // button may not be ready, which Press() would report as a failure.
        if (isPointing)
            player.Tap(MiddleOf(*guide->ring->Object()));
        else if (!guide && GetRunning<WindowsManager>().TotalOpened() == 0)
            player.Press("ROLL");
        else
            TapAbout(i);
    }
    EXPECT_THAT(told, testing::Contains("One more floor!"));
}

TEST_F(CheatsTest, WhoeverBeginsAnewInMidThrowHasNothingOfTheOldGame)
{
    Start();
    Rest();
    // Works only while the gift is free. The second call at the end therefore shows that the
    // waiting time of the old game is gone, too.
    auto getPresent = [this] {
        Press("addMoney");
        Press("FREE"); // a free gift that comes every few hours
        player.Steps(60);
        Get<WindowsManager>().CloseAll();
        Rest();
    };
    getPresent();
    Press("ROLL");
    // Half of the 60 steps that Throw() allows, so the reset comes while the throw is under way.
    player.Steps(30);
    OpenPanel();
    Use("Reset state & reload game");
    player.Steps(60);
    Rest();
    // The values of a fresh game. The interrupted throw must not be counted, nor the gift kept
    // among the bought offers.
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(MoneyItem()), 10'000);
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 50);
    EXPECT_EQ(Get<GamePlayManager>().GetState()->ThrowsCount, 0);
    EXPECT_TRUE(Get<IapHistory>().GetBoughtOffers()->empty());
    getPresent();
}

TEST_F(OnlineCheatsTest, EachWorksAndTheServicesAgreeWithWhatFollows)
{
    UseAll();
}

TEST_F(OnlineCheatsTest, TheServicesAnswerWhateverTheyAreAskedFor)
{
    auto& windows = Get<WindowsManager>();
    auto& tourneys = Get<TourneysService>();
    // The race arrives from the service some time after the start, so it has to be waited for
    // before points are added.
    EXPECT_TRUE(player.Until([&] { return tourneys.FindInfo("race_0"); }));
    Do("Add default points: x100"); // the service tells the race's prizes only to players who have points
    EXPECT_TRUE(player.Until([&] {
        const TourneysRewardState* state = tourneys.FindRewardState("race_0");
        return state && state->MaxUserPoints > 0;
    }));
    for (const Cheat& row : Get<CheatManager>().GetCheats()) {
        if (row.Tab != CheatCategory::Services || row.Label == "Account: log out") // begins another game
            continue;
        SCOPED_TRACE(row.Label);
        std::get<CheatButton>(row.Kind).Do();
        // The answer of each service appears in this popup. A text that begins with "Refused"
        // means that the call was turned down.
        EXPECT_TRUE(player.Until([&] { return windows.IsOpened(WindowId::ConfirmationPopup); }));
        player.Steps(20);
        for (const std::string& text : player.VisibleTexts())
            EXPECT_FALSE(text.starts_with("Refused")) << text;
        // Without this the wait in the next round would be met by the popup of this one.
        windows.CloseAll();
        player.Steps(20);
    }
    Rest();
    Throw();
    EXPECT_EQ(CountTroubles(), 0);
}

TEST_F(OnlineCheatsTest, ADeveloperPlaysForSomebodyElse)
{
    // Fetches the manager for each command and rests afterwards, so it also works if a command
    // starts the game anew.
    auto run = [this](const char* command) {
        GetRunning<CheatManager>().Run(command);
        Rest();
    };
    run("Header Branch new");
    // Looks at the newest request only, so one must have been sent since the command.
    EXPECT_EQ(services.race.Server.Requests().back().headers.at("z-app-branch"), "new");
    run("Player 77 other-token");
    Throw();
    EXPECT_EQ(services.game.server.Requests().back().headers.at("authorization"), "Bearer other-token");
    run("Header"); // they would outlive this game
    run("Player");
}

TEST_F(OnlineCheatsTest, ARaceBeginsAtOnceAndHasRivalsAndPoints)
{
    auto& tourneys = Get<TourneysService>();
    Get<CheatManager>().Run("start default pvp: 3m"); // there is a row "Start", too
    EXPECT_TRUE(player.Until([&] { return tourneys.FindInfo("race_1"); }));
    EXPECT_EQ(tourneys.GetState(*tourneys.FindTourney("race_0")), TourneyState::Finished);
    // Three minutes are 180 seconds. The 20 leave room for the time that has passed since the
    // start.
    EXPECT_NEAR(tourneys.GetTimeLeft(*tourneys.FindTourney("race_1")).TotalSeconds(), 180, 20);

    Do("Join users: 10");
    Do("Add default points: x100");
    EXPECT_TRUE(player.Until([&] { return tourneys.FindRewardState("race_1")->MaxUserPoints == 500; }));
    // The call gives a task, and the game must keep stepping until it is done.
    auto ladder = Get<LeaderboardService>().Top(tourneys.FindInfo("race_1")->LadderKey, 100, "");
    EXPECT_TRUE(player.Until([&] { return ladder.IsDone(); }));
    EXPECT_EQ(ladder.Result().Data->Items.size(), 30);
    // The same 500 points as above, now at the first place.
    EXPECT_EQ(ladder.Result().Data->Items[0].Score, 500);

    for (WindowId window : {WindowId::TournamentWindow, WindowId::TournamentInfoPopup}) {
        Do(NameOf(window));
        EXPECT_TRUE(player.Until([&] { return Get<WindowsManager>().IsOpened(window); })) << NameOf(window);
    }
}

TEST_F(OnlineCheatsTest, FiltersAreToldWhatTheDeveloperWants)
{
    // What a developer types, and the typed value that the filters should see.
    struct Override {
        const char* Key;
        const char* Text;
        FieldValue Value;
    };
    // The text decides the type: "7" becomes an integer, "1,5" a fraction despite its comma,
    // "True" a bool. "1.b" fits none of these and stays a string.
    const Override overrides[] = {{"district", "7", int64_t(7)}, {"cash", "1,5", 1.5f},
        {"dice", "True", true}, {"team", "1.b", String("1.b")}, {"$plf", "9", int64_t(9)}};
    std::vector<Cheat> rows = Get<CheatManager>().GetCheats();
    std::erase_if(rows, [](const Cheat& cheat) { return cheat.Tab != CheatCategory::Segmentation; });
    // Each override gets a row of its own, so the tab needs at least as many rows as there are
    // overrides.
    for (size_t i = 0; i < std::size(overrides); ++i)
        std::get<CheatTexts>(rows[i].Kind).Set(overrides[i].Key, overrides[i].Text);

    const CheckContext& told = Get<ZandorraSegmentationManager>().GetCheckContext();
    for (const Override& wanted : overrides) {
        // Special keys such as "$plf" are kept apart from the others, so the key decides where to
        // look. The cast gives both branches the same type.
        bool isSpecial = Fields::IsSpecial(wanted.Key);
        const Fields& fields = isSpecial ? static_cast<const Fields&>(told.specialFields) : told.customFields;
        EXPECT_EQ(*fields.Find(wanted.Key), wanted.Value) << wanted.Key;
    }
    for (const Cheat& row : rows) // they would outlive this game
        std::get<CheatTexts>(row.Kind).Set("", "");
}
