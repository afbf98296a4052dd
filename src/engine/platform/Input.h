#pragma once

#include "base/Vector.h"

namespace Engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    static constexpr int64_t mouse = -1;

    int64_t finger = 0; // the same from beginning to end, or the mouse
    TouchPhase phase = TouchPhase::Began;
    Vec2 position{}; // in screen points
    Vec2 delta{};    // since the last frame

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

enum class Key : uint8_t {
    Escape, // also the phone's back key
    Return,
    Backspace,
    Delete,
    Tab,
    Space,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Shift,
    Control,
    SelectAll, // Ctrl with A, C, X and V
    Copy,
    Cut,
    Paste,
    Other, // any key without a name here
    Count
};

// What the player's hands do, as it stands in this frame. A mouse button is a touch.
namespace Input {

// All touches, in order of their beginning. One that ends is still listed in the frame in which it does.
const std::vector<Touch>& Touches();

// The first finger, or the mouse, which has a position also while no button is pressed.
struct Pointer {
    Vec2 position{};
    bool wentDown = false;
    bool isHeld = false;
    bool wentUp = false;
};
const Pointer& PrimaryPointer();

// Turns of the wheel in this frame; positive is away from the player.
float Wheel();
float SidewaysWheel(); // tilted, or a swipe on a trackpad; positive is to the right

bool WentDown(Key key);
bool AnyKeyWentDown();
bool IsTyped(Key key); // the same, and each time that a key held down repeats itself
bool IsHeld(Key key);
bool AnyKey(); // held, touches included

// The text that was typed for a text field in this frame, in UTF-8, repetitions included. Backspace stands in
// it as '\b', Return as '\n'.
std::string_view TypedText();

// Without it a finger is only seen while no other one touches.
void SetMultiTouch(bool allowed);

// The keyboard on the screen, for layouts that make room for it.
struct ScreenKeyboard {
    bool isVisible = false;
    float height = 0;
};
ScreenKeyboard& Keyboard();

// The window and tests tell what happens; it shows from the next frame on. What is too quick for one frame,
// such as a tap that begins and ends at once, is spread over several, so that nobody misses a part of it.
void InjectTouch(int64_t finger, TouchPhase phase, Vec2 position);
void InjectPointer(Vec2 position); // the mouse without a button
void InjectWheel(float turns, float sideways = 0);
void InjectKey(Key key, bool isDown); // a key held down may repeat its going down
void InjectText(std::string_view text);

// Called by the engine at the start of each frame.
void BeginFrame();
void Reset();

}

}
