#pragma once

#include "base/Rect.h"

namespace Engine {

enum class ScreenOrientation {
    Portrait = 1,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation
};

// The area on which the game draws, in pixels. Screen points count from the lower left corner.
namespace Screen {

int32_t Width();
int32_t Height();
float Dpi();
bool IsWide(); // wider than high, as on a desktop
Rect Area();   // all of it

// How the game is held. A desktop's window is upright or wide, and stays so until somebody changes it: the
// player at any time, or the game by asking for another orientation once. None ever turns by itself.
ScreenOrientation Orientation();
void SetOrientation(ScreenOrientation orientation);
bool TakeTurn(); // for the window: whether it shall turn now

// The part that no notch and no rounded corner covers.
Rect SafeArea();

// Told by the window, or by a test. A size below one pixel counts as one. The whole screen becomes safe.
void Inject(int32_t width, int32_t height, float dpi = 320);
void InjectSafeArea(const Rect& area);

void Reset();

}

}
