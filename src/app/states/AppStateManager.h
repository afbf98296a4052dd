#pragma once

#include "app/states/AppState.h"
#include "app/states/StateManager.h"

namespace Game {

// Leads the application from the first frame to the lobby, and back from every trouble. Whoever puts the game
// together says what happens in each state.
class AppStateManager final : public StateManager<AppState> {
public:
    using StateManager::Map;

private:
    bool MayFollow(const AppState& next) const override;
};

}
