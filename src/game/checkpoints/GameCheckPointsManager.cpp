#include "game/checkpoints/GameCheckPointsManager.h"

#include "app/kit/FeatureManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "app/services/TimeManager.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "framework/actions/ActionManager.h"
#include "framework/application/TimerManager.h"
#include "game/OrEmpty.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/SpawnObjectsAction.h"
#include "game/events/GameEventsManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/items/GameItemsManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/ProfileServer.h"
#include "server/RpcManager.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

static constexpr int64_t forEver = std::numeric_limits<int64_t>::max();

void GameCheckPointsManager::Initialize()
{
    StateKeeper::Initialize();
    _board->BUILT.Add(this, [this] {
        ShowPoints(GetState()->ProgressCounter);
        _items->AddItems(CollectCheckpoints()); // the last game ended before the player got them
        if (HasRunOut())
            Start(BeginNext());
        PutOnBoard(_play->Game().GetLiveState().EventPoints->Cells);
    });
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::MilestoneCheckPoints)
            RefillBoard();
    });
    _timer->ONE_SECOND_TICK.Add(this, &GameCheckPointsManager::OnSecond);
    _notify->Handle<MilestoneStartedNotifyMessage>(this, [this](const auto& message) {
        const MilestoneDto& next = *message.Milestone;
        // One may replace another from its start on.
        bool isKnown = next.StartsAt.ToUnixSeconds() == Newest().StartedAt &&
                       next.MilestoneRootKey == Newest().MilestoneRootKey;
        if (message.Milestone && !isKnown)
            Start(BeginNext());
    });
}

void GameCheckPointsManager::OnBegin(State newest)
{
    Take(std::move(newest));
    // An event that still owes a reward pays it when the board is built. Only then the next one begins.
    bool owesReward = HasReward(GetState()->ProgressCounter);
    if (HasRunOut() && !owesReward)
        Take({.MilestoneRootKey = FindNext(), .FinishAt = forEver});
    _shownPoints = GetState()->ProgressCounter;
}

void GameCheckPointsManager::Take(State newest)
{
    CheckPointsConfig config;
    const MilestoneCheckPointSegmentDto& segment = OrEmpty(FindSegment(newest));
    _segmentKey = segment.Key;
    Log::Warning(LogChannel::Game, "CheckPointSegmentKey: {}", _segmentKey);
    config.CheckPoints = segment.CheckPoints;
    config.Targets = segment.CheckPointTargets;
    std::ranges::stable_sort(config.CheckPoints, {}, &MilestoneCheckPointDto::AggregatedPoints);
    _rules.Init(std::move(config), std::move(newest));
}

// Returns whether the event is over, or gone from the settings, and the game has to begin the next one.
// Services say when theirs begin.
bool GameCheckPointsManager::HasRunOut() const
{
    if (!_gameEvents->GetDay())
        return false;
    if (!GetCheckPoints().empty())
        return GetState()->FinishAt < _clock->GetCurrentUnixTimeInt();
    bool hasSettings = !_settings->Get<MilestoneCheckPointSegmentScopeDto>().Items.empty();
    return hasSettings && !GetState()->MilestoneRootKey.empty();
}

bool GameCheckPointsManager::HasPaidAll() const
{
    return !GetCheckPoints().empty() &&
           std::ranges::all_of(GetCheckPoints(), [this](const MilestoneCheckPointDto& checkPoint) {
               return GetState()->CheckPointsTaken.Contains(checkPoint.CheckPointKey);
           });
}

// Returns the event whose turn is next in the order of the settings.
String GameCheckPointsManager::FindNext() const
{
    const auto& segments = _settings->Get<MilestoneCheckPointSegmentScopeDto>().Items;
    const String& present = GetState()->MilestoneRootKey;
    auto next =
        std::find_if(segments.rbegin(), segments.rend(), [&](const MilestoneCheckPointSegmentDto& segment) {
            return segment.MilestoneRootKey == present;
        }).base();
    return (next == segments.end() ? segments.front() : *next).MilestoneRootKey;
}

