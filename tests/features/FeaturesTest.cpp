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
              "{}", {}, 10, [=](IContext& game) { game.Install(std::make_unique<AllBut>(missing)); })
    {}
    void TestBody() override {}
};

struct FeaturesTest : testing::TestWithParam<size_t> {};

}

// Any error in the log fails it.
TEST_P(FeaturesTest, TheGameCanDoWithoutIt)
{
    GameWithout game(allFeatures[GetParam()]);
    game.SkipGames();
    auto& button = game.Get<GamePlayButtonManager>();
    int32_t throws = 0;
    for (int32_t step = 0; step < 1000 && throws < 8; ++step) {
        if (game.states->Current() == GameState::Idle) {
            button.Press();
            button.Release();
            ++throws;
        }
        game.runtime.Step(0.1f);
    }
    EXPECT_EQ(throws, 8);
}

INSTANTIATE_TEST_SUITE_P(Each, FeaturesTest, testing::Range<size_t>(0, allFeatures.size()));
