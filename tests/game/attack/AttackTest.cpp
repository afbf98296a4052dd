#include "engine/platform/Screen.h"
#include "game/BoardFixture.h"
#include "game/board/playback/GameBoardAction.h"
#include "shared/board/cells/DarkScamCell.h"
#include "ui/windows/WindowsManager.h"

using namespace Game;
using testing::Contains;

namespace {

struct AttackTest : BoardFixture {
    Board::DarkScamShutDownOutput Output()
    {
        Board::DarkScamShutDownOutput output(4);
        for (bool shield : {false, true})
            for (bool bonus : {false, true})
                output.Rewards.push_back(
                    {{shield, bonus}, {{MoneyItem(), 1000 * (shield ? 1 : 2) * (bonus ? 2 : 1)}}});
        output.BonusTargetSize = output.BonusMoveSpeed = 1;
        output.BonusMultiplier = 2;
        return output;
    }
    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    void Png(const char* name)
    {
        if (std::getenv("PICTURES"))
            player.WritePng(fmt::format("/tmp/attack/{}.png", name));
    }
};

}

TEST_F(AttackTest, Pictures)
{
    Screen::Inject(atoi(std::getenv("WIDTH") ? std::getenv("WIDTH") : "720"), 1280);
    auto playback = states->RunBeside<GameBoardAction>(Board::OutputList{Output()});
    player.Steps(45);
    Png("1");
    player.Steps(180);
    Png("2");
    ASSERT_TRUE(player.Press("aims"));
    player.Steps(10);
    Png("3");
    player.Steps(72);
    Png("4");
    player.Tap({300, 300});
    player.Steps(12);
    Png("5");
    player.Steps(30);
    Png("6");
    player.Steps(30);
    Png("7");
    player.Steps(90);
    Png("8");
    ASSERT_TRUE(player.Until([&] { return player.Press("COLLECT"); }));
    player.Steps(30);
    Png("9");
    player.Steps(200);
    Png("10");
    EXPECT_TRUE(playback->IsComplete());
    EXPECT_GT(Money(), 10000);
}

TEST_F(AttackTest, Hud)
{
    Screen::Inject(720, 1280);
    Get<GamePlayButtonManager>().Press();
    Get<GamePlayButtonManager>().Release();
    for (int i = 0; i < 60; ++i) { player.Steps(20); Get<WindowsManager>().CloseAll(); }
    player.Steps(100);
    Png("hud");
    auto playback = states->RunBeside<GameBoardAction>(Board::OutputList{Output()});
    player.Steps(245);
    player.Press("change");
    player.Steps(30);
    Png("switch");
    EXPECT_TRUE(player.Press("stranger"));
    player.Steps(45);
    Png("switch2");
    player.Steps(180);
    Png("switch3");
}
