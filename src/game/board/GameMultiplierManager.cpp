#include "game/board/GameMultiplierManager.h"

#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "framework/log/Log.h"
#include "game/board/BoosterMultiplierAction.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameStateManager.h"
#include "server/BoardServer.h"
#include "server/RpcManager.h"

namespace Game {

void GameMultiplierManager::Initialize()
{
    Manager::Initialize();
    _boosters->CHANGE_STATE.Add(this, [this] {
        if (_boosters->GetActive<DiceMultiplierBooster>())
            _actions->AddSingleAction(std::make_shared<BoosterMultiplierAction>(), false);
    });
}

bool GameMultiplierManager::IsMaxMultiplier() const
{
    return _dices->Dices().IsMaxMultiplier();
}

void GameMultiplierManager::Begin(int32_t multiplier)
{
    _agreed = _taken = _asked = multiplier;
    _isRefusing = false;
    SetMultiplier(multiplier, false);
}

void GameMultiplierManager::SetMultiplier(int32_t multiplier, bool animated)
{
    if (multiplier == _current)
        return;
    _current = multiplier;
    CHANGE_STATE.Invoke(multiplier, animated);
}

// Takes over the bet that the rules have chosen, and asks the service to do the same.
Task<> GameMultiplierManager::Adopt(bool animated)
{
    int32_t multiplier = _dices->GetState()->Multiplier;
    SetMultiplier(multiplier, animated);
    ++_unanswered;
    _asked = multiplier;
    if (co_await _boardServer->MultiplierSet(multiplier, _boosters->GetActiveBoosters()))
        _taken = multiplier;
    if (--_unanswered > 0)
        co_return;
    if (_current != multiplier) // the player has chosen on meanwhile
        co_return co_await Adopt(false);
    _agreed = _taken;
    GoBack();
}

// Returns to the last bet on which both agreed, and tells the service so: it may have taken others since,
// also without an answer, or take them yet.
void GameMultiplierManager::GoBack()
{
    if ((_current == _agreed && _current == _taken && _current == _asked) || !_rpc->IsConnected())
        return;
    _isRefusing = true;
    if (_dices->Dices().SetMultiplier(_agreed))
        Adopt(false);
}

bool GameMultiplierManager::IsAgreed() const
{
    return (_current == _agreed && _unanswered == 0) || !_rpc->IsConnected();
}

Task<> GameMultiplierManager::Agree()
{
    constexpr double patience = 5; // seconds
    co_await UntilOrLate([this] { return IsAgreed(); }, patience);
    GoBack();
    _lastPlay = CurrentBet();
}

bool GameMultiplierManager::HasBets() const
{
    return !_dices->Dices().GetAllowedMultipliers().empty();
}

void GameMultiplierManager::TryToIncreaseMultiplier()
{
    if (_states->Current() != GameState::Idle || !HasBets())
        return;
    Log::Info(LogChannel::Game, "OnMultiplierDown");
    _dices->SetNextMultiplier();
    if (_unanswered == 0)
        Adopt(true);
    else // after the present answer `Adopt` asks for the last one: a throw needn't wait for them all
        SetMultiplier(_dices->GetState()->Multiplier, true);
}

void GameMultiplierManager::SetSessionMultiplier()
{
    if (HasBets() && !_isRefusing && !_dices->IsUnlimitDice() && _dices->SetSessionMultiplier())
        Adopt(false);
}

void GameMultiplierManager::ClampMultiplier()
{
    if (!HasBets() || _dices->Amount() >= _current)
        return;
    _dices->Dices().ClampMultiplier();
    Adopt(false);
}

void GameMultiplierManager::LowerMultiplier()
{
    if (HasBets() && _dices->Dices().LowerMultiplier())
        Adopt(false);
}

}
