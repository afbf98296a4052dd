#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/LayoutGroup.h"

namespace Game {

// Makes what is in a window smaller on low screens, and lets it cover the same place.
class AspectScaleByChangeHeight : public Component {
public:
    using Needs = LayoutRect;

    float startHeight = 1920; // of the screen on which it has its first scale
    float startScale = 1;
    float maxScale = 1;

    void CalculateContentScale(float screenHeight);
};

// Makes a container so small that its grid fits into it.
class AspectScaleForGrid : public Component {
public:
    using Needs = LayoutRect;

    SLOT(Grid, grid);
    float startScale = 1;
    float maxScale = 1;

    void CalculateGridContentScale();
};

}
