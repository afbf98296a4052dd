#include "app/states/AppStateManager.h"

namespace Game {

// Whether a switch is allowed. Once the end has begun nothing can stop it.
bool AppStateManager::MayFollow(const AppState& next) const
{
    return next == AppState::Dispose || !Current().Any(AppState::Restart, AppState::Dispose);
}

}
