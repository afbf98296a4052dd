#include "app/helpers/ItemsHelper.h"
#include "game/attack/GameAttackManager.h"
#include "start/KilledGame.h"
#include "start/PlayUntilAttack.h"

using namespace Game;

namespace {

struct AttackEndsTest : KilledGame {
    AttackEndsTest() : KilledGame({.frameSeconds = 0.05f, .queue = "{}"}) {}

    // Keeps a copy of the game's files, as if the game had been killed here. When it goes on from there, the
    // player must have this much money.
    void EndHere(int64_t money)
    {
        player->Steps(2); // gives a worker time to write the progress
        std::string end = Folder();
        ends.push_back(money);
        std::filesystem::copy(
            end, fmt::format("{}/{}", root.path, ends.size()), std::filesystem::copy_options::recursive);
    }

    std::vector<int64_t> ends;
};

}

TEST_F(AttackEndsTest, WheneverThatIsThePlayerHasWhatHisThrowHasWon)
{
    player->Steps(60);
    PlayUntilAttack(*runtime);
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
