/*
 * Plays the police mini-game through its window on top of a board. Each test hands Play a fixed
 * list of throw results, presses or waits, and then checks that the returned task gets done, so no
 * outcome depends on chance.
 */
#include "game/cells/PoliceWindow.h"

#include "game/BoardFixture.h"

using namespace Game;
using testing::Contains;

namespace {

struct PoliceTest : BoardFixture {
    // One entry of result stands for one throw, and a true ends the game: {false, true, false} is
    // over after two of the three throws.
    Task<PoliceWindowData> Play(List<bool> result, bool hasBooster = false)
    {
        lobby->Object()->SetActive(false); // it has a button of that name too
        auto game = Get<WindowsManager>().Ask(PoliceWindowData{.Bet = {3},
            .Penalty = 500,
            .ThrowCount = 3,
            .Result = std::move(result),
            .DiceReward = 30,
            .HasBooster = hasBooster});
        player.Steps(60);
        return game;
    }
};

}

TEST_F(PoliceTest, OneMoreThrowUntilThePlayerGetsAway)
{
    auto game = Play({false, true, false});
    EXPECT_FALSE(view->environment->mobs->IsActive());
    EXPECT_THAT(player.VisibleTexts(), Contains("10"));
    for (const char* throwsLeft : {"2 / 3", "1 / 3"}) {
        ASSERT_TRUE(player.Press("roll"));
        EXPECT_THAT(player.VisibleTexts(), Contains(throwsLeft));
        // Whether this press hits anything is left open. What counts is the next round, where "1 /
        // 3" shows that it did not use up a throw.
        player.Press("roll"); // the die is in the air
        player.Steps(140);
    }
    ASSERT_TRUE(player.Until([&] { return game.IsDone(); }));
    player.Steps(20);
    EXPECT_TRUE(view->environment->mobs->IsActive());
    EXPECT_FALSE(view->policeDie->Object()->IsActive());
}

TEST_F(PoliceTest, ATicketMakesUpForABadThrow)
{
    auto game = Play({false, false, false}, true);
    ASSERT_TRUE(player.Press("roll"));
    // Only one throw is made. With the booster its bad result still brings the 30 of DiceReward,
    // and the game ends without another press.
    EXPECT_TRUE(player.Until([&] { return std::ranges::count(player.VisibleTexts(), "30") > 0; }));
    EXPECT_TRUE(player.Until([&] { return game.IsDone(); }));
}

TEST_F(PoliceTest, ThrowsByItselfWhileTheDiceDo)
{
    Get<PlayerModel>().SetAuto(true);
    auto game = Play({false, false, false});
    // Nothing is pressed here: auto play alone has to make the throws.
    EXPECT_TRUE(player.Until([&] { return std::ranges::count(player.VisibleTexts(), "0") > 0; }, 20));
    EXPECT_TRUE(player.Until([&] { return game.IsDone(); }));
}

TEST_F(PoliceTest, WithoutAnyThrowThePlayerIsCaught)
{
    // ThrowCount is still 3, but the list of results is empty; the game has to end by itself
    // instead of waiting for a throw.
    auto game = Play({});
    EXPECT_TRUE(player.Until([&] { return game.IsDone(); }));
}
