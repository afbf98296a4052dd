/*
 * Lengths for pages that follow the height of the phone's safe area.
 */
#include "engine/assets/LongPhones.h"

#include "base/Numbers.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {

Place Placement::Upright(float width)
{
    return Place{.anchorMin = {0.5f, 0}, .anchorMax = {0.5f, 1}}.Sized(width, 0);
}

float Placement::Tall(float usual, float longest)
{
    constexpr float low = 1920, high = 2400;
    float height = Canvas::SizeOnScreen().y * Screen::SafeArea().Size().y / Screen::Area().Size().y;
    // A height of 2160 lies halfway, so Tall(100, 200) gives 150.
    return Lerp(usual, longest, (height - low) / (high - low));
}

}
