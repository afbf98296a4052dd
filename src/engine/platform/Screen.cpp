/*
 * Keeps the size, density and safe area last told, and derives the orientation from the shape and
 * the game's wish. A wish never changes the size itself; it may raise a flag, which `TakeTurn`
 * hands out once.
 */
#include "engine/platform/Screen.h"

namespace Engine::Screen {

namespace {

struct State {
    int32_t width = 720;
    int32_t height = 1280;
    float dpi = 320;
    Rect safeArea{0, 0, 720, 1280};
    ScreenOrientation wanted = ScreenOrientation::AutoRotation;
    bool shallTurn = false;
};
State state;

}

int32_t Width()
{
    return state.width;
}

int32_t Height()
{
    return state.height;
}

bool IsWide()
{
    return state.width > state.height;
}

float Dpi()
{
    return state.dpi;
}

Rect Area()
{
    return {0, 0, static_cast<float>(state.width), static_cast<float>(state.height)};
}

ScreenOrientation Orientation()
{
    using enum ScreenOrientation;
    // The wish only chooses between the two orientations of the present shape: at 720 by 1280,
    // LandscapeRight still gives Portrait.
    if (IsWide())
        return state.wanted == LandscapeRight ? LandscapeRight : LandscapeLeft;
    return state.wanted == PortraitUpsideDown ? PortraitUpsideDown : Portrait;
}

void SetOrientation(ScreenOrientation orientation)
{
    using enum ScreenOrientation;
    state.wanted = orientation;
    // A wish that the shape already meets withdraws an earlier turn; AutoRotation leaves it
    // pending.
    if (orientation != AutoRotation)
        state.shallTurn = (orientation == LandscapeLeft || orientation == LandscapeRight) != IsWide();
}

bool TakeTurn()
{
    return std::exchange(state.shallTurn, false);
}

Rect SafeArea()
{
    return state.safeArea;
}

void Inject(int32_t width, int32_t height, float dpi)
{
    state.width = std::max(width, 1);
    state.height = std::max(height, 1);
    state.dpi = dpi;
    // This replaces an injected safe area, so `InjectSafeArea` has to come after `Inject`.
    state.safeArea = Area();
}

void InjectSafeArea(const Rect& area)
{
    state.safeArea = area;
}

void Reset()
{
    state = {};
}

}
