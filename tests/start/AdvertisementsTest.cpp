#include "engine/services/Recorder.h"
#include "start/OnlineGameTest.h"

using namespace Game;

namespace {

struct AdvertisementsTest : OnlineGameTest {
    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
};

}

TEST_F(AdvertisementsTest, EachPaysOnceForWhoWatchesItToItsEnd)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    int64_t before = Money();
    Press("addMoney");

    Recorder::Next("ads.rewarded.reward", {ServiceAnswer::Failure});
    Press("📺 WATCH");
    Press("OK"); // it has ended too early
    EXPECT_EQ(Money(), before);

    Press("📺 WATCH");
    Press("COLLECT");
    player.Steps(120);
    EXPECT_EQ(Money(), before + 10'000);
    EXPECT_EQ(Get<InventoryManager>().GetServerItemAmount(MoneyItem()), Money());
}
