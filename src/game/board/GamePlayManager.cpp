/*
 * Runs the rules engine in the game and keeps its state. OnBegin gives the engine its config, the
 * state and the city's rules and has it prepare the board; ReInitGameManager repeats this when
 * rules or boosters change. Play chooses a strategy, computes the throw at once, starts its
 * playback and sends the request to the board service, but waits only for the playback. Shields,
 * wheel spins and outputs that the engine reports by itself change the state outside of throws and
 * are stored right away. What gets prepared anew gathers in _prepareOrder until the next throw
 * takes it.
 */
#include "game/board/GamePlayManager.h"

#include "app/GameLog.h"
#include "app/PlayerModel.h"
#include "app/kit/FeatureManager.h"
#include "app/kit/ZandorraManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "base/Find.h"
#include "engine/platform/App.h"
#include "framework/log/Log.h"
#include "game/OrEmpty.h"
#include "game/board/BoardSources.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/items/GameBoosterManager.h"
#include "server/BoardServer.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"
#include "server/sync/GameSyncManager.h"
#include "shared/board/EventPoints.h"
#include "shared/board/Shields.h"
#include "shared/board/SpyHunts.h"

namespace Game {

using namespace Board;
using Profile::ImprovementType;

void GamePlayManager::Initialize()
{
    StateKeeper::Initialize();
    _game.SetEventBus(ClientEvents);
    _game.SetLogger(this);
    _game.SetExternalOutputProcessor(this);
    _isDebugMode = App::Build().stage == ReleaseStage::Develop;
    // The config can only switch the debug mode on: a development build keeps it whatever the log
    // levels say.
    _zandorra->INITED.Add(this, [this](bool isReady) {
        if (isReady && _zandorra->ReadConfig<ZandorraLogLevels>("log_levels").EngineDebugMode)
            _isDebugMode = true;
    });
    _levels->RULES_CHANGED.Add(this, [this](ImprovementType type) {
        if (type == ImprovementType::Board || type == ImprovementType::Shields)
            ReInitGameManager();
    });
    _boosters->CHANGE_STATE.Add(this, [this] { // the rules count with them, and some put things on the board
        // Before the state has begun there is nothing to prepare again, and OnBegin reads the
        // boosters anyway.
        if (HasBegun())
            ReInitGameManager();
    });
    _states->FINISH_STATE.Add(this, [this](GameState state) {
        // A new player's first tutorial leads past `Show`.
        bool isGreeted = state == GameState::GoIdle && !_boosters->IsBoardSeen();
        if (state == GameState::Show || isGreeted)
            _boosters->OnBoardShown();
    });
    // Each answer replaces the placement, so one that wasn't used before the next throw is gone.
    _boardServer->ROLLED.Add(
        this, [this](const RollDiceResponse& answer) { _wheelPlacement = answer.FortuneWheelAdsPlacement; });
    _segmentation->COLLECT_FIELDS.Add(
        this, [this](CustomFields& fields) { fields.Put("shields", Newest().Shields->Current); });
}

void GamePlayManager::OnBegin(State newest)
{
    newest.CityIndex = _player->City();
    // Copied before newest is moved into the engine, and before PrepareState can change the
    // boosters.
    _playedBoosters = newest.Boosters;
    _game.Init(GetConfig(), std::move(newest));
    _game.SetCellRules(_levels->GetRules(&BoardRulesManager::Cells));
    _game.SetShieldRules(_levels->GetRules(&BoardRulesManager::Shields));
    _game.SetSpyHuntRules(_levels->GetRules(&BoardRulesManager::SpyHunts));
    // Golden dice always come last, because `ReInitGameManager` takes them away before anything is prepared.
    OutputList outputs = _game.PrepareState({}, _isDebugMode);
    // The order is that of the first time: a type prepared anew twice between two throws keeps its
    // earlier place.
    auto note = [this](PrepareLogicType type, bool isAnew) {
        if (isAnew && !_prepareOrder.Contains(type))
            _prepareOrder.push_back(type);
    };
    note(PrepareLogicType::Shields, outputs.Has<ShieldStateChangedOutput>());
    note(PrepareLogicType::SpyHunt, outputs.Has<SpyHuntStateChangedOutput>());
    note(PrepareLogicType::EventPoints, outputs.Has<EventPointsStateChangedOutput>());
}

void GamePlayManager::ReInitGameManager()
{
    State state = TakeNewest();
    // PrepareState has to start from the boosters that the service knows of, or it would take
    // those added since the last throw for old ones and the two sides would prepare different
    // things.
    state.Boosters = _playedBoosters;
    OnBegin(std::move(state));
    RULES_CHANGED.Invoke();
}

// Returns a copy of the entry with this key, or null if there is none, which leaves that part of
// the config unset.
template <class Entry> static Nested<Entry> Named(const List<Entry>& entries, const String& key)
{
    const Entry* entry = FindBy(entries, &Entry::Key, key);
    return entry ? Nested<Entry>(*entry) : nullptr;
}

GameConfig GamePlayManager::GetConfig() const
{
    // Without a board segment an empty one serves. It names no cells, so IsReady stays false.
    const CommonSegmentDto& segment = OrEmpty(_segments->GetBoardSegment());
    GameConfig config{.Income = Named(_settings->Get<SharedIncomeScopeDto>().Items, segment.IncomeKey),
        .Cubes = *_settings->Get<CommonScopeDto>().Cubes,
        .CubesStrategyType =
            _hasTargetCellTypes ? CubesStrategyType::CheatCellTypes : CubesStrategyType::Random,
        .Stars = Named(_settings->Get<EngineStarScopeDto>().Items, segment.StarsKey),
        .Shields = Named(_settings->Get<EngineShieldScopeDto>().Items, segment.ShieldsKey),
        .Predefined = Named(_settings->Get<EnginePredefinedScopeDto>().Items, segment.PredefinedKey)};

    Log::Info(LogChannel::Game, "Predefined: {} {} {}", segment.Key, segment.PredefinedKey,
        config.Predefined ? "True" : "False");

    const auto& cells = _settings->Get<EngineCellScopeDto>().Items;
    for (const String& key : segment.BoardCellKeys) {
        const auto* cell = FindFirst(cells, [&](const auto& cell) { return cell->Key == key; });
        if (!cell)
            Log::Error(LogChannel::Game, "Can't find cell dto for key: {}", key);
        // An empty shop takes the place of an unknown cell, so that all others stay where they are.
        config.Cells.push_back(cell ? *cell : BusinessCellDto{CellDto{.Key = key}});
    }
    // Otherwise SpyHunts stays null, and by this SpyCells knows that it has to return an empty
    // list.
    if (_features->IsFeatureAvailable(FeatureType::SpyHunt) == FeatureStatus::Available)
        config.SpyHunts = Named(_settings->Get<EngineSpyHuntScopeDto>().Items, segment.SpyHuntsKey);
    if (const EventPointsDto* points = _event->GetEngineConfig())
        config.EventPoints = *points;
    config.EngineBoosters = _boosters->GetEngineConfig();
    config.ActiveBoosters = _boosters->GetActive();
    return config;
}

List<int32_t> GamePlayManager::SpyCells() const
{
    return _game.GetConfig().SpyHunts.IsNull() ? List<int32_t>() : _game.GetLiveState().SpyHunts->Cells;
}

bool GamePlayManager::CanPlay() const
{
    // With a bet of 5, 5 dice are enough and 4 aren't; unlimited dice pass whatever the amount.
    return _dices->IsUnlimitDice() || _dices->Amount() >= _multiplier->CurrentMultiplier();
}

Task<> GamePlayManager::Play()
{
    // The aim, the request and the payload are made before the engine plays, because they describe
    // the state before the throw: the shields that the player had, and the dice before the bet is
    // paid.
    Aim aim = ChooseAim();
    RollDiceRequest roll = GetRequest(aim.Target);
    roll.PrepareOrder = TakePrepareOrder();
    BoardPlayPayload payload;
    payload.Multiplier = roll.Multiplier;
    payload.Shields = _game.GetLiveState().Shields->Current;
    payload.Strategy = aim.Strategy;
    PLAY_START.Invoke();

    OutputList outputs = _game.Play(roll.Multiplier, aim.Strategy, {}, _isDebugMode);
    // From here on the service gets to know these boosters with the throw, so a later
    // ReInitGameManager may start from them.
    _playedBoosters = _game.GetLiveState().Boosters;
    auto playback = _states->RunBeside<GameBoardAction>(outputs);
    // Comes after GetRequest: with 50 dice and a bet of 10, the request says 50 and 40 are left.
    if (!roll.UnlimitedDices)
        _dices->AddDices(-roll.Multiplier);
    // Stored before the playback is awaited, so the throw counts even if showing it is called off.
    Store();
    ON_OUTPUTS.Invoke(outputs, payload);
    ON_EVENT_POINTS_HELPER_METRICS.Invoke(aim.Target, aim.Metrics, payload);
    _sync->SetOutputs(outputs);
    _boardServer->Play(std::move(roll), payload);

    co_await playback->WaitForCompletion();
    // A playback that was called off raises no PLAY_FINISH, though the throw itself stands.
    if (playback->IsSuccess())
        PLAY_FINISH.Invoke();
}

GamePlayManager::Aim GamePlayManager::ChooseAim() const
{
    Aim aim;
    // Without event points, or without a target group, the target keeps its default values and the
    // strategy is found from those.
    if (_game.GetConfig().EventPoints)
        aim.Target = _event->GetTargetGroup().value_or(aim.Target);
    // Fills aim.Metrics as well, which the log lines below and the listeners of
    // ON_EVENT_POINTS_HELPER_METRICS read.
    aim.Strategy = EventPointsHelper::GetStrategyType(_game.GetConfig(), _dices->Amount(),
        _multiplier->CurrentMultiplier(), aim.Target.TargetGroup, aim.Target.TargetPoints,
        aim.Target.Progress, aim.Metrics);
    if (aim.Metrics.TG2)
        Log::Info(LogChannel::Engine, aim.Metrics.TG2->ToString());
    if (aim.Metrics.TG4)
        Log::Info(LogChannel::Engine, aim.Metrics.TG4->ToString());
    return aim;
}

RollDiceRequest GamePlayManager::GetRequest(const Profile::CheckPointsTargetGroupResult& target) const
{
    EventPointsMetricsDto points{.RootKey = _game.GetConfig().EventPoints->EventRootKey,
        .InitialDices = int32_t(_dices->Amount()),
        .TargetGroup = target.TargetGroup,
        .TargetPoints = target.TargetPoints,
        .TargetProgress = target.Progress};
    return {.DebugMode = _isDebugMode,
        .TutorialMode = !HasLearned(_tutorials.Get(), TutorialType::Attack),
        .UnlimitedDices = _dices->IsUnlimitDice(),
        .Multiplier = _multiplier->CurrentMultiplier(),
        .CheckPointSegmentKey = _event->GetCheckPointSegmentKey(),
        .EventPoints = points,
        .ActiveBoosters = _boosters->GetActiveBoosters()};
}

// The service prepares the same things in the same order: first what was prepared anew, then the rest.
List<PrepareLogicType> GamePlayManager::TakePrepareOrder()
{
    // Emptied here, so that the next throw reports only what is prepared after this one. If only
    // SpyHunt was noted, it comes first and the other types follow in the order of the
    // enumeration; if nothing was noted, the list stays empty.
    auto order = std::exchange(_prepareOrder, {});
    for (PrepareLogicType type : EnumValues<PrepareLogicType>()) {
        if (!order.empty() && !order.Contains(type))
            order.push_back(type);
    }
    return order;
}

bool GamePlayManager::UseShield()
{
    // False until the config has cells. The caller then knows that no shield was used and nothing
    // was stored.
    if (!IsReady())
        return false;
    _game.UseShield();
    Store();
    return true;
}

ItemDefinitionList GamePlayManager::SpinFortuneWheel(int32_t& index)
{
    ItemDefinitionList items = _game.SpinFortuneWheel(index);
    // A negative index means that nothing was drawn, so the service isn't told and there is
    // nothing new to store.
    if (index >= 0) {
        _boardServer->FortuneWheelSpinAsync();
        Store();
    }
    return items;
}

void GamePlayManager::SetCheatCellTypes(const List<CellType>& types)
{
    Log::Info(LogChannel::Game, "SetCheatCellTypes: {}", types.Count());
    // Has to be set before ReInitGameManager, since GetConfig chooses the cubes strategy by it. An
    // empty list brings back random throws.
    _hasTargetCellTypes = !types.empty();
    _game.SetTargetCellTypes(types);
    ReInitGameManager();
}

void GamePlayManager::Info(std::string_view message)
{
    Log::Info(LogChannel::Engine, message);
}

void GamePlayManager::Error(std::string_view message)
{
    Log::Error(LogChannel::Engine, message);
}

void GamePlayManager::ProcessOutputs(const OutputList& outputs)
{
    for (const auto& output : outputs) {
        Log::Info(LogChannel::Game, "####### {}", ShortTypeNameOf(*output));
        ON_EXTERNAL_OUTPUT.Invoke(*output);
    }
    // Once for the whole list, after the listeners have seen each output.
    Store();
}

}
