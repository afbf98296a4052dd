/*
 * Installs the game with its features and expects the view check to find nothing wrong on five
 * screen sizes, from tall to wide.
 */
#include "engine/platform/Screen.h"
#include "engine/testing/ViewCheck.h"
#include "features/Features.h"
#include "game/Game.h"
#include "ui/UITest.h"

using namespace Game;

using ViewsTest = UITest;

TEST_F(ViewsTest, AllCanBeUsedOnEveryScreen)
{
    game->Install<GameExtension>();
    game->Install<FeaturesExtension>();
    Screen::Inject(360, 640);
    // Only this first size is given a path for a picture.
    EXPECT_THAT(CheckViews(runtime, root.path + "/views.png"), testing::IsEmpty());
    for (auto [width, height] : {std::pair(360, 800), {384, 512}, {410, 400}, {640, 360}}) {
        Screen::Inject(width, height);
        EXPECT_THAT(CheckViews(runtime), testing::IsEmpty()) << width;
    }
}
