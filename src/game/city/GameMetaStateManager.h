#pragma once

#include "app/states/StateManager.h"

namespace Game {

// Where the player is on the way to the city and back.
struct MetaState : State {
    using State::State;
    static const MetaState None, Init, GoToCity, City, ReturnToBoard, Dispose;
};

inline constexpr MetaState MetaState::None{"none", -1};
inline constexpr MetaState MetaState::Init{"init", 0};
inline constexpr MetaState MetaState::GoToCity{"goToCity", 1};
inline constexpr MetaState MetaState::City{"city", 2};
inline constexpr MetaState MetaState::ReturnToBoard{"returnToBoard", 3};
inline constexpr MetaState MetaState::Dispose{"dispose", 4};

// Announces where the player is. `GameCityState` changes it.
class GameMetaStateManager final : public StateManager<MetaState> {};

}
