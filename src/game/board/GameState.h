/*
 * Names the board's states as constants of one type, each with a text and a number.
 */
#pragma once

#include "framework/states/State.h"

namespace Game {

// What the board is doing.
struct GameState : State {
    using State::State;
    // Only declared here, since GameState is incomplete inside its own body; the inline
    // definitions below can stand in a header without clashing.
    static const GameState None, Load, Init, Show, Idle, Turn, City, GoIdle, Dispose;
};

inline constexpr GameState GameState::None{"none", -1};
inline constexpr GameState GameState::Load{"load", 1};
inline constexpr GameState GameState::Init{"init", 2};
inline constexpr GameState GameState::Show{"show", 3};
inline constexpr GameState GameState::Idle{"idle", 4}; // waits for the player
inline constexpr GameState GameState::Turn{"turn", 5};
inline constexpr GameState GameState::City{"city", 6};
inline constexpr GameState GameState::GoIdle{"goidle", 7};
inline constexpr GameState GameState::Dispose{"dispose", 8};

}
