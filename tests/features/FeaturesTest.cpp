/*
 * Plays the game once for each entry of `allFeatures`, with that one left out, to show that the
 * others do not depend on it. `AllBut` installs the rest, and `GameWithout` builds the game on it
 * and throws the dice while closing the windows that open.
 */
#include "features/FeatureFixture.h"

using namespace Game;

namespace {

struct AllBut : IExtension {
    explicit AllBut(InstallFeature missing) : missing(missing) {}
    void Extend(IContext& game) override
    {
        for (InstallFeature install : allFeatures) {
            if (install != missing)
                install(game);
        }
    }
    InstallFeature missing;
};

struct GameWithout : BoardFixture {
    explicit GameWithout(InstallFeature missing)
        : BoardFixture(
              nullptr, {}, 10, [=](IContext& game) { game.Install(std::make_unique<AllBut>(missing)); })
    {}
    // The fixture is created by hand inside a test, and GoogleTest's base class is abstract
    // without this method.
    void TestBody() override {}

    void Throw(int32_t times)
    {
        auto& button = Get<GamePlayButtonManager>();
        auto& windows = Get<WindowsManager>();
        // At most 100 seconds of game time, so a game that hangs fails below instead of running
        // on. Open windows are closed once a second.
        for (int32_t step = 0; step < 1000 && times > 0; ++step) {
            if (states->Current() == GameState::Idle) {
                button.Press();
                button.Release();
                --times;
            }
            for (WindowId open : {windows.CurrentPopupId(), windows.CurrentWindowId()}) {
                if (step % 10 == 0 && windows.IsOpened(open))
                    windows.Close(open);
            }
            runtime.Step(0.1f);
        }
        EXPECT_EQ(times, 0);
    }
};

struct FeaturesTest : testing::TestWithParam<size_t> {};

}

// Any error in the log fails it. Windows open by themselves as they do for players.
TEST_P(FeaturesTest, TheGameCanDoWithoutIt)
{
    GameWithout game(allFeatures[GetParam()]);
    game.SkipGames();
    game.Throw(8);
    game.runtime.Step(24 * 3600); // to the next day
    game.Throw(8);
}

INSTANTIATE_TEST_SUITE_P(Each, FeaturesTest, testing::Range<size_t>(0, allFeatures.size()));
