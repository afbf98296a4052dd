#pragma once

#include "base/SecureRandom.h"
#include "ui/windows/WindowId.h"

namespace Game {

// What a window is opened with, and what it brings its answer home in. Each window has a record of its own,
// derived from the one that names it:
//
//     struct RateUsData : WindowData<WindowId::RateUsWindow> {
//         int32_t Stars = 0; // what the player gave
//     };
//
// `WindowData<>` is what all of them have in common.
template <WindowId id = WindowId::Undefined> struct WindowData;

template <> struct WindowData<> {
    virtual ~WindowData() = default;

    std::string OpenId = NewGuid(); // of this one opening, for purchases and analytics
    bool AutoShow = false;          // opened by the game, not by the player
    bool AutoStart = false;         // by a check of the windows queue

    // Called when the window and all that it leads to are over. Whoever opens it with `UseChainCallback`
    // waits for that instead of its closing.
    std::function<void()> OnChainFinished;
    bool UseChainCallback = false;

    // Of the queue that showed it.
    std::string Group;
    std::optional<int64_t> GroupPriority, WindowPriority;
};

template <WindowId id> struct WindowData : WindowData<> {
    static constexpr WindowId Id = id;
};

}
