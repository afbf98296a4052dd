#include "devtools/cheats/PlayerCheats.h"

#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "base/Text.h"
#include "framework/log/Log.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/InventoryManager.h"
#include "server/BoardServer.h"
#include "server/RpcManager.h"
#include "shared/Find.h"
#include "start/ConnectionErrorGameManager.h"

namespace Game {

using namespace Board;

void PlayerCheats::Initialize()
{
    Manager::Initialize();
    _appStates->CHANGE_STATE.Add(this, [this](AppState state) {
        if (state == AppState::ConnectServices)
            Start(ForgetAim());
    });
}

std::vector<Cheat> PlayerCheats::GetCheats()
{
    using enum CheatCategory;
    using enum CheatPlace;
    std::vector<Cheat> cheats{
        {Common, Offline, "Set money",
            CheatNumber{[this] { return _inventory->GetItemAmount(MoneyItem()); },
                [this](int64_t amount) { SetMoney(amount); }}},
        {Common, Offline, "Set dice count",
            CheatNumber{[this] { return _dices->Amount(); },
                [this](int64_t count) { _dices->AddDices(std::max(int32_t(count), 0) - _dices->Amount()); }}},
        {Common, Offline, "Set experience",
            CheatNumber{[this] { return _experience->GetExperience(); },
                [this](int64_t experience) { SetExperience(int32_t(experience)); }}},
        {Common, Offline, "Set city",
            CheatNumber{
                [this] { return _player->City(); }, [this](int64_t city) { SetCity(int32_t(city)); }}},
        {Common, Offline, "Set new game state with seed",
            CheatNumber{[this] { return _play->GetState()->Random->Seed; },
                [this](int64_t seed) { SetNewState(int32_t(seed)); }}},
        {Common, Offline, "Set max stars", CheatButton{[this] { SetMaxStars(); }}},
    };
    AddTargetCells(cheats);
    return cheats;
}

void PlayerCheats::SetMoney(int64_t amount)
{
    int64_t missing = amount - _inventory->GetItemAmount(MoneyItem());
    if (missing > 0)
        _inventory->AddItem(MoneyItem(), missing);
    if (missing < 0)
        _inventory->TryRemoveItem(MoneyItem(), -missing, true);
}

// --- Another state

// As if it had come with a start.
template <class Keeper> static void Begin(Keeper& keeper, typename Keeper::State state)
{
    keeper.SetState(std::move(state));
    static_cast<IStoredState&>(keeper).Begin();
}

void PlayerCheats::SetExperience(int32_t experience)
{
    auto state = *_experience->GetState();
    state.Experience = experience;
    Begin(*_experience, std::move(state));
}

void PlayerCheats::SetCity(int32_t city)
{
    if (!_city->GetConfig(city))
        return Log::Error(LogChannel::City, "Can't find config for city {}", city);
    _player->SetCity(city);
    Begin(*_city, {});
    _play->ReInitGameManager();
    ShowBoardAnew();
}

void PlayerCheats::SetNewState(int32_t seed)
{
    _player->SetCity(1);
    Begin(*_play, {.Random = RandomState{.Seed = seed}});
    Begin(*_city, {});
    ShowBoardAnew();
}

void PlayerCheats::SetMaxStars()
{
    BoardState state = *_play->GetState();
    const StarsDto& config = *_play->Game().GetConfig().Stars;
    for (const StarsGroupDto& group : config.Groups) {
        StarsGroupState* stars =
            FindBy(state.Stars.Edit().Groups, &StarsGroupState::GroupKey, group.GroupKey);
        for (int32_t cell : group.Cells)
            stars->CellLevels[cell] = config.StarsCount;
    }
    Begin(*_play, std::move(state));
    ShowBoardAnew();
}

// Whatever goes on there ends.
void PlayerCheats::ShowBoardAnew()
{
    _states->SwitchToState(GameState::Init);
    _states->SwitchToState(GameState::GoIdle);
}

// --- Aimed throws

static std::string KeyOf(CellType type)
{
    return "cheat_cell_" + ToLower(NameOf(type));
}

void PlayerCheats::AddTargetCells(std::vector<Cheat>& cheats)
{
    for (CellType type : EnumValues<CellType>()) {
        cheats.push_back({CheatCategory::TargetCells, CheatPlace::Everywhere, std::string(NameOf(type)),
            CheatSwitch{[=, this] { return _prefs->Get(KeyOf(type), 0) == 1; },
                [=, this](bool isWanted) { _prefs->SetAsync(KeyOf(type), int32_t(isWanted)); }}});
    }
    cheats.push_back(
        {CheatCategory::TargetCells, CheatPlace::Everywhere, "APPLY", CheatButton{[this] { Start(Aim()); }}});
}

// The service has to throw the same.
Routine PlayerCheats::Aim()
{
    List<CellType> types;
    for (CellType type : EnumValues<CellType>()) {
        if (_prefs->Get(KeyOf(type), 0) == 1)
            types.push_back(type);
    }
    _play->SetCheatCellTypes(types);
    if (_rpc->Settings.Online && !co_await _boardServer->CheatCubesStrategy(types))
        _errors->ShowError(RpcNetworkState::ServerNotReachable);
}

// A new game aims at nothing. It can be played as well with a service that knows no such thing.
Routine PlayerCheats::ForgetAim()
{
    if (!co_await _boardServer->CheatCubesStrategy({}))
        Log::Error(LogChannel::Board, "The board service may still aim the dice");
}

}
