/*
 * Plays the tutorials like a new player and checks that they can be followed, interrupted or
 * killed without getting stuck or paying twice. The tests loop in small steps: Waits tells whether
 * the guide wants an answer, Follow taps where the hand points and records the sentence, and
 * PlayOn picks a sensible move when the guide is silent. KnowAllBut singles out the tutorials
 * under test. It restarts the game, so it must come before a test takes references to managers or
 * prepares anything that isn't saved.
 */
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/states/AppStateManager.h"
#include "engine/platform/App.h"
#include "engine/testing/Reach.h"
#include "features/analytics/BackOffice.h"
#include "features/thimbles/GameThimblesManager.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/city/GameCityManager.h"
#include "game/items/OwedItems.h"
#include "game/lobby/LobbyView.h"
#include "game/shop/OfferFamilies.h"
#include "shared/board/Stars.h"
#include "shared/board/TurnOutputs.h"
#include "start/KilledGame.h"
#include "start/OnlineGameTest.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/windows/WindowId.h"

using namespace Game;

namespace {

// A new player who only does what the fox says.
struct FirstStepsTest : KilledGame {
    // With frames of 0.1 s, twenty steps are two seconds.
    FirstStepsTest() : KilledGame({.frameSeconds = 0.1f, .queue = "{}", .hasTutorials = true}) {}

    Ref<GuideView> Guide() { return FindAnywhere<GuideView>(); }

    // Tells whether the guide waits for the player, with a sentence or with a hand that points somewhere.
    bool Waits()
    {
        Ref<GuideView> guide = Guide();
        // A guide that is seen but neither points nor can go on is still busy, and a tap would
        // come too early.
        return guide && guide->IsSeen() && (guide->hand->Object()->IsActive() || guide->CanGoOn());
    }

    // Where the hand points, else anywhere.
    void Follow()
    {
        // A hidden fox counts as an empty sentence. Repeats in a row are recorded once, so A, A,
        // empty, A gives three entries.
        std::string sentence = Guide()->fox->Object()->IsActive() ? Guide()->words->GetText() : "";
        if (sentences.empty() || sentences.back() != sentence)
            sentences.push_back(sentence);
        // If PICTURES names a folder, each tap leaves a picture there, numbered by the sentences
        // so far, such as 03.png. A second tap at the same sentence writes over the first picture.
        if (const char* folder = std::getenv("PICTURES")) {
            player->Steps(6);
            player->WritePng(fmt::format("{}/{:02}.png", folder, sentences.size()));
        }
        bool hasTarget = Guide()->hand->Object()->IsActive();
        player->Tap(MiddleOf(hasTarget ? *Guide()->ring->Object() : *Guide()->Object()));
    }

    void KnowAllBut(std::set<TutorialType> unknown)
    {
        // Saves the tutorials that aren't named as known. The restart makes the game begin with
        // that knowledge.
        for (TutorialType type : EnumValues<TutorialType>()) {
            if (!unknown.contains(type))
                GetRunning<TutorialManager>().Save(type, 9);
        }
        Kill();
    }

    // What a player does who wants to see everything: he builds what he can pay for, and throws.
    void PlayOn()
    {
        auto& windows = GetRunning<WindowsManager>();
        if (Waits())
            return Follow();
        // A tutorial that is active but doesn't wait gets time to go on by itself: eleven calls in
        // a row do nothing, and the twelfth makes a move after all.
        if (GetRunning<TutorialManager>().IsActive() && ++patience < 12)
            return;
        patience = 0;
        // With the city alone on the screen he buys what he can pay for. If there is nothing, or
        // its button can't be pressed, he leaves.
        if (windows.CurrentWindowId() == WindowId::CityWindow && windows.TotalOpened() == 1) {
            if (FindPrice().empty() || !player->Press(FindPrice()))
                player->Press("leave");
        } else if (windows.TotalOpened() > 0) {
            if (!player->Press("COLLECT"))
                player->TapAbout(moves);
            bool isIdle = GetRunning<GameStateManager>().Current() == GameState::Idle;
            // Every fourth move closes windows that taps didn't get rid of. It is not done during
            // a tutorial, which would end together with its window.
            if (moves % 4 == 0 && isIdle && !GetRunning<TutorialManager>().IsActive())
                windows.CloseAll();
        } else if (GetRunning<GameStateManager>().Current() == GameState::Idle) {
            // Goes to build if something can be paid for or the city is complete, otherwise
            // throws.
            player->Press(FindPrice().empty() && !IsCityCompleted() ? "ROLL" : "BUILD");
        }
        ++moves;
    }

