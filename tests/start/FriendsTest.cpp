/*
 * Plays the whole game against local services and checks friends, invitations, rating and profile
 * through what a player can press and read. A test prepares links, settings or the services' next
 * answers, presses buttons by name, waits for words on the screen and then compares the managers'
 * state. The order matters, because a queued answer goes to a request that comes after it. Two
 * fixtures can end the game suddenly and start it again from its copied files, to see what
 * outlives that.
 */
#include "ExpectError.h"
#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/services/Recorder.h"
#include "engine/ui/Canvas.h"
#include "features/friends/GameFriendsManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/board/scene/BoardView.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/settings/RateUsManager.h"
#include "game/settings/RateUsWindow.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "shared/board/cells/DarkScamCell.h"
#include "start/KilledGame.h"
#include "start/OnlineGameTest.h"
#include "ui/core/TooltipView.h"

using namespace Game;
using testing::Contains, testing::HasSubstr, testing::Not;

namespace {

// The game starts in Start and not in a constructor, so that a test can first set a link, a window
// size or the services' settings.
struct FriendsTest : OnlineGameTest {
    void Start()
    {
        StartGame();
        StatesUpTo("lobby");
        player.Steps(200);
    }

    void WaitFor(const std::string& words)
    {
        constexpr float patience = 60; // seconds of the game, whose clock may outrun the network
        EXPECT_TRUE(player.Until([&] { return CanRead(words); }, patience)) << words;
    }
    bool CanRead(const std::string& words)
    {
        // A part of any visible text is enough, so "33" is also found in "133". Choose words that
        // nothing else on the screen contains.
        return testing::Matches(Contains(HasSubstr(words)))(player.VisibleTexts());
    }

    // At first the service fails. Meanwhile the game may ask it for other things.
    void PressTwice(const char* button, const char* path)
    {
        // The first press uses up this failure, so the second one gets the service's own answer.
        // The button must therefore outlast the failure.
        services.friends.Server.Answer({.status = 500, .path = path});
        Press(button);
        WaitFor("That didn't work.");
        Press(button);
    }

    void TypeCode(const char* text)
    {
        // The field has to be pressed first, because the injected text carries no target of its
        // own.
        Press("code");
        Input::InjectText(text);
        player.Steps(10);
    }

    // He drags the list until he sees himself, or all of it.
    void ScrollTo(const std::string& words)
    {
        // Looks before it drags, so a list that already shows the words stays where it is. After
        // 60 drags it gives up, and the check below reports the missing words.
        for (int32_t i = 0; i < 60 && !CanRead(words); ++i) {
            player.Drag({360, 300}, {360, 800}, 20);
            player.Steps(2);
        }
        EXPECT_TRUE(CanRead(words)) << words;
    }

    int64_t Count() { return Get<GameFriendsManager>().FriendsCount(); }
};

}

