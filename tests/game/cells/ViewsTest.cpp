/*
 * Registers the mini-games in a new runtime for each of three upright screen sizes and expects
 * CheckViews to find nothing to report.
 */
#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/testing/ViewCheck.h"
#include "game/cells/MiniGames.h"
#include "ui/windows/ModuleManager.h"

#include <gmock/gmock.h>

using namespace Game;

TEST(MiniGameViews, CanBeUsedOnEveryScreen)
{
    TemporaryRoot root;
    for (Vec2 size : {Vec2(720, 1280), Vec2(1080, 2400), Vec2(1536, 2048)}) {
        Runtime runtime({.manual = true, .width = int32_t(size.x), .height = int32_t(size.y)});
        ModuleManager modules;
        AddMiniGames(modules);
        // The three sizes differ in width, so the width tells which one failed.
        EXPECT_THAT(CheckViews(runtime, root.path + "/views.png"), testing::IsEmpty()) << size.x;
    }
}
