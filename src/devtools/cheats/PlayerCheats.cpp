/*
 * Builds the rows that change the player's money, dice, experience, city and stars, and those that
 * aim the dice. Offline rows change the local managers, often by replacing a whole state through
 * Begin, and show the board again where it depends on that state. The online rows for city and
 * experience ask a service instead and then restart the app. Aiming takes two steps: the switches
 * only save preferences, and APPLY reads them and passes the cell types to the game and, when
 * online, to the board service.
 */
#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "base/Find.h"
#include "base/Text.h"
#include "clients/profile/SettingsScopes.h"
#include "devtools/cheats/Cheats.h"
#include "engine/platform/App.h"
#include "framework/log/Log.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/GameChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/rewards/RewardWindow.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/ProfileServer.h"
#include "server/RpcManager.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/Items.h"
#include "start/ConnectionErrorGameManager.h"

namespace Game {

using namespace Board;

namespace {

// What the player has, where the token stands, and where the dice lead it.
class PlayerCheats final : public Cheats {
public:
    std::vector<Cheat> GetRows() override;

protected:
    void Initialize() override;

private:
    void SetMoney(int64_t amount);
    void SetExperience(int32_t experience);
    void SetCity(int32_t city);
    void SetNewState(int32_t seed);
    void SetMaxStars();
    void ShowBoardAnew();

    Routine RaiseCity(int32_t city);
    Routine AddExperience(int32_t experience);
    void UpgradeCity();

    Task<> Give(Item item);
    Routine OpenChest();
    void AddBoosters(std::vector<Cheat>& cheats);

    void AddTargetCells(std::vector<Cheat>& cheats);
    Routine Aim();
    Routine ForgetAim();

