#pragma once

#include "engine/ui/LayoutGroup.h"

namespace Engine {

// Each child stands at the end of its share, and all shares are equal.
class StepRow : public LayoutGroup {
public:
    void ApplyLayout(Axis axis) override;

protected:
    LayoutSize Reckon(Axis axis) const override { return {}; }
};

// How full a bar is on which every step has an equal share, however many points it takes. The goals count
// from the beginning, as 40, 100, 160.
float PartOfSteps(int64_t points, std::span<const int64_t> goals);

}
