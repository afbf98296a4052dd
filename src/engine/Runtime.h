#pragma once

#include "base/DateTime.h"
#include "base/Event.h"
#include "base/MainLoop.h"

namespace Engine {

class Display;
class Texture;

struct RuntimeOptions {
    bool manual = false;                // no display, and all clocks move only with `Step`
    std::string root;                   // folder for files and preferences; none: the user's own
    uint32_t seed = 0;                  // of chance that only looks depend on; 0: another one at each start
    int32_t width = 720, height = 1280; // of the screen, until a window tells its own
    std::string window;                 // its title; none: nothing is shown
};

// The engine at work. There is one at a time: whatever a program or a test does with scenes, it does while
// this lives. Its end tells the game to quit, destroys all objects with their hooks and leaves nothing
// behind.
//
//     Runtime runtime({.manual = true, .seed = 1});
//     runtime.Step(1 / 60.f);
class Runtime {
public:
    explicit Runtime(RuntimeOptions options = {});
    ~Runtime();
    static Runtime& Current();

    // Runs one frame, or none while the application is paused. With a running clock it lasts as long as it
    // really did.
    void Step(float seconds = 0);
    // The same, and waits until the next one is due.
    void StepInTime();
    // Frame after frame, until the application quits. `beforeEach` is called while it is paused, too.
    void Run(const std::function<void()>& beforeEach = [] {});
    void BringToFront(); // its window

    // The scene as it stands after the last frame.
    Texture TakePicture();

    Event<> AFTER_LATE;   // after every OnLateUpdate
    Event<> END_OF_FRAME; // when all is drawn

private:
    void NoticeSleep();

    struct Services : Tracked { // outlive the loop, because what it frees may still use them
        explicit Services(const RuntimeOptions& options);
        ~Services() override;
    };
    Services _services;
    MainLoop _loop;
    std::unique_ptr<Display> _display;
    DateTime _start; // by the clocks of the last frame
};

}
