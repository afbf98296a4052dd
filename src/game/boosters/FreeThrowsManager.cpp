#include "game/boosters/FreeThrowsManager.h"

#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "framework/log/Log.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/SpawnObjectsAction.h"
#include "game/items/GameBoosterManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"

namespace Game {

using namespace Board;

void FreeThrowsManager::Initialize()
{
    StateKeeper::Initialize();
    _board->BUILT.Add(this, &FreeThrowsManager::ShowObjects);
    _boosters->CHANGE_STATE.Add(this, [this] {
        if (_states->Current() != GameState::Turn) // what a throw changes is left to its playback
            ShowObjects();
    });
    _play->PLAY_START.Add(this, &FreeThrowsManager::ShowObjects); // automatic throws come without a pause
    _states->CHANGE_STATE.Add(this, [this](GameState state) {
        if (state != GameState::Idle)
            return;
        ShowObjects();
        Pay();
        if (_dices->IsUnlimitDice() && !_freeTime.IsRunning())
            _freeTime = Start(ShowFreeTime());
    });
}

// Takes over what an earlier game has left. With services that is nothing, since the board service has
// counted the free time from the throw on.
void FreeThrowsManager::OnBegin(State newest)
{
    _state = _rpc->Settings.Online ? State() : std::move(newest);
}

// --- The golden dice

void FreeThrowsManager::SpawnObjects(const List<int32_t>& cells)
{
    for (const auto& booster : _boosters->GetEngineConfig()) {
        const auto* free = booster.As<EngineBoosterUnlimitedDicesDto>();
        if (!free)
            continue;
        const auto* look =
            _boosters->FindDefinition(free->Key)->As<Profile::UnlimitedDicesBoosterDefinitionDto>();
        const String& die = look && !look->ObjectPrefab.empty() ? look->ObjectPrefab : free->ObjectPrefab;
        _actions->AddAction<SpawnObjectsAction>(cells, std::string(die));
    }
}

// Puts golden dice where the rules say, and takes the others away.
void FreeThrowsManager::ShowObjects()
{
    List<int32_t> cells;
    for (const GameBoosterState& booster : _play->Game().GetLiveState().Boosters->Boosters)
        cells.Append(booster.Cells);
    for (const Ref<BaseCellView>& cell : _boardView->cells) {
        if (!cell || cell->CanAddAdditionalView() ||
            !dynamic_cast<BoardBoosterEventView*>(cell->GetAdditionalView().Get()))
            continue;
        if (cells.RemoveWhere([&](int32_t id) { return id == cell->id; }) == 0)
            cell->TakeAdditionalView()->AnimateCollect();
    }
    SpawnObjects(cells);
}

// --- The free time

void FreeThrowsManager::Owe(TimeSpan time)
{
    _state.Owed += time;
    Store();
}

void FreeThrowsManager::Pay()
{
    if (_state.Owed == TimeSpan())
        return;
    DateTime now = _clock->GetTime().dateTime;
    DateTime start = std::max(now, _dices->UnlimitExpiresAt().value_or(now));
    _dices->SetUnlimitExpiresAt(start + std::exchange(_state.Owed, {}));
    Store();
    if (!_freeTime.IsRunning())
        _freeTime = Start(ShowFreeTime());
}

// Shows that throws are free until the time is over. A throw that is still running by then may bring more of
// it.
Routine FreeThrowsManager::ShowFreeTime()
{
    SetFree(true);
    while (_dices->IsUnlimitDice()) {
        co_await Until([this] { return !_dices->IsUnlimitDice(); });
        _playButton->ResetAutoPlayMode(); // the next throw costs dice again
        co_await Until([this] { return _states->Current() != GameState::Turn; });
    }
    SetFree(false);
    Log::Info(LogChannel::Boosters, "[UnlimDiceResetPlayButtonModeAction] ResetBooster and complete");
}

void FreeThrowsManager::SetFree(bool isFree)
{
    _playButton->SetButtonMode(isFree ? PlayButtonMode::Free : PlayButtonMode::Normal);
    const Ref<DiceAnimationController>& dice = _boardView->dice;
    if (dice->IsActiveAndEnabled()) // they still lie there from the last throw
        dice->Start(dice->ChangeDicesType(isFree));
}

}
