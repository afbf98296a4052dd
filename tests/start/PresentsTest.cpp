#include "start/KilledGameTest.h"

using namespace Game;

namespace {

constexpr const char* queue = R"({"Groups": [
    {"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "GiftLetterWindow"}]},
    {"Triggers": [{"Trigger": "ThrowHard", "Limit": 1}, {"Trigger": "NoDice"}],
     "Windows": [{"Window": "GiftLetterWindow", "Priority": 2}, {"Window": "OpenChestRewardWindow"}]}]})";

struct PresentsTest : KilledGameTest {
    PresentsTest() : KilledGameTest(queue) {}

    void Kill()
    {
        KilledGameTest::Kill();
        player->Steps(300);
        EXPECT_EQ(GetRunning<WindowsManager>().TotalOpened(), 0);
    }

    // Plays whatever comes before it.
    void PlayUntil(WindowId window)
    {
        auto& windows = GetRunning<WindowsManager>();
        for (int32_t i = 0; !windows.IsOpened(window); ++i) {
            ASSERT_LT(i, 200) << NameOf(window);
            if (windows.TotalOpened() > 0)
                player->Tap({60 + i * 97 % 600, 100 + i * 173 % 1000});
            player->Steps(20);
        }
    }
};

}

TEST_F(PresentsTest, LettersAndChestsComeOnceWheneverTheGameEnds)
{
    player->Steps(60);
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
