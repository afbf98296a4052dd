#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/SafeArea.h"
#include "sdk/overlay/Window.h"

namespace Engine {
class Build;
}

namespace ZandorraSDK {

// The canvas of an overlay, on which its windows lie. It covers the game.
class CanvasWindow : public Window {
public:
    Event<> ESCAPE; // the back key
    Event<> TAPPED; // anywhere, while the cover is shown

    SLOT(SafeArea, safeArea);
    SLOT(LayoutRect, room); // for header and body
    SLOT(LayoutRect, header);
    SLOT(LayoutRect, body); // all between the header and the keyboard on the screen
    SLOT(LayoutRect, services);
    SLOT(Button, quit);
    SLOT(Image, blackScreen); // hidden; for a state that wants to show nothing else
    SLOT(LayoutRect, cover); // hidden; keeps touches from everything else

    Ref<LayoutRect> ContainerFor(WindowType windowType) const;
    void SetHeaderHeight(float height);

    void OnCreate() override;
    void OnSizeChanged() override;
    void Tap() { TAPPED.Invoke(); }
    void OnUpdate() override;
    void OnLateUpdate() override;
};

void BuildCanvas(Build& b, CanvasWindow& view);

}