    Inject<AppStateManager> _appStates{this};
    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};
    Inject<ConnectionErrorGameManager> _errors{this};
    Inject<GameChestManager> _chests{this};
    Inject<GameCityManager> _city{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStateManager> _states{this};
    Inject<InventoryManager> _inventory{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerModel> _player{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<RpcManager> _rpc{this};
};

}

void PlayerCheats::Initialize()
{
    Cheats::Initialize();
    // Runs at each change to ConnectServices, so the service is told to drop its aim on every
    // connection and not just on the first.
    _appStates->CHANGE_STATE.Add(this, [this](AppState state) {
        if (state == AppState::ConnectServices)
            Start(ForgetAim());
    });
}

std::vector<Cheat> PlayerCheats::GetRows()
{
    using enum CheatCategory;
    using enum CheatPlace;
    // A CheatNumber pairs a function that reads the present value with one that sets the new one;
    // "Add experience" has no value to read, so its first function is empty. The dice row turns a
    // total into a difference: with 10 dice, entering 25 adds 15, and entering -5 counts as 0 and
    // adds -10. "Set city" is here twice, because offline it replaces local state and online it
    // has to go through the service.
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
        {Common, Online, "Open test chest", CheatButton{[this] { Start(OpenChest()); }}},
        {Common, Online, "Fast City Upgrade", CheatButton{[this] { UpgradeCity(); }}},
        {Common, Online, "Set city",
            CheatNumber{[this] { return _player->City(); },
                [this](int64_t city) { Start(RaiseCity(int32_t(city))); }}},
        {Common, Online, "Add experience",
            CheatNumber{{}, [this](int64_t experience) { Start(AddExperience(int32_t(experience))); }}},
    };
    AddBoosters(cheats);
    AddTargetCells(cheats);
    return cheats;
}

void PlayerCheats::SetMoney(int64_t amount)
{
    // The inventory takes changes and not totals, so the difference is worked out first. With 300
    // in hand, an amount of 100 gives -200 and removes 200; an amount of 300 gives 0 and changes
    // nothing. A negative amount counts as 0.
    int64_t missing = std::max<int64_t>(amount, 0) - _inventory->GetItemAmount(MoneyItem());
    if (missing > 0)
        _inventory->AddItem(MoneyItem(), missing);
    if (missing < 0)
        _inventory->TryRemoveItem(MoneyItem(), -missing);
}

// --- Another state

// Gives the keeper a new state, as if it had come when the game started.
template <class Keeper> static void Begin(Keeper& keeper, typename Keeper::State state)
{
    keeper.SetState(std::move(state));
    // Has to follow SetState, so that Begin finds the new state in place. The cast calls it
    // through the IStoredState interface, which each Keeper must implement.
    static_cast<IStoredState&>(keeper).Begin();
}

void PlayerCheats::SetExperience(int32_t experience)
{
    // Works on a copy, so the other fields of the state keep their values.
    auto state = *_experience->GetState();
    state.Experience = experience;
    Begin(*_experience, std::move(state));
}

void PlayerCheats::SetCity(int32_t city)
{
    // Checked before anything changes, so a city without a config leaves the player, the city and
    // the board as they were.
    if (!_city->GetConfig(city))
        return Log::Error(LogChannel::City, "Can't find config for city {}", city);
    _player->SetCity(city);
    // The buildings start from an empty state, while the board's own state isn't replaced here,
    // unlike in SetNewState.
    Begin(*_city, {});
    _play->ReInitGameManager();
    ShowBoardAnew();
}

void PlayerCheats::SetNewState(int32_t seed)
{
    _player->SetCity(1);
    // Only the seed is given. The rest of the board's state takes its defaults, so progress such
    // as stars starts over.
    Begin(*_play, {.Random = RandomState{.Seed = seed}});
    Begin(*_city, {});
    ShowBoardAnew();
}

void PlayerCheats::SetMaxStars()
{
    BoardState state = *_play->GetState();
    const StarsDto& config = *_play->Game().GetConfig().Stars;
    for (const StarsGroupDto& group : config.Groups) {
        auto& groups = state.Stars.Edit().Groups;
        // Looked up anew for each group, and the pointer isn't kept beyond it, because adding a
        // group to the list can move the others. A group that the state doesn't have yet is
        // created, so groups that the player never touched also get all their stars.
        StarsGroupState* stars = FindBy(groups, &StarsGroupState::GroupKey, group.GroupKey);
        if (!stars)
            stars = &groups.emplace_back(StarsGroupState{.GroupKey = group.GroupKey});
        for (int32_t cell : group.Cells)
            stars->CellLevels[cell] = config.StarsCount;
    }
    Begin(*_play, std::move(state));
    ShowBoardAnew();
}

// Builds the board again. Whatever goes on there ends.
void PlayerCheats::ShowBoardAnew()
{
    // The order matters: Init comes first and GoIdle after it, so the board ends up idle and
    // doesn't stay in Init.
    _states->SwitchToState(GameState::Init);
    _states->SwitchToState(GameState::GoIdle);
}

// --- What only the services can change

Routine PlayerCheats::RaiseCity(int32_t city)
{
    if (!_city->GetConfig(city))
        co_return Log::Error(LogChannel::City, "Can't find config for city {}", city);
    // Only upwards: from city 5, both 5 and 4 are refused and 6 goes through.
    if (city <= _player->City())
        co_return Log::Error(
            LogChannel::City, "Can't set city {} less than current: {}", city, _player->City());
    // The local player isn't changed here. The service makes the change, and the restart waits for
    // its call to end.
    co_await _cityServer->CheatSetCity(city);
    _appStates->SwitchToState(AppState::Restart);
}

Routine PlayerCheats::AddExperience(int32_t experience)
{
    co_await _profileServer->CheatAddExperience(experience);
    _appStates->SwitchToState(AppState::Restart);
}

// Builds as much as the player's money allows.
void PlayerCheats::UpgradeCity()
{
    // Does nothing, and says nothing, in a build of another stage.
    if (App::Build().stage != ReleaseStage::Develop)
        return;
    for (const CityItemInfo& item : _city->GetCityItemsInfoList()) {
        // Repeats one item until an upgrade of it fails, then goes on to the next. Items early in
        // the list therefore take the money first.
        while (_city->TryUpgradeCityItem(item.Key)) {
        }
    }
}

// --- Things

Task<> PlayerCheats::Give(Item item)
{
    // Offline there is no service to ask, so the item goes straight into the inventory.
    if (!_rpc->Settings.Online)
        co_return _inventory->AddItem(item, 1);
    // Online, the service is asked first, and what goes into the inventory is taken from its
    // answer. Each record adds 1, in line with the single item that was asked for.
    auto answer = co_await _profileServer->CheatAddInventory({{item, 1}});
    for (const InventoryDeltaRecordDto& record : answer.CreditDelta->InventoryDelta)
        _inventory->AddItem(AsTemplate(record.Item), 1);
}

Routine PlayerCheats::OpenChest()
{
    // Takes the first chest of the settings. Without one, or without a key for it, nothing
    // happens.
    const auto& chests = _settings->Get<Profile::ChestScopeDto>().Items;
    if (chests.empty() || chests[0].Key.empty())
        co_return;
    Item chest = ChestItemTemplate{.ChestKey = chests[0].Key};
    // Awaited, so that the chest is handed over before it is opened below.
    co_await Give(chest);
    Rewards drops = _items->Owe(_chests->OpenChest(chest));
    // Closes the panel before the reward window opens. A chest without drops closes it too, but
    // opens no window.
    _panel->Close();
    if (!drops.empty())
        _windows->ShowChain(RewardWindowData{.Items = drops});
}

void PlayerCheats::AddBoosters(std::vector<Cheat>& cheats)
{
    // The set drops repeated keys and sorts the rest, so each booster gets one row and the rows
    // keep the same order.
    std::set<String> keys;
    for (const auto& booster : _settings->Get<Profile::BoosterDefinitionScopeDto>().Items)
        keys.insert(booster->Key);
    // The button's lambda copies the key, because the set is gone once this method returns.
    for (const String& key : keys)
        cheats.push_back({CheatCategory::Boosters, CheatPlace::Everywhere, key,
            CheatButton{[=, this] { Give(BoosterItemTemplate{.BoosterKey = key}); }}});
}

// --- Aimed throws

static std::string KeyOf(CellType type)
{
    // A type named Abc gives "cheat_cell_abc". The key is what the preference is saved under, so
    // renaming a type loses its saved switch.
    return "cheat_cell_" + ToLower(NameOf(type));
}

void PlayerCheats::AddTargetCells(std::vector<Cheat>& cheats)
{
    for (CellType type : EnumValues<CellType>()) {
        // A switch that was never saved reads as 0, which means off. Turning one on or off only
        // saves the preference; the throws don't change until APPLY runs Aim.
        cheats.push_back({CheatCategory::TargetCells, CheatPlace::Everywhere, std::string(NameOf(type)),
            CheatSwitch{[=, this] { return _prefs->Get(KeyOf(type), 0) == 1; },
                [=, this](bool isWanted) { _prefs->SetAsync(KeyOf(type), int32_t(isWanted)); }}});
    }
    cheats.push_back(
        {CheatCategory::TargetCells, CheatPlace::Everywhere, "APPLY", CheatButton{[this] { Start(Aim()); }}});
}

// Tells the service where throws lead, too, because it has to throw the same.
Routine PlayerCheats::Aim()
{
    List<CellType> types;
    for (CellType type : EnumValues<CellType>()) {
        if (_prefs->Get(KeyOf(type), 0) == 1)
            types.push_back(type);
    }
    // With no switch on, the list is empty, and that takes the aim away. The game gets the list in
    // any case, even if the service then fails to take it.
    _play->SetCheatCellTypes(types);
    // The service is asked only when online, since && stops before co_await otherwise. A failure
    // is shown to the player, because the game and the service would then throw differently.
    if (_rpc->Settings.Online && !co_await _boardServer->CheatCubesStrategy(types))
        _errors->ShowError(RpcNetworkState::ServerNotReachable);
}

// Tells the service that throws lead nowhere in particular, as in every new game. The game also works with a
// service that doesn't know such a request.
Routine PlayerCheats::ForgetAim()
{
    // A failure is only logged and doesn't stop the connection. The saved switches aren't cleared,
    // so APPLY can bring the same aim back.
    if (!co_await _boardServer->CheatCubesStrategy({}))
        Log::Error(LogChannel::Board, "The board service may still aim the dice");
}

void InstallPlayerCheats(IContext& game)
{
    game.Install<PlayerCheats>();
}

}