    // Opens a popup. The guide must wait until it is closed, and then go on.
    void OpenPopup()
    {
        GetRunning<WindowsManager>().Open(ConfirmationPopupData{.TitleText = "Hello", .ConfirmText = "BYE"});
        // BYE is pressed only once the guide has stepped back. If it kept waiting behind the
        // popup, this would time out.
        EXPECT_TRUE(player->Until([this] { return !Waits() && player->Press("BYE"); }));
        EXPECT_TRUE(player->Until([this] { return Waits(); }));
    }

    bool IsCityCompleted() { return GetRunning<GameCityManager>().IsCompleted(); }

    bool IsIdle()
    {
        return GetRunning<GameStateManager>().Current() == GameState::Idle &&
               GetRunning<WindowsManager>().TotalOpened() == 0;
    }

    void RunOutOfDice()
    {
        auto& dices = GetRunning<GameDiceProgressManager>();
        // Takes away exactly what is there, leaving zero. With a million in money there is
        // something to build, and the vain press on ROLL must bring the guide.
        dices.AddDices(-dices.Amount());
        GetRunning<InventoryManager>().AddItem(MoneyItem(), 1'000'000);
        EXPECT_TRUE(player->Until([this] { return player->Press("ROLL"); }));
        EXPECT_TRUE(player->Until([this] { return Waits(); }));
    }

    // The player's money, with the rewards that are still on their way.
    int64_t Worth()
    {
        // Counting owed money too keeps the sum the same whether a kill comes before or after the
        // delivery. Entries with VanDebits add nothing.
        int64_t money = Money();
        for (const OwedEntry& owed : GetRunning<OwedItems>().GetState()->Owed)
            money += owed.VanDebits ? 0 : Game::ItemsHelper::GetItemsByType(owed.Items, ItemType::Money);
        return money;
    }

    std::string FindPrice()
    {
        for (const CityItemInfo& item : GetRunning<GameCityManager>().GetCityItemsInfoList()) {
            // The first unfinished item that he can afford, written as on its button, because
            // Press looks for that text. Empty if there is none.
            if (!item.IsFinished() && item.UpgradeCost <= Money())
                return PriceFormat::Format(item.UpgradeCost, 4);
        }
        return {};
    }

    int32_t moves = 0, patience = 0;
    std::vector<std::string> sentences;
};

// Another device doesn't know of the game that was being explained.
struct LostReplayTest : FirstStepsTest {
    // Without the saved replay, the restarted game can't take up the scene that was playing.
    void OnKilled() override { std::filesystem::remove(Folder() + "/files/game/replay-state.data"); }
};

struct OnlineFirstStepsTest : OnlineGameTest {
    OnlineFirstStepsTest() { services.configs.HasTutorials = true; }
};

}

// Another device begins with an empty folder.
TEST_F(OnlineFirstStepsTest, AnotherDeviceGoesOnWhereThisOneStopped)
{
    StartGame();
    StatesUpTo("lobby");
    auto says = [this](const char* sentence) {
        // Waits for the sentence and then lets a hundred frames pass, so that the next action
        // doesn't meet a guide that is still moving.
        auto sees = [=, this] { return std::ranges::count(player.VisibleTexts(), sentence) > 0; };
        EXPECT_TRUE(player.Until(sees)) << sentence;
        player.Steps(100);
    };
    says("Welcome! This town is yours now.");
    player.Tap({360, 640});
    says("Somebody wants to move in. Tap the card!");

    Get<AppStateManager>().SwitchToState(AppState::ConnectionError);
    player.Steps(30);
    EXPECT_FALSE(Get<TutorialManager>().IsActive());
    // With the local states gone, the sentence after the restart can only come from what the
    // services have kept.
    Get<GameStorageManager>().DeleteAllStates();
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    StatesUpTo("lobby");
    says("Somebody wants to move in. Tap the card!");
}

