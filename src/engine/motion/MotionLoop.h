#pragma once

#include "base/Namespaces.h"

#include <set>

namespace Engine {

// A component that plays by itself, in its own step of the frame.
class MotionPlayer {
protected:
    MotionPlayer();
    MotionPlayer(const MotionPlayer&) : MotionPlayer() {}
    ~MotionPlayer();

private:
    friend class MotionLoop;
    virtual void PlayFrame(float seconds) = 0;
};

// In each frame, the loop moves everything that moves by itself.
class MotionLoop {
public:
    static MotionLoop& Get();

    void Run(); // tweens first
    void Clear();

    // Content that is missing is skipped, and told once for each text.
    void WarnOnce(std::string text);

private:
    friend class MotionPlayer;
    std::vector<MotionPlayer*> _players;
    std::set<std::string> _warnings;
};

}
