#pragma once

#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "game/items/InventoryManager.h"
#include "game/rewards/CollectRewardAction.h"
#include "server/ProfileServer.h"
#include "services/LocalServices.h"
#include "start/GameTest.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The whole game with a service for each that it talks to. They know the player after a restart.
struct LocalTown {
    LocalServices services;
};
struct OnlineGameTest : LocalTown, GameTest { // the game ends first
    OnlineGameTest()
    {
        services.configs.WindowQueue = "{}"; // none opens by itself
        App::SettingsFile() = root.path + "/settings.json";
        Files::Write(App::SettingsFile(), ToJson(services.Settings()));
    }

    // The popup says what is wrong, and its button leads to a new start.
    void ExpectTrouble(const std::string& state, std::string_view title, std::string_view button)
    {
        ASSERT_THAT(StatesUpTo(state), testing::EndsWith(state));
        player.Steps(60);
        EXPECT_THAT(player.VisibleTexts(), testing::Contains(title));
        ASSERT_TRUE(player.Press(button)) << title;
        EXPECT_EQ(StatesUpTo("lobby"), anew) << title;
    }

    // Gives an item to the player, in the game and at the services.
    void Give(const Item& item, int64_t amount = 1)
    {
        Get<ProfileServer>().CheatAddInventory({{item, amount}});
        Get<InventoryManager>().AddItem(item, amount);
    }

    // Skips the windows that celebrate full sets. Their rewards are paid.
    void SkipCelebrations()
    {
        std::vector<AnyWindowData> windows;
        do {
            windows.clear();
            OpenAdditionalRewardsAction::WINDOW_FINISHED.Invoke(windows);
        } while (!windows.empty());
    }

    // Waits until the board is at rest, and presses a button in the settings.
    void PressInSettings(const char* wanted)
    {
        player.Steps(200);
        for (const char* button : {"menu", "SETTINGS", wanted})
            Press(button);
    }
    void Press(const char* button)
    {
        EXPECT_TRUE(player.Until([&] { return player.Press(button); })) << button;
        player.Steps(8);
    }

    bool Finish(const Task<bool>& task)
    {
        return player.Until([&] { return task.IsDone(); }) && task.Result();
    }

    static constexpr const char* wholeWay = " att zandorra connectServer connectServices loadResources lobby";
    const std::string anew = std::string(" restart dispose") + wholeWay;
};

}
