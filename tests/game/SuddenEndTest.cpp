#include "app/helpers/ItemsHelper.h"
#include "game/BoardFixture.h"
#include "game/items/OwedItems.h"

#include <chrono>
#include <csignal>
#include <random>
#include <thread>

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

// A game is killed while it plays. The next one must find the player's possessions as they were at one single
// moment. Both run as programs of their own: this test program, started again with one of the disabled tests.
using namespace Game;

namespace {

constexpr const char* folderVariable = "SUDDEN_END_FOLDER";
constexpr const char* player = "SuddenEnd.DISABLED_APlayerThrowsAndThrows";
constexpr const char* accountant = "SuddenEnd.DISABLED_AnotherGameCountsWhatIsLeft";

// Runs one of the disabled tests, which writes its lines to file descriptor 3.
class Program {
public:
    Program(const char* test, const std::string& folder)
    {
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        _process = fork();
        if (_process == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL); // it would play for ever if this program were killed
            dup2(ends[1], 3);
            setenv(folderVariable, folder.c_str(), 1);
            unsetenv("GTEST_TOTAL_SHARDS"); // else it may belong to another one, and nothing would run
            setenv("TEST_TMPDIR", folder.c_str(), 1); // a killed program leaves its temporary files
            std::string filter = fmt::format("--gtest_filter={}", test);
            freopen("/dev/null", "w", stdout);
            execl("/proc/self/exe", "tests", filter.c_str(), "--gtest_also_run_disabled_tests", nullptr);
            _exit(1);
        }
        close(ends[1]);
        _lines = fdopen(ends[0], "r");
    }
    ~Program()
    {
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
        fclose(_lines);
    }

    std::string ReadLine()
    {
        char line[200];
        return std::fgets(line, sizeof(line), _lines) ? line : "";
    }

private:
    pid_t _process;
    FILE* _lines;
};

void WriteLine(const std::string& line)
{
    EXPECT_EQ(write(3, line.data(), line.size()), ssize_t(line.size()));
}

struct AnyGame : BoardFixture {
    AnyGame() : BoardFixture("{}", std::getenv(folderVariable)) { SkipGames(); }
    void TestBody() override {}

    // Counts all that the player owns, including rewards that are still flying to him.
    std::string Count()
    {
        auto count = Game::ItemsHelper::GetItemsByType;
        int64_t money = Get<InventoryManager>().GetItemAmount(MoneyItem());
        int64_t dice = Get<GameDiceProgressManager>().Amount();
        int64_t inVan = count(Get<GameCommunityChestManager>().GetState()->Items, ItemType::Money);
        for (const OwedEntry& owed : Get<OwedItems>().GetState()->Owed) {
            (owed.VanDebits ? inVan : money) += count(owed.Items, ItemType::Money);
            dice += count(owed.Items, ItemType::Dice);
        }
        return fmt::format("{} throws: {} money, {} dice, {} in the van\n",
            Get<GamePlayManager>().GetState()->ThrowsCount, money, dice, inVan);
    }
};

}

TEST(SuddenEnd, DISABLED_APlayerThrowsAndThrows)
{
    for (AnyGame game;;) {
        if (game.states->Current() == GameState::Idle) {
            WriteLine(game.Count());
            game.Get<GamePlayButtonManager>().Press();
            game.Get<GamePlayButtonManager>().Release();
        }
        game.runtime.Step(0.05f);
    }
}

TEST(SuddenEnd, DISABLED_AnotherGameCountsWhatIsLeft)
{
    WriteLine(AnyGame().Count());
}

TEST(SuddenEnd, LeavesWhatOneMomentHasSeen)
{
    constexpr uint32_t mostTaps = 5, mostMoments = 100;
    std::vector<std::string> left;
    const char* wanted = std::getenv("SUDDEN_ENDS");
    std::mt19937 random(wanted ? std::random_device()() : 1);
    for (int32_t i = 0; i < (wanted ? atoi(wanted) : 4); ++i) {
        TemporaryRoot root;
        {
            Program game(player, root.path);
            for (uint32_t taps = 1 + random() % mostTaps; taps > 0; --taps)
                game.ReadLine();
            std::this_thread::sleep_for(std::chrono::milliseconds(random() % 100));
        }
        left.push_back(Program(accountant, root.path).ReadLine());
    }

    // The killed programs may have thrown more often than they were asked to.
    TemporaryRoot root;
    Program undisturbed(player, root.path);
    for (uint32_t moment = 0; moment < mostMoments && !left.empty(); ++moment)
        std::erase(left, undisturbed.ReadLine());
    EXPECT_THAT(left, testing::IsEmpty());
}
