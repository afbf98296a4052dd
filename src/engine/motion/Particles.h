#pragma once

#include "engine/motion/MotionLoop.h"
#include "engine/scene/Visual.h"

#include "base/Color.h"
#include "base/Vector.h"

namespace Engine {

// Sparks or smoke, in space or on a canvas. Until an artist supplies any, a few dots fly apart and fade.
class Particles : public Visual, public MotionPlayer {
public:
    Color color{1, 0.9f, 0.5f};
    float length = 1; // seconds
    bool isLooping = false;
    bool playsAtOnce = false; // whenever it becomes active

    void Play(); // goes on if it is playing
    void Stop();
    void Restart();
    bool IsPlaying() const { return _isPlaying; }

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void AddTo(SolidPainter& painter) const override;
    const std::vector<Property>& Properties() const override;

private:
    void PlayFrame(float seconds) override;

    float _time = 0;
    int64_t _frame = 0; // in which it began
    bool _isPlaying = false;
};

// Coloured paper that falls along both sides of its rectangle.
class Confetti : public Visual {
public:
    void AddTo(SolidPainter& painter) const override;
};

// The line that a moving thing draws behind itself.
class Trail : public Visual {
public:
    Color color;
    float time = 0.5f; // seconds until a piece of it has faded

    void OnLateUpdate() override;
    void OnDisable() override { _points.clear(); }
    void AddTo(SolidPainter& painter) const override;

private:
    struct Point {
        Vec3 position;
        double time;
    };
    std::vector<Point> _points; // the oldest first
};

}
