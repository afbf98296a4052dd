#include "app/helpers/ItemsHelper.h"
#include "game/attack/GameAttackManager.h"
#include "game/board/GameStateManager.h"
#include "game/items/InventoryManager.h"
#include "start/GameTest.h"
#include "ui/windows/WindowsManager.h"

#include <filesystem>

using namespace Game;

namespace {

// A new player, and a device that ends the game whenever it likes.
struct AttackEndsTest : testing::Test {
    AttackEndsTest() { Play("game"); }
    ~AttackEndsTest() override { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); }

    void Play(const std::string& name)
    {
        runtime.reset();
        runtime.emplace(RuntimeOptions{.manual = true, .root = Folder(name), .seed = 1});
        player.emplace(*runtime, 1 / 20.f);
        StartGame();
        player->Steps(60);
    }

    // Taps whatever there is.
    void PlayUntilAttack()
    {
        auto& windows = GetRunning<WindowsManager>();
        for (int32_t i = 0; !windows.IsOpened(WindowId::AttackWindow); ++i) {
            ASSERT_LT(i, 1000);
            if (windows.TotalOpened() > 0)
                player->Press("COLLECT") || (player->Tap({60 + i * 97 % 600, 100 + i * 173 % 1000}), true);
            else if (GetRunning<GameStateManager>().Current() == GameState::Idle)
                player->Press("ROLL");
            player->Steps(10);
        }
    }

    // The next game is to find so much.
    void EndHere(int64_t wantedMoney)
    {
        player->Steps(2); // in which a worker writes
        ends.push_back(wantedMoney);
        std::filesystem::copy(
            Folder("game"), Folder(std::to_string(ends.size())), std::filesystem::copy_options::recursive);
    }
    std::string Folder(const std::string& name) const { return root.path + "/" + name; }

    int64_t Money() { return GetRunning<InventoryManager>().GetItemAmount(MoneyItem()); }

    TemporaryRoot root;
    std::optional<Runtime> runtime;
    std::optional<TestDriver> player;
    std::vector<int64_t> ends;
};

}

TEST_F(AttackEndsTest, WheneverThatIsThePlayerHasWhatHisThrowHasWon)
{
    PlayUntilAttack();
    auto& attack = GetRunning<GameAttackManager>();
    int64_t before = Money(), least = before + 2'000;
    EndHere(least);
    ASSERT_TRUE(player->Until([&] { return player->Press("aims"); }));
    EndHere(least);
    player->Steps(40);
    EndHere(least);

    player->Tap({360, 300});
    int64_t all = before + Game::ItemsHelper::GetItemsByType(attack.GetCurrentReward(), ItemType::Money);
    EXPECT_GT(all, least);
    EndHere(all);
    ASSERT_TRUE(player->Until([&] { return player->Press("COLLECT"); }));
    EndHere(all);
    ASSERT_TRUE(player->Until([&] { return player->Press("ROLL"); }));
    EXPECT_EQ(Money(), all);

    for (size_t i = 0; i < ends.size(); ++i) {
        Play(std::to_string(i + 1));
        EXPECT_EQ(Money(), ends[i]) << i;
    }
}
