/*
 * Starts a game with `FeaturesExtension` installed, at experience 10 unless the test asks for
 * another, and leaves the rest to `BoardFixture`.
 */
#pragma once

#include "features/Features.h"
#include "game/BoardFixture.h"

namespace Game {

// A `BoardFixture` with all features.
struct FeatureFixture : BoardFixture {
    explicit FeatureFixture(
        const char* queueSettings = "{}", std::string folder = {}, int32_t experience = 10)
        : BoardFixture(queueSettings, std::move(folder), experience,
              [](IContext& game) { game.Install<FeaturesExtension>(); })
    {}
};

}
