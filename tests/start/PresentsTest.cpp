#include "game/board/GameDiceProgressManager.h"
#include "game/items/InventoryManager.h"
#include "start/MortalGameTest.h"

using namespace Game;

namespace {

struct PresentsTest : MortalGameTest {
    void Kill()
    {
        MortalGameTest::Kill();
        player->Steps(300);
        EXPECT_EQ(GetRunning<WindowsManager>().TotalOpened(), 0);
    }

    int64_t Money() { return GetRunning<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return GetRunning<GameDiceProgressManager>().Amount(); }
};

}

TEST_F(PresentsTest, LettersAndChestsComeOnceWheneverTheGameEnds)
{
    PlayUntil(WindowId::GiftLetterWindow);
    Kill();
    EXPECT_EQ(Money(), 12'000);

    ASSERT_TRUE(player->Press("ROLL"));
    PlayUntil(WindowId::OpenChestRewardWindow);
    int64_t money = Money(), dices = Dices();
    Kill();
    EXPECT_EQ(Money(), money + 6'000);
    EXPECT_GE(Dices(), dices + 2);

    GetRunning<GameDiceProgressManager>().AddDices(-Dices());
    ASSERT_TRUE(player->Press("ROLL"));
    PlayUntil(WindowId::GiftLetterWindow);
    Kill();
    EXPECT_EQ(Dices(), 20);
}
