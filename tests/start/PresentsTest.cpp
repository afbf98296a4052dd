/*
 * Kills the game while a letter or a chest is open, and checks that its present is paid and that
 * no window is left over.
 */
#include "start/KilledGame.h"
#include "ui/windows/WindowId.h"

using namespace Game;

namespace {

constexpr const char* queue = R"({"Groups": [
    {"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "GiftLetterWindow"}]},
    {"Triggers": [{"Trigger": "ThrowHard", "Limit": 1}, {"Trigger": "NoDice"}],
     "Windows": [{"Window": "GiftLetterWindow", "Priority": 2}, {"Window": "OpenChestRewardWindow"}]}]})";

struct PresentsTest : KilledGame {
    PresentsTest() : KilledGame({.queue = queue}) {}

    void Kill()
    {
        KilledGame::Kill();
        EXPECT_EQ(GetRunning<WindowsManager>().TotalOpened(), 0);
    }
};

}

TEST_F(PresentsTest, LettersAndChestsComeOnceWheneverTheGameEnds)
{
    PlayUntil(WindowId::GiftLetterWindow);
    Kill();
    EXPECT_EQ(Money(), 12'000);

    ASSERT_TRUE(player->Press("ROLL"));
    PlayUntil(WindowId::OpenChestRewardWindow);
    // Taken while the chest is shown, so that only what it pays is counted.
    int64_t money = Money(), dices = Dices();
    Kill();
    EXPECT_EQ(Money(), money + 6'000);
    EXPECT_GE(Dices(), dices + 2);

    // With no dice left, the throw sets off NoDice, and the letter's dice are the whole amount: 0
    // + 20.
    GetRunning<GameDiceProgressManager>().AddDices(-Dices());
    ASSERT_TRUE(player->Press("ROLL"));
    PlayUntil(WindowId::GiftLetterWindow);
    Kill();
    EXPECT_EQ(Dices(), 20);
}