const MilestoneCheckPointSegmentDto* GameCheckPointsManager::FindSegment(const State& state) const
{
    const auto& segments = _settings->Get<MilestoneCheckPointSegmentScopeDto>().Items;
    if (const auto* chosen = FindBy(segments, &MilestoneCheckPointSegmentDto::Key, state.MilestoneSegmentKey))
        return chosen;
    const auto* suitable = FindFirst(segments, [&](const MilestoneCheckPointSegmentDto& segment) {
        return segment.MilestoneRootKey == state.MilestoneRootKey &&
               _segmentation->CheckFilters(segment.Filters);
    });
    if (!suitable)
        Log::Warning(LogChannel::Game, "Can't find checkpoint segment: {} {}", state.MilestoneRootKey,
            state.MilestoneSegmentKey);
    return suitable;
}

// --- How it goes on

void GameCheckPointsManager::OnSecond()
{
    if (auto today = _gameEvents->GetDay(); today && HasActiveEvent())
        EndBy(HasPaidAll() ? today->FinishAt : today->StartsAt + TimeSpan::FromDays(7));
    if (std::exchange(_isRunning, HasActiveEvent()) && !_isRunning)
        Start(BeginNext());
}

void GameCheckPointsManager::EndBy(DateTime latest)
{
    State state = *GetState();
    if (state.FinishAt <= latest.ToUnixSeconds())
        return;
    state.FinishAt = latest.ToUnixSeconds();
    _rules.Init(_rules.GetConfig(), state);
    Changed();
}

// Goes on with the next event. If there is a service, only the service knows which one that is.
Routine GameCheckPointsManager::BeginNext()
{
    int64_t last = GetState()->StartedAt;
    while (!co_await _profileServer->FetchMilestoneState() && _rpc->IsConnected()) {
        co_await Seconds(30);
        if (GetState()->StartedAt != last)
            co_return; // another call has begun it meanwhile
    }
    if (!HasBegun())
        co_return;
    PayLastRewards();
    ClearBoard();
    OnBegin(TakeNewest());
    RefillBoard();
}

// Gives the player the rewards that he was about to see, unless the service has closed the event before.
Task<> GameCheckPointsManager::PayLastRewards()
{
    ShowPoints(GetState()->ProgressCounter);
    ItemDefinitionList rewards = CollectCheckpoints();
    if (!rewards.empty() && (_gameEvents->GetDay() || co_await _claim))
        _items->AddItems(rewards);
}

void GameCheckPointsManager::RefillBoard()
{
    _play->ReInitGameManager();
    PutOnBoard(_play->Game().GetLiveState().EventPoints->Cells);
    Changed();
}

bool GameCheckPointsManager::HasActiveEvent() const
{
    return _features->IsFeatureAvailable(FeatureType::MilestoneCheckPoints) == FeatureStatus::Available &&
           !GetCheckPoints().empty() && GetState()->FinishAt >= _clock->GetCurrentUnixTimeInt();
}

std::optional<int64_t> GameCheckPointsManager::GetEnd() const
{
    int64_t end = GetState()->FinishAt;
    return end == forEver ? std::nullopt : std::optional(end);
}

std::string GameCheckPointsManager::GetTimeLeft() const
{
    int64_t left = GetEnd().value_or(0) - _clock->GetCurrentUnixTimeInt();
    return left > 0 ? _times->Format(double(left)) : "";
}

CheckPointStretch GameCheckPointsManager::GetStretch(int64_t points) const
{
    bool isCounting = points < GetState()->ProgressCounter; // towards rewards that may be paid already
    int64_t start = 0, length = 0;
    for (const MilestoneCheckPointDto& checkPoint : GetCheckPoints()) {
        length = checkPoint.AggregatedPoints - start;
        bool isTaken = !isCounting && GetState()->CheckPointsTaken.Contains(checkPoint.CheckPointKey);
        if (checkPoint.AggregatedPoints > points && !isTaken)
            return {&checkPoint, points - start, length};
        start = checkPoint.AggregatedPoints;
    }
    return {nullptr, length, length};
}

// --- Its settings

template <class Entry>
static const Entry* FindOfEvent(const List<Entry>& entries, const String& event, const List<String>& keys)
{
    return FindFirst(
        entries, [&](const Entry& entry) { return entry.EventRootKey == event && keys.Contains(entry.Key); });
}

