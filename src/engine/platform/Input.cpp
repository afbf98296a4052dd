/*
 * Injected events are queued as closures and reach the state only in `BeginFrame`, which first
 * clears what belonged to the old frame and then runs them in order until one answers false. The
 * refused event stays in front and holds back whatever follows, also events of other kinds, so
 * that their order is kept. Nothing here locks, so injecting, asking and `BeginFrame` belong on
 * one thread.
 */
#include "engine/platform/Input.h"

#include "base/Find.h"

#include <deque>

namespace Engine::Input {

namespace {

struct KeyState {
    bool isHeld = false;
    bool hasChanged = false; // in this frame
    bool isTyped = false;
};

struct State {
    // What is yet to happen. Each answers whether it could happen in this frame; if not, it and all later
    // ones wait for the next.
    std::deque<std::function<bool()>> coming;

    std::vector<Touch> touches;
    std::optional<int64_t> primaryFinger; // until it is lifted
    Pointer pointer;
    float wheel = 0, sidewaysWheel = 0;
    std::array<KeyState, size_t(Key::Count)> keys;
    std::string typed;
    bool multiTouch = true;
    ScreenKeyboard keyboard;
};
State state;

bool BeginTouch(int64_t finger, Vec2 position)
{
    bool isFirst = state.touches.empty();
    // A touch listed beside ended ones would not become the primary finger, so it waits until
    // `BeginFrame` has erased them.
    if (!isFirst && std::ranges::all_of(state.touches, &Touch::IsOver))
        return false; // in the next frame it is the first one
    // True uses the event up, so this finger is never listed; `ChangeTouch` then drops its moves
    // and its end as those of an unknown finger.
    if (!isFirst && !state.multiTouch)
        return true;

    if (isFirst) {
        state.primaryFinger = finger;
        state.pointer = {.position = position, .wentDown = true, .isHeld = true};
    }
    state.touches.push_back({.finger = finger, .position = position});
    return true;
}

void MoveTouch(Touch& touch, Vec2 position)
{
    if (position == touch.position)
        return;
    // Several moves in one frame add up: from x 10 to 14 and on to 17 gives a delta of 7. A touch
    // that has just begun keeps its phase, or nobody would see it begin.
    touch.delta += position - touch.position;
    touch.position = position;
    if (touch.phase == TouchPhase::Stationary)
        touch.phase = TouchPhase::Moved;
    if (touch.finger == state.primaryFinger)
        state.pointer.position = position;
}

bool EndTouch(Touch& touch, TouchPhase phase)
{
    // The end waits for the next frame, in which `BeginFrame` has made the touch stationary.
    if (touch.phase == TouchPhase::Began)
        return false;
    touch.phase = phase;
    if (touch.finger == state.primaryFinger) {
        state.pointer.isHeld = false;
        state.pointer.wentUp = true;
        // Fingers still down don't take over: a new primary one is chosen only when no touch is
        // listed.
        state.primaryFinger.reset();
    }
    return true;
}

bool ChangeTouch(int64_t finger, TouchPhase phase, Vec2 position)
{
    auto* touch = FindBy(state.touches, &Touch::finger, finger);
    bool begins = phase == TouchPhase::Began;
    if (!touch)
        return !begins || BeginTouch(finger, position);
    // A finger number used again while its old touch is still listed must wait for the erasing;
    // late moves and ends are dropped.
    if (touch->IsOver())
        return !begins;

    // Where the end is refused, the move has already counted in this frame. The retry finds the
    // same position and adds nothing.
    MoveTouch(*touch, position);
    // This relies on the order of `TouchPhase`, where Ended and Cancelled come last.
    return phase < TouchPhase::Ended || EndTouch(*touch, phase);
}

bool ChangeKey(Key key, bool isDown)
{
    KeyState& held = state.keys[size_t(key)];
    if (held.isHeld != isDown) {
        // A key changes once per frame at most: pressed and released at once, it is held in this
        // frame and released in the next.
        if (held.hasChanged)
            return false;
        held = {.isHeld = isDown, .hasChanged = true};
    }
    // For a key already held this is all that a repetition changes, so `IsTyped` is true again
    // while `WentDown` stays false.
    held.isTyped |= isDown;
    if (isDown && key == Key::Backspace)
        state.typed += '\b';
    if (isDown && key == Key::Return)
        state.typed += '\n';
    return true;
}

void Come(std::function<bool()> event)
{
    state.coming.push_back(std::move(event));
}

}

const std::vector<Touch>& Touches()
{
    return state.touches;
}

const Pointer& PrimaryPointer()
{
    return state.pointer;
}

float Wheel()
{
    return state.wheel;
}

float SidewaysWheel()
{
    return state.sidewaysWheel;
}

static bool IsNew(const KeyState& key)
{
    return key.isHeld && key.hasChanged;
}

bool WentDown(Key key)
{
    return IsNew(state.keys[size_t(key)]);
}

bool AnyKeyWentDown()
{
    return std::ranges::any_of(state.keys, IsNew);
}

bool IsTyped(Key key)
{
    return state.keys[size_t(key)].isTyped;
}

bool IsHeld(Key key)
{
    return state.keys[size_t(key)].isHeld;
}

bool AnyKey()
{
    return !state.touches.empty() || std::ranges::any_of(state.keys, &KeyState::isHeld);
}

std::string_view TypedText()
{
    return state.typed;
}

void SetMultiTouch(bool allowed)
{
    state.multiTouch = allowed;
}

ScreenKeyboard& Keyboard()
{
    return state.keyboard;
}

void InjectTouch(int64_t finger, TouchPhase phase, Vec2 position)
{
    Come([=] { return ChangeTouch(finger, phase, position); });
}

void InjectPointer(Vec2 position)
{
    // While the pointer is held, its position follows the primary touch alone.
    Come([=] {
        if (!state.pointer.isHeld)
            state.pointer.position = position;
        return true;
    });
}

void InjectWheel(float turns, float sideways)
{
    Come([=] {
        state.wheel += turns;
        state.sidewaysWheel += sideways;
        return true;
    });
}

void InjectKey(Key key, bool isDown)
{
    Come([=] { return ChangeKey(key, isDown); });
}

void InjectText(std::string_view text)
{
    Come([text = std::string(text)] {
        state.typed += text;
        return true;
    });
}

void BeginFrame()
{
    // Ended touches must go before the loop below, which would make them stationary and so bring
    // them back.
    std::erase_if(state.touches, &Touch::IsOver);
    for (Touch& touch : state.touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = {};
    }
    for (KeyState& key : state.keys)
        key.hasChanged = key.isTyped = false;
    state.pointer.wentDown = state.pointer.wentUp = false;
    state.wheel = state.sidewaysWheel = 0;
    state.typed.clear();

    while (!state.coming.empty() && state.coming.front()())
        state.coming.pop_front();
}

void Reset()
{
    state = {};
}

}
