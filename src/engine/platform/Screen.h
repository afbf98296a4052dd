#pragma once

#include "base/Rect.h"

namespace Engine {

enum class Orientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, Automatic };

// The rotations that the player may turn the device to. A wish: no window acts on it.
struct AllowedRotations {
    bool portrait = true;
    bool portraitUpsideDown = false;
    bool landscapeLeft = false;
    bool landscapeRight = false;
};

// What the game draws on, in pixels. Screen points count from the lower left corner.
namespace Screen {

int32_t Width();
int32_t Height();
float Dpi();
Rect Area(); // all of it

// The part that no notch and no rounded corner covers.
Rect SafeArea();

Orientation GetOrientation();
void SetOrientation(Orientation orientation);
AllowedRotations& Rotations();

// Told by the window, or by a test. A size below one pixel counts as one. The whole screen becomes safe.
void Inject(int32_t width, int32_t height, float dpi = 320);
void InjectSafeArea(const Rect& area);

void Reset();

}

}