const Board::EventPointsVisualDto* GameCheckPointsManager::GetVisualConfig() const
{
    return FindOfEvent(_settings->Get<Board::EngineEventPointsVisualScopeDto>().Items,
        GetState()->MilestoneRootKey, OrEmpty(_segments->GetBoardSegment()).EventPointVisualKeys);
}

const Board::EventPointsDto* GameCheckPointsManager::GetEngineConfig() const
{
    if (_features->IsFeatureAvailable(FeatureType::MilestoneCheckPoints) != FeatureStatus::Available)
        return nullptr;
    return FindOfEvent(_settings->Get<Board::EngineEventPointsScopeDto>().Items, GetState()->MilestoneRootKey,
        OrEmpty(_segments->GetBoardSegment()).EventPointKeys);
}

std::optional<CheckPointsTargetGroupResult> GameCheckPointsManager::GetTargetGroup() const
{
    auto target = _rules.GetTargetGroup();
    if (!target)
        return {};
    const auto* group = FindBy(_rules.GetConfig().Targets->Groups,
        &MilestoneCheckPointTargetGroupDto::TargetGroup, target->TargetGroup);
    return group && _segmentation->CheckFilters(group->Filters) ? target : std::nullopt;
}

String GameCheckPointsManager::GetCheckPointSegmentKey() const
{
    const String& chosen = GetState()->MilestoneSegmentKey;
    return chosen.empty() ? _segmentKey : chosen;
}

// --- Points and rewards

const GameCheckPointsManager::PointsBooster* GameCheckPointsManager::GetBooster() const
{
    auto booster = _boosters->GetActive<CheckPointsMultiplierBooster>();
    const auto* definition = booster ? _boosters->FindDefinition(booster->BoosterKey) : nullptr;
    return definition ? definition->As<PointsBooster>() : nullptr;
}

int64_t GameCheckPointsManager::Boost(int64_t points) const
{
    auto booster = _boosters->GetActive<CheckPointsMultiplierBooster>();
    return Profile::Boost(points, booster ? &*booster : nullptr);
}

int64_t GameCheckPointsManager::AddPoints(int64_t points)
{
    _rules.AddPoints(points);
    Store();
    return GetState()->ProgressCounter;
}

void GameCheckPointsManager::ShowPoints(int64_t sum)
{
    _shownPoints = std::clamp(sum, _shownPoints, GetState()->ProgressCounter);
    POINTS_SHOWN.Invoke();
}

bool GameCheckPointsManager::HasReward(int64_t points) const
{
    return std::ranges::any_of(GetCheckPoints(), [&](const MilestoneCheckPointDto& checkPoint) {
        return checkPoint.AggregatedPoints <= points &&
               !GetState()->CheckPointsTaken.Contains(checkPoint.CheckPointKey);
    });
}

ItemDefinitionList GameCheckPointsManager::CollectCheckpoints()
{
    List<String> claimed;
    ItemDefinitionList rewards;
    for (const MilestoneCheckPointDto& checkPoint : GetCheckPoints()) {
        if (checkPoint.AggregatedPoints > _shownPoints)
            break;
        if (auto reward = _rules.TryComplete(checkPoint.CheckPointKey)) {
            claimed.push_back(checkPoint.CheckPointKey);
            rewards.Append(*reward);
        }
    }
    if (!claimed.empty()) {
        Changed();
        _claim = _profileServer->MilestoneCompleteCheckpoint(claimed);
    }
    return rewards;
}

// --- What lies on the board

void GameCheckPointsManager::PutOnBoard(const List<int32_t>& cells)
{
    const auto* visual = GetVisualConfig();
    if (visual && HasActiveEvent() && !IsCompleted())
        _actions->AddAction<SpawnObjectsAction>(cells, std::string(visual->ObjectPrefab));
}

void GameCheckPointsManager::ClearBoard()
{
    for (int32_t id : _play->Game().GetLiveState().EventPoints->Cells) {
        Ref<BaseCellView> cell = _board->GetCellView(id);
        if (!cell || cell->CanAddAdditionalView())
            continue;
        Log::Info(LogChannel::Game, "Remove checkpoint view from cell {}", id);
        cell->TakeAdditionalView()->AnimateCollect();
    }
}

}
