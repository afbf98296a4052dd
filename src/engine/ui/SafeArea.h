#pragma once

#include "engine/ui/LayoutRect.h"

namespace Engine {

// Keeps its object clear of notches and rounded corners. The parent covers the whole screen.
class SafeArea : public Component {
public:
    using Needs = LayoutRect;

    void OnEnable() override { Fit(); }
    void OnUpdate() override { Fit(); }

private:
    void Fit();
};

}
