/*
 * Checks which play strategy is advised for a given stock of dice, multiplier and target, and that
 * the metrics behind it print the expected figures.
 */
#include "shared/board/EventPointsHelper.h"

#include "shared/samples/BoardTestData.h"

#include <gtest/gtest.h>

using namespace Shared::Board;

TEST(EventPointsHelper, ChoosesWhatToAimAt)
{
    GameConfig config = Shared::Samples::EngineTestData::GetConfig();
    config.EventPoints.Edit().TvLimit = 3;
    config.EventPoints.Edit().PotLimit = 0.9f;
    // 12 dice at multiplier 5 are 2 games, below the TvLimit of 3, so event points are ignored; 15
    // dice make 3 games, which is enough. In group 2 a chance of 4/36 prints as 0.111 and half of
    // it as 0.0556. A pot of 1 meets the PotLimit of 0.9, while 0.75 calls for more dice.
    struct Case {
        int64_t dices;
        int32_t multiplier;
        int32_t targetGroup;
        int64_t targetPoints;
        PlayStrategyType strategy;
        std::string metrics;
    };
    // 36 cells, 4 of them with 3 points, 4 dark scams that pay 5 for every other game.
    for (const Case& test : {Case{12, 5, 4, 0, PlayStrategyType::IgnoreEventPoints, "TG4. Nat:2, TvLimit:3"},
             Case{15, 5, 4, 0, PlayStrategyType::Default, "TG4. Nat:3, TvLimit:3"},
             Case{100, 2, 2, 100, PlayStrategyType::Default,
                 "TG2Ext. Np:50, nat:50, prbc:0.11111111, pobc:3, pracbh:0, bhp:0, pracsd:0.055555556, sdp: "
                 "5, pot: 1"},
             Case{100, 2, 2, 200, PlayStrategyType::IncreaseDices,
                 "TG2Ext. Np:50, nat:50, prbc:0.11111111, pobc:3, pracbh:0, bhp:0, pracsd:0.055555556, sdp: "
                 "5, pot: 0.75"},
             Case{100, 0, 2, 200, PlayStrategyType::Default, ""},
             Case{100, 2, 3, 200, PlayStrategyType::Default, ""}}) {
        EventPointsHelperMetrics metrics;
        EXPECT_EQ(EventPointsHelper::GetStrategyType(config, test.dices, test.multiplier, test.targetGroup,
                      test.targetPoints, 0.5f, metrics),
            test.strategy);
        // A multiplier of 0 or a target group of 3 fills neither metric, yet Dices is set in every
        // case.
        EXPECT_EQ(metrics.TG2   ? metrics.TG2->ToString()
                  : metrics.TG4 ? metrics.TG4->ToString()
                                : "",
            test.metrics);
        EXPECT_EQ(metrics.Dices, test.dices);
    }
}