TEST_F(FirstStepsTest, TheGreetingStaysWhileHeReadsTheLegalPages)
{
    ASSERT_TRUE(player->Until([this] { return Waits(); }));
    std::set<std::string> told;
    GetRunning<BackOffice>().SENT.Add(&GetRunning<IContext>(), [&](const Poly<AnalyticsEvent>& event) {
        if (const auto* click = event.As<BtnClickEvent>())
            told.insert(click->Btn);
    });
    float y = MiddleOf(*Guide()->legal->Object()).y;
    // Sweeps the line with the legal links in 43 taps, from x = 40 to 670. A link may be hit
    // several times, so addresses and clicks are compared as sets.
    for (float x = 40; x < 680; x += 15)
        player->Tap({x, y});
    EXPECT_THAT(std::set(App::OpenedUrls().begin(), App::OpenedUrls().end()),
        testing::ElementsAre("content://pages/privacypolicy", "content://pages/terms"));
    EXPECT_THAT(told, testing::ElementsAre("PrivacyPolicy", "TermsConditions"));
    // The taps that missed the links mustn't have moved the greeting on.
    EXPECT_TRUE(Waits());
}

TEST_F(FirstStepsTest, APlayerWhoFollowsTheHandThrowsWithinAMinute)
{
    double start = Time::RealSinceStart();
    while (GetRunning<GameStateManager>().Current() != GameState::Turn) {
        ASSERT_LT(Time::RealSinceStart() - start, 60);
        if (Waits())
            Follow();
        player->Steps();
    }
    // Counts changes of sentence as Follow records them, which is why the wordless hand is among
    // the seven.
    EXPECT_THAT(sentences, testing::SizeIs(7)); // one of them without words
}

TEST_F(FirstStepsTest, TheGreetingGoesOnWithTheSentenceAtWhichTheGameWasKilled)
{
    std::string before = "none";
    while (GetRunning<GameStateManager>().Current() != GameState::Turn) {
        ASSERT_TRUE(player->Until([this] { return Waits(); })) << before;
        std::string sentence = Guide()->words->GetText();
        // The exchange stores the new sentence and returns the last one, so the game is killed
        // once for each sentence. Without that the loop would kill it forever at the first.
        if (sentence != std::exchange(before, sentence)) {
            Kill();
            ASSERT_TRUE(player->Until([this] { return Waits(); })) << sentence;
            EXPECT_EQ(Guide()->words->GetText(), sentence);
        }
        Follow();
        player->Steps(12);
    }
}

// The first throw leads to a bank.
TEST_F(FirstStepsTest, AGameExplainsItselfWhileThePlayerLearnsOfShields)
{
    KnowAllBut({TutorialType::Shields, TutorialType::BankHeist});
    ASSERT_TRUE(player->Until([this] { return Waits(); }));
    auto hasErrand = [] { return !GetRunning<OfferFamilies>().GetTasks(OfferPlacement::MainScreen).empty(); };
    for (int32_t i = 0; i < 600 && GetRunning<TutorialManager>().IsActive(); ++i) {
        // Read before the move, so the check belongs to the state that PlayOn is about to change.
        // Errands must stay away until the shields have been explained.
        bool seesErrands = GetRunning<TutorialManager>().IsFinished(TutorialType::Shields);
        EXPECT_TRUE(seesErrands || !hasErrand()); // its time would run out
        PlayOn();
        player->Steps(2);
    }
    EXPECT_TRUE(GetRunning<TutorialManager>().IsFinished(TutorialType::BankHeist));
    EXPECT_THAT(sentences, testing::Contains("Open a bag!"));
    // The bank is explained in between, and the shields must still have the last word.
    EXPECT_EQ(sentences.back(), "Shields protect your town.");
    EXPECT_TRUE(player->Until(hasErrand));
}

TEST_F(LostReplayTest, HeSeesHisShieldsThoughNobodyHasExplainedTheFirstAttack)
{
    KnowAllBut({TutorialType::Attack});
    auto isAttacking = [] { return GetRunning<WindowsManager>().IsOpened(WindowId::AttackWindow); };
    for (int32_t i = 0; i < 600 && !isAttacking(); ++i) {
        PlayOn();
        player->Steps(2);
    }
    // Killed as soon as the attack opens, before it is explained. The replay is lost with it, yet
    // the tutorial must count as finished and the shields must be seen.
    Kill();
    EXPECT_TRUE(GetRunning<TutorialManager>().IsFinished(TutorialType::Attack));
    EXPECT_TRUE(FindAnywhere<LobbyView>()->gameHud->shields->Object()->Get<Image>()->IsEnabled());
}

