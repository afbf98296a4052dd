#pragma once

#include "base/Vector.h"

namespace Engine {

class Runtime;

// Plays as a finger would and tells what there is to see, without a display. Points are pixels from the lower
// left.
class TestDriver {
public:
    explicit TestDriver(Runtime& runtime, float frameSeconds = 1 / 60.f)
        : _runtime(runtime),
          _frameSeconds(frameSeconds)
    {}

    void Steps(int32_t count = 1);
    // False when it hasn't come true in that time.
    bool Until(const std::function<bool()>& condition, float maxSeconds = 10);

    void Tap(Vec2 point);
    void TapAbout(int32_t number); // one of many taps all over an upright screen, for numbers from 0 on
    void Drag(Vec2 from, Vec2 to, int32_t frames = 10);
    // Taps the first thing with this name, or else with this text on it; of a row the button in it. False,
    // with a line in the log, when there is none, or when something else lies on top of it.
    bool Press(std::string_view nameOrCaption);

    // What the player can read, from the back to the front.
    std::vector<std::string> VisibleTexts() const;
    // All objects with their components and plain values.
    std::string DumpTree() const;
    void WritePng(const std::string& file) const;

private:
    Runtime& _runtime;
    float _frameSeconds;
};

}
