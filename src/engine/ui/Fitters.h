#pragma once

#include "engine/ui/Layout.h"

#include <limits>

namespace Engine {

// Makes its rectangle as large as what is in it wants.
class SizeFitter : public Component, public LayoutController {
public:
    using Needs = LayoutRect;
    enum class Fit : uint8_t { None, Minimum, Preferred };

    void SetFit(Axis axis, Fit fit);
    void SetMaximum(Axis axis, float size);

    void OnEnable() override;
    void ApplyLayout(Axis axis) override;
    bool SetsOwnSize() const override { return true; }

private:
    Fit _fits[2]{};
    float _maximum[2]{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
};

// Keeps the width a multiple of the height.
class AspectFitter : public Component, public LayoutController {
public:
    using Needs = LayoutRect;
    enum class Mode : uint8_t {
        None,
        WidthSetsHeight,
        HeightSetsWidth,
        FitInParent,    // as large as it can be inside
        EnvelopeParent, // as small as it can be around
    };

    void SetMode(Mode mode);
    void SetRatio(float ratio);

    void OnEnable() override;
    void ApplyLayout(Axis axis) override;
    bool SetsOwnSize() const override { return true; }

private:
    Mode _mode = Mode::None;
    float _ratio = 1;
};

}