TEST_F(FirstStepsTest, NothingTalksOverWhatFollowsTheLastDie)
{
    KnowAllBut({TutorialType::Shields});
    ASSERT_TRUE(player->Until([this] { return Waits(); }));
    // Leaves exactly one die: with 50 dice, this adds -49.
    GetRunning<GameDiceProgressManager>().AddDices(1 - Dices());
    auto says = [this](const char* words) { return std::ranges::count(player->VisibleTexts(), words) > 0; };
    for (int32_t i = 0; i < 600 && !says("Shields protect your town."); ++i) {
        PlayOn();
        player->Steps(2);
    }
    EXPECT_TRUE(says("Shields protect your town."));
    EXPECT_EQ(Dices(), 0);
    // The last die is spent, so this sentence is due as well, but it mustn't appear together with
    // the one about shields.
    EXPECT_FALSE(says("Out of dice! New ones are on their way."));
}

TEST_F(FirstStepsTest, ATutorialThatEndsBeforeItsFirstWordLeavesNothingInFrontOfTheBoard)
{
    ASSERT_TRUE(player->Until([this] { return Waits(); }));
    GetRunning<TutorialManager>().FinishAll(); // at this moment only the city's button can be seen
    EXPECT_TRUE(player->Until([this] { return player->Press("leave"); }));

    GetRunning<TutorialManager>().Save(TutorialType::BankHeist, 1);
    KnowAllBut({TutorialType::BankHeist});
    // Waits just until the guide exists, not until it speaks, so that the tutorial ends before its
    // first word.
    ASSERT_TRUE(player->Until([this] { return bool(Guide()); }));
    GetRunning<TutorialManager>().FinishAll();
    player->Steps(10);
    EXPECT_FALSE(Guide());
}

TEST_F(FirstStepsTest, TheHandHelpsWhoeverHesitatesAtTheWheel)
{
    KnowAllBut({TutorialType::Wheel});
    // A made-up result in which stars bring 40 dice. It is played beside the current state, so the
    // wheel's tutorial starts without a throw.
    Board::StarsCollectOutput stars;
    stars.Items = {{DiceItem(), 40}};
    stars.RewardsAll = {{0, stars.Items}};
    GetRunning<GameStateManager>().RunBeside<GameBoardAction>(
        Board::OutputList(stars, Board::ItemsOutput(stars.Items)));
    EXPECT_TRUE(player->Until([] { return GetRunning<TutorialManager>().IsActive(); }));
    player->Steps(10); // until the hand that points at the dice has gone
    EXPECT_TRUE(player->Until([this] { return Waits(); }));
    Follow();
    EXPECT_TRUE(player->Until([] { return GetRunning<TutorialManager>().IsFinished(TutorialType::Wheel); }));
}

TEST_F(FirstStepsTest, TheCupsExplainThemselves)
{
    KnowAllBut({TutorialType::ThimblesPlay, TutorialType::ThimblesProgress});
    GetRunning<GameThimblesManager>().OpenWindow("cups");
    auto isLeft = [] { return !GetRunning<TutorialManager>().IsFinished(TutorialType::ThimblesProgress); };
    for (int32_t i = 0; i < 600 && isLeft(); ++i) {
        // Follows the guide, and plays by himself only while no tutorial is active. In between the
        // loop just lets time pass.
        if (Waits())
            Follow();
        else if (!GetRunning<TutorialManager>().IsActive() && !player->Press("PLAY"))
            player->Tap({360, 560});
        player->Steps(4);
    }
    EXPECT_FALSE(isLeft());
    EXPECT_TRUE(GetRunning<TutorialManager>().IsFinished(TutorialType::ThimblesPlay));
}

TEST_F(FirstStepsTest, TheHandWandersFromCupToCup)
{
    KnowAllBut({TutorialType::ThimblesPlay});
    GetRunning<GameThimblesManager>().OpenWindow("cups");
    ASSERT_TRUE(player->Until([this] {
        // Stops without following, because a tap here would pick a cup and end the wandering.
        if (Waits() && Guide()->words->GetText() == "Where is it now? Pick a cup!")
            return true;
        if (Waits())
            Follow();
        return false;
    }));
    std::set<int32_t> places;
    for (int32_t visit = 0; visit < 6; ++visit) {
        player->Steps(20); // 2 s
        // Rounded, so that tiny differences don't count as new places. Six looks, two seconds
        // apart, must find exactly three.
        places.insert(int32_t(std::round(MiddleOf(*Guide()->ring->Object()).x)));
    }
    EXPECT_THAT(places, testing::SizeIs(3));
}

