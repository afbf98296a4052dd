/*
 * Turns presses, releases and changes of the board into the state of the throw button. A press on
 * an idle board switches it to Turn and starts Hold, which makes Auto of Pressed after a full
 * second unless Release stops it before. Changes of _state go through SetPlayButtonState, which
 * also tells the player model and the listeners. Auto ends with a new press, with the board's
 * return to Idle, on leaving the lobby, or when a tutorial other than the wheel's starts.
 */
#include "game/board/GamePlayButtonManager.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/kit/FeatureManager.h"
#include "app/states/AppStateManager.h"
#include "base/Waits.h"
#include "framework/log/Log.h"
#include "game/board/GameStateManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void GamePlayButtonManager::Initialize()
{
    Manager::Initialize();
    _states->CHANGE_STATE.Add(this, &GamePlayButtonManager::OnBoardStateChanged);
    _appStates->CHANGE_STATE.Add(this, &GamePlayButtonManager::OnAppStateChanged);
    if (_tutorials)
        _tutorials->ON_RUN_TUTORIAL.Add(this, &GamePlayButtonManager::OnRunTutorial);
}

void GamePlayButtonManager::Press()
{
    AudioHelper::TriggerPlay(AudioTrigger::BoardPlayClick);
    VibrationHelper::TriggerPlay(VibrationTrigger::BoardPlayClick);
    if (_windows->TotalOpened() > 0)
        return;

    if (_states->Current() == GameState::Idle) {
        _states->SwitchToState(GameState::Turn);
        _hold = Start(Hold());
    } else if (_states->Current() == GameState::Turn) {
        BreakOff();
    }
    Log::Info(LogChannel::Game, "OnPlayDown");
}

void GamePlayButtonManager::Release()
{
    Log::Info(LogChannel::Game, "OnPlayUp");
    // After the full second Hold has ended by itself, so letting go then leaves Auto on.
    if (!_hold.IsRunning())
        return;
    Stop(_hold);
    BreakOff();
}

Routine GamePlayButtonManager::Hold()
{
    if (_features->IsFeatureAvailable(FeatureType::AutoPlay) != FeatureStatus::Available ||
        (_tutorials && _tutorials->IsActive()))
        co_return;
    co_await RealSeconds(0.2);
    ANIMATE_START_AUTO_MODE.Invoke(true);
    co_await RealSeconds(0.8);
    // The board may have come back to Idle during the wait, which sets None.
    if (_state != PlayButtonState::Pressed) // nothing was thrown
        co_return ANIMATE_START_AUTO_MODE.Invoke(false);
    SetPlayButtonState(PlayButtonState::Auto);
    VibrationHelper::TriggerPlay(VibrationTrigger::BoardStartAutoMode);
    Log::Info(LogChannel::Game, "OnPlayLongClick");
}

void GamePlayButtonManager::BreakOff()
{
    if (_state == PlayButtonState::Auto)
        SetPlayButtonState(PlayButtonState::Pressed);
    // Also sent when no animation has begun, as after a tap shorter than 0.2 seconds.
    ANIMATE_START_AUTO_MODE.Invoke(false);
}

void GamePlayButtonManager::SetPlayButtonState(PlayButtonState state)
{
    bool isAuto = state == PlayButtonState::Auto;
    // Sounds only when Auto begins or ends: None to Pressed is silent, Pressed to Auto plays
    // AutoMoveOn.
    if (isAuto != (_state == PlayButtonState::Auto))
        AudioHelper::TriggerPlay(isAuto ? AudioTrigger::AutoMoveOn : AudioTrigger::AutoMoveOff);
    _state = state;
    _player->SetAuto(isAuto);
    CHANGE_STATE.Invoke(state);
}

void GamePlayButtonManager::SetButtonMode(PlayButtonMode mode)
{
    _mode = mode;
    CHANGE_MODE.Invoke(mode);
}

void GamePlayButtonManager::ResetAutoPlayMode()
{
    if (_hold.IsRunning()) { // the finger would start it in a moment
        Stop(_hold);
        ANIMATE_START_AUTO_MODE.Invoke(false);
    }
    if (_state == PlayButtonState::Auto)
        SetPlayButtonState(
            _states->Current() == GameState::Idle ? PlayButtonState::None : PlayButtonState::Pressed);
}

void GamePlayButtonManager::OnBoardStateChanged(GameState state)
{
    // In other states Pressed and Auto stay as they are, so Auto lasts from throw to throw until
    // the board is idle.
    if (state == GameState::Idle)
        SetPlayButtonState(PlayButtonState::None);
    else if (_state == PlayButtonState::None) // also while the board is being shown
        SetPlayButtonState(PlayButtonState::Pressed);
}

void GamePlayButtonManager::OnAppStateChanged(AppState state)
{
    if (state != AppState::Lobby)
        ResetAutoPlayMode();
}

void GamePlayButtonManager::OnRunTutorial(TutorialType tutorial)
{
    if (tutorial != TutorialType::Wheel)
        ResetAutoPlayMode();
}

}
