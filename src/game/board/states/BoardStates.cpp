/*
 * Takes the board from loading to idling and through each throw. Load leads to Init, Show, GoIdle
 * and Idle, while Turn either repeats itself or returns by GoIdle. The routines wait for
 * interludes, in which other features have their say, and then ask `_states` for the next state;
 * Idle, and Init before the main tutorial is learned, leave that to others.
 */
#include "game/board/states/BoardStates.h"

#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/ui/TextContent.h"
#include "game/ITutorials.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/CameraActions.h"
#include "ui/core/InputManager.h"
#include "ui/core/ToastManager.h"

namespace Game {

Routine GameLoadState::Run()
{
    TextContent::sharedIcons = Assets::Load<IconTable>("uiTextIcons");
    co_await _states->Interlude(InterludeMoment::Load);
    _states->SwitchToState(GameState::Init);
}

Routine GameInitState::Run()
{
    _multiplier->SetSessionMultiplier();
    co_await _states->Interlude(InterludeMoment::Built);
    if (HasLearned(_tutorials.Get(), TutorialType::Main)) // else this tutorial leads the player on
        _states->SwitchToState(GameState::Show);
}

Routine GameShowState::Run()
{
    co_await _states->RunBeside<FocusBoardAction>()->WaitForCompletion();
    // During a tutorial the login interlude is left out; without any tutorials service it runs.
    if (!_tutorials || !_tutorials->IsActive()) {
        co_await _states->Interlude(InterludeMoment::Login);
        _multiplier->SetSessionMultiplier();
    }
    _states->SwitchToState(GameState::GoIdle);
}

Routine GameIdleState::Run()
{
    _input->SetActive(true);
    co_return;
}

Routine GameTurnState::Run()
{
    // Stays false if the throw fails, so that the board goes idle instead of hanging in this
    // state.
    bool isNextThrown = false;
    try {
        isNextThrown = co_await Throw();
    } catch (...) {
        Log::Exception(LogChannel::Game);
    }
    _states->SwitchToState(isNextThrown ? GameState::Turn : GameState::GoIdle);
}

// Waits for dice that the player has just won, if they are needed and still flying.
Task<bool> GameTurnState::HasDice()
{
    // Ends at once if no dice are owed, since waiting could not bring any.
    co_await UntilOrLate([this] { return _play->CanPlay() || _owed->CountOwed(DiceItem()) == 0; }, 2);
    co_return _play->CanPlay();
}

Task<bool> GameTurnState::Throw()
{
    co_await _multiplier->Agree();
    bool hasDice = co_await HasDice();
    if (hasDice) {
        co_await _play->Play();
        co_await _states->Interlude(InterludeMoment::ThrowPlayed);
    }
    // After a throw the dice are checked again, so using up the last ones also ends up here.
    if (!hasDice || !co_await HasDice()) {
        bool isTold = co_await _states->Interlude(InterludeMoment::NoDice);
        // Needs `hasDice`: a player who could not throw at all is told of the shortage even during
        // a tutorial.
        bool isTaught = hasDice && _tutorials && _tutorials->IsActive(); // a tutorial tells what to do next
        if (isTold)
            co_await HasDice(); // those that were bought may still be flying
        else if (!isTaught && !_play->CanPlay())
            _toasts->ShowText(_dices->DescribeShortage("LABEL_NOT_ENOUGH_DICE"), 2);
        _multiplier->ClampMultiplier();
        // Even if dice were bought just now, the next throw does not follow by itself.
        co_return false;
    }
    // Comes before the button's state is read, so that a reset can stop the next automatic throw.
    if (co_await _states->Interlude(InterludeMoment::ThrowHard))
        _playButton->ResetAutoPlayMode();
    co_return _playButton->CurrentState() == PlayButtonState::Auto;
}

Routine GameGoIdleState::Run()
{
    if (_tutorials && _tutorials->IsActive())
        co_return _states->SwitchToState(GameState::Idle);
    co_await _states->Interlude(InterludeMoment::GoIdle);
    // The argument is null if the state was entered without one, as after a throw.
    if (const bool* isBackFromCity = Argument<bool>(); isBackFromCity && *isBackFromCity)
        co_await _states->Interlude(InterludeMoment::ReturnBoard);
    _states->SwitchToState(GameState::Idle);
}

}