TEST_F(FriendsTest, ComeByRequestsCodesAndLinksAndMayGoAgain)
{
    ExpectError("127.0.0.1");
    ExpectError("ends with NetworkError");
    // Comes before the start, so the game has to keep the link until it can use it.
    App::ActivateLink("https://game.invalid/tarvo/addfriend/?code=1100&from=mail");
    Start();
    EXPECT_EQ(Count(), 31); // 30 friends, and the player who has sent the link

    Press("FRIENDS");
    WaitFor("Cleo");
    PressTwice("ACCEPT", "/accept");
    WaitFor("You have a new friend!");
    EXPECT_EQ(Count(), 32);
    PressTwice("no", "/reject");
    // A refusal shows no message to wait for, so the test watches the requests until one is left.
    // The number of friends has to stay at 32.
    player.Until([this] { return Get<GameFriendsManager>().ActiveRequests().Count() == 1; }, 60);
    EXPECT_EQ(Count(), 32);

    TypeCode("nobody");
    PressTwice("FIND", "/code");
    WaitFor("No new friend has this code.");
    // Without this the next code would be added to "nobody".
    Press("clear");
    TypeCode("11-01");
    // The field moves the dash behind the third digit: 11-01 has the digits 1101 and becomes
    // 110-1.
    WaitFor("110-1");
    PressTwice("FIND", "/code");
    // The friend found by the code makes 32 + 1.
    player.Until([this] { return Count() == 33; });
    Press("COPY");
    EXPECT_EQ(App::Clipboard(), "482193057316");
    Press("INVITE");
    // The invitation has to carry the same code that COPY has just put on the clipboard.
    EXPECT_THAT(Recorder::Calls().back().arguments, Contains(HasSubstr("?code=482193057316")));

    std::string me = Get<PlayerInfoManager>().GetMyPlayerInfo().Name;
    Press("My friends");
    WaitFor("Ravi A");
    Press("choose");
    player.Steps(20);
    // Press can't hold a button down, so the test takes the place of the tooltip's button and
    // sends the touch itself. The finger must go up where it went down, and the tooltip has to
    // stay open in between.
    Vec2 goodbye =
        UiToScreen(FindAnywhere<TooltipView>()->Object()->FindBelow<Button>()->GetTransform()->Position());
    Input::InjectTouch(0, TouchPhase::Began, goodbye);
    player.Steps(60); // he hesitates
    Input::InjectTouch(0, TouchPhase::Ended, goodbye);
    PressTwice("YES", "/unfriend");
    WaitFor("You said goodbye to Ravi A.");
    EXPECT_EQ(Count(), 32);
    ScrollTo(me);
    // 33 - 1 = 32 friends are left, and with the player himself the list has 33 places.
    EXPECT_TRUE(CanRead("33")); // the last of them
    for (const char* ladder : {"World", "Nearby"}) {
        // Names no path, so the failure isn't bound to one kind of request. The ladder is pressed
        // only once, so the list must appear in spite of it.
        services.ladders.Server.Answer({500});
        Press(ladder);
        WaitFor("Mimi A");
        // Both searches drag the same way and never back, so the player's own place is looked for
        // before the 200th.
        ScrollTo(me);
        ScrollTo("200");
    }
}

TEST_F(FriendsTest, WhoeverHasLeftGoesFromTheList)
{
    ExpectError("127.0.0.1");
    ExpectError("ends with FriendOperationResultNotFound");
    Start();
    Press("FRIENDS");
    Press("My friends");
    WaitFor("Ravi A");
    // Ends the friendship directly at the service, so the open list still shows a friend whom the
    // service no longer knows. The lambda takes the service as a parameter and captures nothing,
    // because a coroutine's captures live in the lambda object and not in the coroutine.
    Finish([](FriendsService& friends) -> Task<bool> {
        co_return (co_await friends.Unfriend({.UID = 1006})).Success;
    }(Get<FriendsService>()));
    Press("choose");
    Press("SAY GOODBYE");
    Press("YES");
    // Compares whole texts, unlike CanRead, so a message that merely mentions the name doesn't
    // count as a place in the list.
    auto isListed = [this] { return testing::Matches(Contains("Ravi A"))(player.VisibleTexts()); };
    EXPECT_TRUE(player.Until([&] { return !isListed(); }, 60));
}

namespace {

// The order of the bases matters: KilledGame starts the game in its constructor, and the services
// whose settings it needs must exist by then.
struct InvitedGame : LocalTown, KilledGame {
    InvitedGame() : KilledGame({.queue = "{}", .services = ToJson(services.Settings())}) {}
};

}

TEST_F(InvitedGame, ALinkWaitsForAnotherDay)
{
    // Asks for the manager at each call, because Kill replaces the whole game and a kept reference
    // would point into the old one.
    auto countFriends = [] { return GetRunning<GameFriendsManager>().FriendsCount(); };
    ExpectError("127.0.0.1");
    ExpectError("ends with NetworkError");
    player->Until([&] { return countFriends() == 30; });
    player->Steps(60);
    services.friends.Server.Answer({500});
    App::ActivateLink("https://game.invalid/tarvo/addfriend/?code=1100");
    player->Steps(60);
    EXPECT_EQ(countFriends(), 30);
    Kill();
    // The link isn't activated again, so the new game has to know of it from what the old one left
    // behind. Only then do 30 friends become 31.
    EXPECT_TRUE(player->Until([&] { return countFriends() == 31; }));
}

TEST_F(FriendsTest, AWideWindowShowsOldAndNewOnesSideBySide)
{
    Screen::Inject(1280, 720);
    Start();
    Press("FRIENDS");
    WaitFor("ACCEPT");
    // No tab is pressed before this, so the requests and the ladders must be visible together.
    EXPECT_TRUE(CanRead("Nearby"));
    Press("ACCEPT");
    WaitFor("You have a new friend!");
}

