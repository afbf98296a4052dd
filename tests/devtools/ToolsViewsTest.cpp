/*
 * Puts the cheat panel and the console among the views, then runs the view check over them on a
 * screen of 360 x 640.
 */
#include "devtools/cheats/CheatPanel.h"
#include "devtools/console/ConsoleWindow.h"
#include "engine/platform/Screen.h"
#include "engine/testing/ViewCheck.h"
#include "ui/UITest.h"

using namespace Game;

using ToolsViewsTest = UITest;

TEST_F(ToolsViewsTest, AThumbHitsThemOnSmallPhones)
{
    AddCheatPanel(*game->Get<ModuleManager>());
    AddConsole(Views::Get());
    Screen::Inject(360, 640);
    EXPECT_THAT(CheckViews(runtime, root.path + "/views.png"), testing::IsEmpty());
}
