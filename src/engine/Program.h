#pragma once

#include "base/Vector.h"

namespace Engine {

// What the program was asked to do on its command line.
struct ProgramOptions {
    std::string link;     // from outside, which the game follows
    std::string data;     // folder for what is saved; none: the user's own
    std::string settings; // a JSON file whose values replace those of the game's own settings
    std::string reminder; // a notification, as JSON, which is shown first; the game follows if it is clicked
    bool wantsHelp = false;

    // No display, and 60 frames to each second of the game, however long they take. With settings it keeps to
    // real time, because they may name servers, which have clocks of their own.
    bool isHeadless = false;
    int32_t width = 720, height = 1280;
    int32_t frames = 0; // after which it ends; 0: never
    struct Tap {
        Vec2 place; // from the lower left
        int32_t frame = 0;
    };
    std::vector<Tap> taps;
    std::string picture; // a PNG file for the last frame

    static constexpr std::string_view usage = R"(Options:
  LINK                 open the game through this link
  --data FOLDER        keep what is saved there, not in the user's own folder
  --settings FILE      replace the game's settings by those in this JSON file
  --headless           play without a display, as fast as it goes; with --settings in real time:
    --size 720x1280    of its screen
    --frames 300       end after so many frames
    --tap 360,200@120  touch this place, counted from the lower left, in frame 120; may be given several times
    --png FILE         write what the last frame shows; without --frames that is number 60
  -h, --help           list these options
)";

    // Throws when there is something that it doesn't know.
    static ProgramOptions Read(std::span<const char* const> arguments);
};

// Runs a game to its end and answers the program's exit code. `start` is called once the engine works.
int RunProgram(
    int count, const char* const* arguments, const std::string& title, const std::function<void()>& start);

}
