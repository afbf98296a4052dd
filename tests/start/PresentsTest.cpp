#include "game/board/GameDiceProgressManager.h"
#include "game/items/InventoryManager.h"
#include "start/GameTest.h"
#include "ui/windows/WindowsManager.h"

#include <filesystem>

using namespace Game;

namespace {

// A new player whose device ends the game whenever it likes.
struct PresentsTest : testing::Test {
    PresentsTest() { Start(); }
    ~PresentsTest() override { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); }

    void Start()
    {
        runtime.emplace(RuntimeOptions{.manual = true, .root = Folder(), .seed = 1});
        player.emplace(*runtime);
        StartGame();
    }

    // What the game does on its way out is lost.
    void Kill()
    {
        player->Steps(2); // in which a worker writes
        std::string left = Folder();
        ++lives;
        std::filesystem::copy(left, Folder(), std::filesystem::copy_options::recursive);
        runtime.reset();
        Start();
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

    int64_t Money() { return GetRunning<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return GetRunning<GameDiceProgressManager>().Amount(); }

    std::string Folder() const { return fmt::format("{}/{}", root.path, lives); }

    TemporaryRoot root;
    int32_t lives = 0;
    std::optional<Runtime> runtime;
    std::optional<TestDriver> player;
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
