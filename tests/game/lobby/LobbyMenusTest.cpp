/*
 * Looks at the lobby of a plain BoardFixture, where "BUILD" is offered but the buttons of absent
 * features are not, first on the main screen and then in the menu behind "menu".
 */
#include "game/BoardFixture.h"

using namespace Game;
using testing::AnyOf, testing::Contains, testing::IsSupersetOf, testing::Not;

using LobbyMenusTest = BoardFixture;

TEST_F(LobbyMenusTest, WithoutAFeatureThereIsNoWayToIt)
{
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("BUILD"));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains(AnyOf("TASKS", "CARDS", "FRIENDS"))));
    ASSERT_TRUE(player.Press("menu"));
    player.Steps(40);
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"SHOP", "PIECES", "SETTINGS"}));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains(AnyOf("CARDS", "GIFTS", "NEWS", "INVITE"))));
}
