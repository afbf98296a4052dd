#pragma once

#include "devtools/TapCode.h"
#include "devtools/cheats/Cheat.h"
#include "devtools/cheats/CommandSummary.h"
#include "framework/Manager.h"
#include "ui/windows/WindowData.h"

namespace ZandorraSDK {
class ITimer;
}

namespace Game {

class Cheats;
class RpcManager;
class WindowsManager;

// Knows all cheats, and opens the panel when the four quarters of the screen are tapped clockwise.
class CheatManager final : public Manager {
public:
    // --- What the parts of the game add

    struct Opener {
        CheatPlace Place;
        std::function<void()> Open;
    };

    std::vector<Cheats*> Parts;
    std::map<WindowId, Opener> Openers;               // openers of windows that have to be told what to show
    std::map<std::string, std::string (*)()> Schemas; // descriptions of remote configurations, by their names

    // --- What the panel does with it

    std::vector<Cheat> GetCheats() const; // only those that work in this game

    // Uses the row that the command names, with what stands behind its name: "/set money 500". The stroke may
    // be missing.
    void Run(std::string_view command) const;
    std::vector<CommandSummary> GetCommands() const; // all that `Run` understands

    void Close();

protected:
    void Initialize() override;

private:
    void OnTick();

    TapCode _code{{{0, 1}, {1, 1}, {1, 0}, {0, 0}}};

    Inject<ITimer> _timer{this};
    Inject<RpcManager> _rpc{this};
    Inject<WindowsManager> _windows{this};
};

}
