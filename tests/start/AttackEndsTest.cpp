#include "app/helpers/ItemsHelper.h"
#include "game/attack/GameAttackManager.h"
#include "game/board/GameStateManager.h"
#include "start/KilledGame.h"

using namespace Game;

namespace {

struct AttackEndsTest : KilledGame {
    AttackEndsTest() : KilledGame(0.05f) {}

    // Taps whatever there is.
    void PlayUntilAttack()
    {
        player->Steps(60);
        auto& windows = GetRunning<WindowsManager>();
        for (int32_t i = 0; !windows.IsOpened(WindowId::AttackWindow); ++i) {
            ASSERT_LT(i, 1000);
            if (windows.TotalOpened() > 0)
                player->Tap({60 + i * 97 % 600, 100 + i * 173 % 1000});
            else if (GetRunning<GameStateManager>().Current() == GameState::Idle)
                player->Press("ROLL");
            player->Steps(10);
        }
    }

    // One life ends here, with so much money. The player goes on in another one.
    void EndHere(int64_t money)
    {
        player->Steps(2); // in which a worker writes
        std::string end = Folder();
        ends.push_back(money);
        std::filesystem::copy(end, fmt::format("{}/{}", root.path, ends.size()),
            std::filesystem::copy_options::recursive);
    }

    std::vector<int64_t> ends;
};

}

TEST_F(AttackEndsTest, WheneverThatIsThePlayerHasWhatHisThrowHasWon)
{
    PlayUntilAttack();
    int64_t before = Money(), least = before + 2'000;
    EndHere(least);
    ASSERT_TRUE(player->Until([&] { return player->Press("aims"); }));
    EndHere(least);
    player->Steps(40);
    EndHere(least);

    player->Tap({360, 300});
    auto won = GetRunning<GameAttackManager>().GetCurrentReward();
    int64_t all = before + Game::ItemsHelper::GetItemsByType(won, ItemType::Money);
    EXPECT_GT(all, least);
    EndHere(all);
    ASSERT_TRUE(player->Until([&] { return player->Press("COLLECT"); }));
    EndHere(all);
    ASSERT_TRUE(player->Until([&] { return player->Press("ROLL"); }));
    EXPECT_EQ(Money(), all);

    for (int64_t money : ends) {
        ++lives;
        runtime.reset();
        Start();
        player->Steps(60);
        EXPECT_EQ(Money(), money) << lives;
    }
}
