#pragma once

#include "engine/assets/Build.h"
#include "sdk/overlay/Window.h"

namespace ZandorraSDK {

// Dots that come and go while something is under way.
class LoaderView : public Component {
public:
    SLOTS(Graphic, dots, 3);

    void OnEnable() override;
    void OnDisable() override;
};

Part<LayoutRect> BuildLoader(Build& b, const Place& place, const Color& color);

// Covers the page with such dots.
class LoadingWindow : public Window {
public:
    SLOT(LoaderView, loader);
};

void BuildLoadingWindow(Build& b);

}
