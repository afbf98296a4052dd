#pragma once

#include "base/Namespaces.h"

namespace Base {

// How a motion gathers speed (In), loses it (Out), or both.
enum class Ease {
    // clang-format off
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InBack, OutBack, InOutBack,
    InElastic, OutElastic, InOutElastic,
    // clang-format on
};

inline constexpr Ease defaultEase = Ease::OutQuad;

// The way covered after a part of the time. Exactly 0 and 1 at the ends; back and elastic leave that range
// in between.
float Apply(Ease ease, float time);

}
