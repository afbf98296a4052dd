#include "app/states/AppStateManager.h"
#include "game/board/GameStateManager.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowsManager.h"

using namespace Game;

struct AnalyticsTest : OnlineGameTest {
    // All events that the service has, with their parameters.
    std::vector<std::string> Events()
    {
        std::vector<std::string> events;
        for (const auto& batch : services.analytics.Batches()) {
            for (const auto& event : batch.e)
                events.push_back(fmt::format("{} {}", event.eventName, ToJson(event.eventData)));
        }
        return events;
    }
};

TEST_F(AnalyticsTest, Try)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(300);
    for (int i = 0; i < 12; ++i) {
        player.Press("ROLL");
        for (int j = 0; j < 60; ++j) {
            if (Get<WindowsManager>().TotalOpened() > 0 && !player.Press("COLLECT"))
                player.Tap({60 + j * 97 % 600, 100 + j * 173 % 1000});
            player.Steps(10);
        }
    }
    for (auto& event : Events())
        fmt::print("@@{}\n", event);
}
