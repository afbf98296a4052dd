#pragma once

#include "base/DateTime.h"
#include "base/Event.h"
#include "engine/platform/Culture.h"

namespace Engine {

enum class DevicePlatform { Other, Android, Ios };
enum class ReleaseStage { Develop, Stage, Production };

// What is decided when the program is built.
struct BuildInfo {
    std::string version = "1.0.0"; // in tests; a program has the one in CMakeLists.txt
    std::string bundleId = "game.board";
    std::string engineName = "Engine";
    std::string engineVersion = "1.0";
    ReleaseStage stage = ReleaseStage::Production;
    DevicePlatform reportedPlatform = DevicePlatform::Android; // what servers are told
};

// Wishes about drawing. A desktop's window waits for the screen and keeps it on in any case.
struct FramePace {
    int32_t framesPerSecond = 60;
    int32_t verticalSync = 1; // screen refreshes per frame; 0: it does not wait for them
    bool keepsScreenOn = false;
};

// The running program, and what the device asks of it.
namespace App {

inline constexpr bool isEditor = false;
inline constexpr DevicePlatform platform = DevicePlatform::Other; // selects the harmless variant everywhere

inline Event<bool> PAUSE;     // true: no frames run from now on; false: they go on
inline Event<TimeSpan> SLEPT; // a computer falls asleep without a pause, and has woken up after that time
inline Event<bool> FOCUS;
inline Event<> QUIT; // the last moment to save something
inline Event<> LOW_MEMORY;
// The player's answer to the device's question for consent, by the device's own code.
inline Event<int32_t> TRACKING_ANSWERED;
inline Event<std::string> LINK_ACTIVATED;
inline Event<const std::string&> FILE_DROPPED; // the path of a file that was dropped onto the window

BuildInfo& Build();
Culture& GetCulture();
FramePace& Pace();

// Told by the window, or by a test. Repetitions are ignored, so every resume has its pause.
void InjectPause(bool isPaused);
void InjectFocus(bool hasFocus);
void InjectLowMemory();
void InjectFile(const std::string& path);
void InjectQuit();
bool IsPaused();
bool HasFocus();

// Asks for the end, which comes after the current frame. The first call decides on the program's exit code: 0
// for success.
void Quit(int32_t exitCode = 0);
bool IsQuitting();
int32_t ExitCode();

// A link from outside that started the program or reached it later. Whoever has followed it takes it away.
void ActivateLink(const std::string& link);
std::string& LastLink();
std::string& InstallReferrer();

// A JSON file whose values replace those of the game's own settings. May be empty.
std::string& SettingsFile();

// Shows a web page or a store entry outside the game; other addresses are refused. Without a window they are
// only noted. "content://pages/terms" is `pages/terms.html` of the program's own content.
bool OpenUrl(const std::string& address);
const std::vector<std::string>& OpenedUrls();

std::string Clipboard();
void SetClipboard(const std::string& text);

void Reset();

}

}
