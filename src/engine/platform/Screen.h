#pragma once

#include "base/Rect.h"

namespace Engine {

// The area on which the game draws, in pixels. Screen points count from the lower left corner.
namespace Screen {

int32_t Width();
int32_t Height();
float Dpi();
bool IsWide(); // wider than high, as on a desktop
Rect Area();   // all of it

// The part that no notch and no rounded corner covers.
Rect SafeArea();

// Told by the window, or by a test. A size below one pixel counts as one. The whole screen becomes safe.
void Inject(int32_t width, int32_t height, float dpi = 320);
void InjectSafeArea(const Rect& area);

void Reset();

}

}
