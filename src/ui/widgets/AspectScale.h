#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/LayoutGroup.h"

namespace Game {

// Makes what is in a window smaller on low screens, and lets it cover the same place. No feature uses it;
// templates fit themselves to the screen with the words of `LongPhones.h`.
class AspectScaleByChangeHeight : public Component {
public:
    using Needs = LayoutRect;

    float startHeight = 1920; // of the screen on which it has its first scale
    float startScale = 1;
    float maxScale = 1;

    void CalculateContentScale(float screenHeight);
};

// Makes a container so small that its grid fits into it. No feature uses it; use `FittedGrid`.
class AspectScaleForGrid : public Component {
public:
    using Needs = LayoutRect;

    SLOT(Grid, grid);
    float startScale = 1;
    float maxScale = 1;

    void CalculateGridContentScale();
};

}