TEST_F(FriendsTest, NobodyIsSuggestedWhomTheServiceNoLongerSuggests)
{
    ExpectError("127.0.0.1");
    ExpectError("ends with FriendOperationResultNotFound");
    Start();
    // The two answers are used in this order, so the game has to ask for the requests first and
    // for the suggestions second.
    services.friends.Server.Answer({.body = "{}"}); // no requests
    services.friends.Server.Answer(
        {.body = ToJson(FriendsListResponse{.Friends = {{.UID = 5, .Name = "Gone"}}})});
    Press("FRIENDS");
    WaitFor("Gone");
    // The service doesn't know this player, so the refusal fails. The suggestion has to go all the
    // same and make room for those that the service really has.
    Press("no");
    WaitFor("That didn't work.");
    EXPECT_TRUE(player.Until([this] { return !CanRead("Gone"); }));
    WaitFor("You may know them");
    Recorder::Next("login.network.query", {.text = R"({"id":"12","name":"Ada"})"});
    Press("CONNECT"); // all of them are friends there
    EXPECT_TRUE(player.Until([this] { return !CanRead("You may know them"); }));
}

TEST_F(FriendsTest, TheSocialNetworkBringsNameAndPictureWhenThePlayerAsksForThem)
{
    Start();
    Recorder::Next("login.network.query", {.text = R"({"id":"12","name":"Zoë Li"})"});
    // Remembers where the log ends now, so that the search below reads only what is written after
    // this.
    int32_t line = Log::CountLogs();
    for (const char* button : {"menu", "avatar", "CONNECT"})
        Press(button);
    // The name loses its space and the letter with the dots: "Zoë Li" becomes "ZoLi".
    WaitFor("ZoLi");
    PlayerInfo me = Get<PlayerInfoManager>().GetMyPlayerInfo();
    EXPECT_EQ(me.Avatar, "fbavatar_https://127.0.0.1:1/12/picture?type=large");
    // Press returns false when there is nothing to press, so this checks that the button has gone.
    EXPECT_FALSE(player.Press("CONNECT"));
    EXPECT_EQ(services.friends.Server.Requests().back().path, "/sync.facebook");

    constexpr const char* error = "Download FB avatar error"; // so the usual picture stays
    ExpectError(error);
    player.Until([&] {
        bool isLogged = false;
        // Goes on from the line where the last look ended, so each line is read once however often
        // the condition is asked.
        for (; line != Log::CountLogs(); ++line)
            isLogged |= Log::Record(line).Data.find(error) != std::string::npos;
        return isLogged;
    });
}

TEST_F(FriendsTest, WhoComePayOnce)
{
    services.configs.RetryLimit = 0;
    Start();
    auto& dice = Get<GameDiceProgressManager>();
    int64_t before = dice.Amount();
    for (const char* button : {"menu", "INVITE"})
        Press(button);
    services.game.LoseAnswer("Referrals/reward/checkpoint"); // the game asks again until it has one
    ExpectError("response code: 0");
    Press("COLLECT");
    WaitFor("For you!");
    player.Steps(60);
    player.Tap({360, 140});
    player.Until([&] { return dice.Amount() > before; });
    // The reward is asked for more than once but must be paid once. A second payment would already
    // show here as more than 10.
    EXPECT_EQ(dice.Amount(), before + 10);
    player.Steps(60);
    Press("COLLECT"); // the next step
    player.Steps(90);
    player.Tap({360, 140});
    player.Until([&] { return dice.Amount() > before + 10; });
    // The second step brings 20, which makes 10 + 20 = 30 in all.
    EXPECT_EQ(dice.Amount(), before + 30);
    EXPECT_FALSE(player.Press("COLLECT"));
}