TEST_F(FirstStepsTest, TheGalleryStandsStillAndTheHandPointsAtWhatStands)
{
    KnowAllBut({TutorialType::ShootingRange});
    ShootingGalleryWindowData game{.InitialBullets = 4};
    // One empty result for each of the four bullets.
    game.Results = {{}, {}, {}, {}};
    GetRunning<WindowsManager>().Open(game);
    auto target = [](int32_t number) {
        // Targets are numbered from 1, so target 6 is five keys after the first.
        auto key = UILinkKey(int32_t(UILinkKey::ShootingRange_Target_1) + number - 1);
        return MiddleOf(*GetRunning<UILinkStorageManager>().GetComponent(key)->Object());
    };
    for (int32_t step = 0; step < 3; ++step) { // two sentences and the first shot
        ASSERT_TRUE(player->Until([this] { return Waits(); }));
        Follow();
        player->Steps(15);
    }
    Vec2 place = target(6);
    player->Steps(10);
    // Ten frames later the target must be at exactly the same place.
    EXPECT_EQ(target(6), place);
    player->Tap(place); // not where the hand points
    player->Steps(15);
    ASSERT_TRUE(player->Until([this] { return Waits(); }));
    // After the shot at target 6, the hand must point at target 4, one that still stands.
    EXPECT_LT(distance(MiddleOf(*Guide()->ring->Object()), target(4)), 5);
}

TEST_F(FirstStepsTest, ATutorialEndsWithTheWindowThatItExplains)
{
    KnowAllBut({TutorialType::ThimblesPlay});
    GetRunning<GameThimblesManager>().OpenWindow("cups");
    ASSERT_TRUE(player->Until([this] {
        // Follows the guide up to this sentence and leaves it unanswered, so the window closes in
        // the middle of the tutorial.
        if (Waits() && Guide()->words->GetText() == "One of these can be yours.")
            return true;
        if (Waits())
            Follow();
        return false;
    }));
    GetRunning<WindowsManager>().CloseAll();
    player->Steps(20);
    EXPECT_FALSE(GetRunning<TutorialManager>().IsActive());
}

// Each tutorial is interrupted by a popup or by a sudden end. The player must still be able to go on, and
// nothing may be paid twice.
TEST_F(FirstStepsTest, EachThingExplainsItselfWhenHeMeetsIt)
{
    // At these sentences the game is killed as well, like at each one of the main tutorial. The
    // others get the popup alone.
    constexpr std::string_view dangerous[] = {"Now try this bag!", "Tap a duck to hit it!",
        "Pick somebody to surprise!", "Well done! Your first district is complete!"};
    auto isLeft = [](TutorialType type) {
        // The comparison relies on the order of the enum: ThimblesPlay and what comes after it are
        // left out here, as is the wheel.
        return type != TutorialType::Wheel && type < TutorialType::ThimblesPlay &&
               !GetRunning<TutorialManager>().IsFinished(type);
    };
    auto countLeft = [&] { return std::ranges::count_if(EnumValues<TutorialType>(), isLeft); };
    std::set<std::string> disturbed;
    for (int32_t i = 0; i < 1500 && countLeft() > 0; ++i) {
        std::string sentence = Waits() ? Guide()->words->GetText() : "";
        // The insert succeeds once for each sentence, so each is disturbed a single time and the
        // loop can move on afterwards.
        if (!sentence.empty() && disturbed.insert(sentence).second) {
            OpenPopup();
            // Noted after the popup has closed. The sum must be the same after the kill, or
            // something was paid twice or lost.
            int64_t worth = Worth();
            if (isLeft(TutorialType::Main) || std::ranges::count(dangerous, sentence) > 0)
                Kill();
            EXPECT_EQ(Worth(), worth) << sentence;
        }
        // When GoMeta is the last one left, the dice are taken away to bring it about. A completed
        // city would leave nothing to build, so it is ruled out.
        if (countLeft() == 1 && isLeft(TutorialType::GoMeta) && IsIdle() && !Waits() && !IsCityCompleted())
            RunOutOfDice();
        PlayOn();
        player->Steps(2);
    }
    // If the loop ran out of rounds, this names the tutorials that were never finished.
    for (TutorialType type : EnumValues<TutorialType>())
        EXPECT_FALSE(isLeft(type)) << NameOf(type);
}
