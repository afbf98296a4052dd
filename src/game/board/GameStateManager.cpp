/*
 * Maps the board's states to the classes that run them, and ends the running one when the
 * application goes anywhere but the lobby or an offline game. Interlude lets listeners put in
 * actions: it asks them turn by turn and runs what they give one after another, beside the current
 * state.
 */
#include "game/board/GameStateManager.h"

#include "app/states/AppStateManager.h"
#include "base/Waits.h"
#include "game/board/states/BoardStates.h"

namespace Game {

GameStateManager::GameStateManager()
{
    Map<GameLoadState>(GameState::Load);
    Map<GameInitState>(GameState::Init);
    Map<GameShowState>(GameState::Show);
    Map<GameIdleState>(GameState::Idle);
    Map<GameTurnState>(GameState::Turn);
    Map<GameGoIdleState>(GameState::GoIdle);
}

void GameStateManager::Initialize()
{
    StateManager::Initialize();
    _appStates->CHANGE_STATE.Add(this, &GameStateManager::OnAppStateChanged);
}

bool GameStateManager::MayFollow(const GameState& next) const
{
    auto condition = _mayBegin.find(next.Value());
    // A state without a condition of its own may always follow.
    return condition == _mayBegin.end() || condition->second();
}

// When the application leaves the lobby, the board's state ends. Only a new start of the game leads back.
void GameStateManager::OnAppStateChanged(AppState state)
{
    if (!state.Any(AppState::Lobby, AppState::OfflineGame) && _running)
        _running->Complete(false);
}

void GameStateManager::RunBeside(std::shared_ptr<ActionBase> action)
{
    _running->RunBeside(std::move(action));
}

Task<bool> GameStateManager::Interlude(InterludeMoment moment)
{
    // Holds on to the state in which the interlude began, so a later one can't keep it going.
    auto isOver = [state = _running] { return !state || state->IsComplete(); };
    bool isUsed = false;
    for (InterludeTurn turn : EnumValues<InterludeTurn>()) {
        InterludeActions actions;
        // Raised only when the actions of earlier turns are over, so listeners decide by what
        // those have left behind.
        INTERLUDE[turn].Invoke(moment, actions);
        isUsed |= !actions.empty();
        for (const auto& action : actions) {
            if (isOver())
                co_return isUsed;
            try {
                RunBeside(action);
            } catch (...) { // the board goes on without it
                Log::Exception(LogChannel::State);
            }
            co_await action->WaitForCompletion();
            if (isOver())
                co_await NextFrame(); // in the next frame nobody waits for this interlude any more
        }
        // AreLast ends the interlude after this turn's actions; later turns aren't asked.
        if (actions.AreLast || isOver())
            break;
    }
    co_return isUsed;
}

}