// A full safe is a good moment to ask how he likes the game.
TEST_F(FriendsTest, APlayerGivesStarsAfterAHeist)
{
    services.configs.WindowQueue =
        R"({"Groups":[{"Triggers":[{"Trigger":"Board"}],"Windows":[{"Window":"RateUsWindow"}]}]})";
    Start();
    Get<PlayerModel>().SetCity(10); // who knows the game by now
    Board::DarkScamBankHeistOutput heist(4);
    // The result is made by hand, so no throw has to bring it. The reward key must also be a key
    // of RewardsAll, where the prize is looked up.
    heist.ResultKeys = {"Large", "Large", "Large"};
    heist.RewardKey = "Large";
    heist.RewardsAll["Large"] = {{MoneyItem(), 100}};
    Get<GameStateManager>().RunBeside<GameBoardAction>(Board::OutputList{heist});
    WaitFor("Open bags!");
    player.Steps(90);
    // After the hurrying tap the other three open one bag each, at 110, 280 and 440.
    for (float x : {110.f, 110.f, 280.f, 440.f}) // the first one hurries the clouds
        player.Tap({x, 500});
    for (const char* button : {"COLLECT", "TASKS", "close"})
        Press(button);
    WaitFor("Do you like it here?");
    player.Steps(40);
    player.Tap({557, 503}); // the last star
    player.Steps(90);
    EXPECT_FALSE(CanRead("Do you like it here?"));
    EXPECT_EQ(std::ranges::count(Recorder::Calls(), "device.review", &ServiceCall::operation), 1);
    EXPECT_FALSE(Get<RateUsManager>().IsEnabled());
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    // StatesUpTo goes on reading where it stopped before, so this is the lobby of the new start
    // and not the first one.
    StatesUpTo("lobby");
    EXPECT_TRUE(player.Until([this] { return !Get<RateUsManager>().IsEnabled(); })); // the service remembers
}

TEST_F(FriendsTest, AfterFewStarsThePlayerMayTellTheSupportOrNot)
{
    Start();
    // The case that tells the support comes last, because it switches the asking off for good.
    for (bool tells : {false, true}) {
        Task<> chain = Get<WindowsManager>().ShowChain(RateUsWindowData{});
        player.Steps(30);
        Input::InjectKey(Key::Escape, true); // no way out
        player.Steps(30);
        Press("stars");
        WaitFor("We can do better");
        EXPECT_FALSE(chain.IsDone());
        Press(tells ? "YES" : "NO");
        if (tells) {
            player.Steps(60);
            // The chain covers the support's overlay too, and ends only after that is closed.
            EXPECT_FALSE(chain.IsDone());
            Get<SupportOverlay>().Close();
            player.Steps(60);
        }
        EXPECT_TRUE(chain.IsDone());
        EXPECT_NE(Get<RateUsManager>().IsEnabled(), tells); // who has told the support isn't asked again
    }
}

TEST_F(FriendsTest, HeKnowsWhoHasAttackedAndHowOften)
{
    Start();
    auto revenges = Get<GameFriendsManager>().GetRevenges();
    ASSERT_TRUE(player.Until([&] { return revenges.IsDone(); }, 60));
    // Stops the test when the number is wrong, since the next line reads the first entry.
    ASSERT_EQ(revenges.Result().value().size(), 2);
    EXPECT_EQ(revenges.Result().value()[0].AttacksCount, 2);
}

namespace {

struct ProfileTest : KilledGame {
    ProfileTest() : KilledGame({.queue = "{}"}) {}

    void Press(std::initializer_list<const char*> buttons)
    {
        for (const char* button : buttons) {
            // The press is itself the condition: it is tried at each step until the button is
            // there, and it ends the waiting as soon as it succeeds.
            EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
            player->Steps(30);
        }
    }
};

}

TEST_F(ProfileTest, WithoutAnyServicePictureNameAndTokenOutliveASuddenEnd)
{
    Press({"menu", "avatar"});
    player->Tap({423, 574});
    player->Steps(10);
    Press({"save"});
    Kill();
    Press({"menu", "avatar", "changeName", "name"});
    // Selects the old name, so that the typed one replaces it. The space in "M ira7" is dropped,
    // as the check at the end shows.
    Input::InjectKey(Key::SelectAll, true);
    player->Steps(2);
    Input::InjectText("M ira7\n");
    player->Steps(30);
    Kill();
    Press({"menu", "PIECES", "Rocket", "PLAY WITH IT"});
    Kill();

    // Picture, name and token were each changed in a different life, so each had to pass through
    // at least one sudden end.
    PlayerInfo me = GetRunning<PlayerInfoManager>().GetMyPlayerInfo();
    EXPECT_EQ(me.Name + " " + me.Avatar, "Mira7 avatar_003");
    EXPECT_EQ(GetRunning<BoardView>().token->Object()->Name(), "game_token_skin_01");
    Press({"FRIENDS"});
    EXPECT_THAT(player->VisibleTexts(), Contains("Mira7"));
    EXPECT_THAT(player->VisibleTexts(), Contains("You're playing offline. Friends need a connection."));
}
