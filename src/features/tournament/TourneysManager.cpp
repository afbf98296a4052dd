/*
 * Joins tourneys, claims their prizes and keeps the results until a window takes them. Changes in
 * the service, the features or the lobby lead to TryUpdateLiveTourneys, which keeps one routine
 * running: it joins, then finishes, then refills the buttons, and sets a timer if a request has
 * failed. A claimed place goes through AddResult into _results, is announced by AnnounceResults
 * and leaves with TakeResult. Claims whose answer was lost stay in _lostSteps and _lostFinishes,
 * so that the next attempt repeats them with the same payload.
 */
#include "features/tournament/TourneysManager.h"

#include "app/kit/FeatureManager.h"
#include "app/states/AppStateManager.h"
#include "base/Find.h"
#include "base/Text.h"
#include "base/Waits.h"
#include "features/tournament/TournamentWindow.h"
#include "features/tournament/TourneyHudItem.h"
#include "features/tournament/TourneyPointsProcessor.h"
#include "framework/log/Log.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/OwedItems.h"
#include "game/lobby/GameUIManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/time/INtpTimer.h"
#include "sdk/tourneys/TourneysService.h"
#include "shared/ItemText.h"

namespace Game {

// The game has no clans, and plays no leagues.
static bool IsPlayed(const TourneysItem& tourney)
{
    return tourney.Type == TourneyType::Ladder && tourney.OpponentType == TourneyOpponentType::PVP;
}

void TourneysManager::Initialize()
{
    Manager::Initialize();
    // The service starts while the game connects and loads. Begun any later, it might not be ready in the
    // lobby.
    _appStates->START_STATE.Add(this, [this](AppState state) {
        if (state != AppState::ConnectServices)
            return;
        // In milliseconds. AnnounceResults compares it with the end of a tourney to tell whether
        // the player was in the game at that time.
        _beganAt = _clock->GetTime().dateTime.ToUnixMilliseconds();
        InitTourneys();
    });
    _tourneys->INITIALIZED.Add(this, &TourneysManager::TryUpdateLiveTourneys);
    _tourneys->LIST_CHANGED.Add(this, &TourneysManager::TryUpdateLiveTourneys);
    _tourneys->STATE_CHANGED.Add(
        this, [this](const TourneysItem&, TourneyState) { TryUpdateLiveTourneys(); });
    _tourneys->POINTS_RECEIVED.Add(this, [this](const TourneysItem& tourney, const TourneysSupplyPoints&) {
        if (GetState(tourney) != TourneyState::Active) // they were earned just before the end
            TryUpdateLiveTourneys();
    });
    _tourneys->SETTINGS_CHANGED.Add(this, [this] { ON_SETTINGS_CHANGED.Invoke(); });
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::Tourneys)
            TryUpdateLiveTourneys();
    });
    _ui->ON_INIT.Add(this, &TourneysManager::TryUpdateLiveTourneys); // the managers have their states
    _hudItems->FILL.Add(this, [this](HudItems& items) {
        for (const TourneysItem& tourney : _tourneys->GetTourneys()) {
            // A tourney that has ended keeps its button while points fly to it. Their landing
            // refills the buttons again, and then it goes.
            bool isSeen = GetState(tourney) == TourneyState::Active || _points->IsFlying(tourney.Id);
            auto visual = isSeen ? GetVisualInfo(tourney.Id) : std::nullopt;
            if (visual && IsPlayed(tourney))
                items.Add<TourneyHudItem>(HudSide::Right, *visual);
        }
    });
}

// Tries until the service has started, with pauses of 15, 30, 60, 120, 240, 480 and from then on
// 600 seconds. The feature is checked just once, before the first attempt.
Task<> TourneysManager::InitTourneys()
{
    if (!_features->IsFeatureAvailableRemote(FeatureType::Tourneys))
        co_return;
    for (double pause = 15;; pause = std::min(2 * pause, 600.)) {
        GameResult result =
            co_await (_tourneys->IsInitialized() ? _tourneys->ForceReinit() : _tourneys->Init());
        Log::Info(LogChannel::Tourneys, "Init result: {}", result.Success);
        if (result.Success)
            co_return;
        co_await Seconds(pause);
    }
}

// --- How they come and go

// Runs one update after another, because each claims what the last one has left.
void TourneysManager::TryUpdateLiveTourneys()
{
    // Set even while an update runs: the routine then adds another round, so a change that comes
    // during a request isn't missed.
    _isUpdateWanted = true;
    if (!_update.IsRunning())
        _update = Start(UpdateTourneys());
}

Routine TourneysManager::UpdateTourneys()
{
    auto isPossible = [this] {
        return _appStates->Current() == AppState::Lobby && _features->HasState() &&
               _tourneys->IsInitialized() &&
               _features->IsFeatureAvailable(FeatureType::Tourneys) == FeatureStatus::Available;
    };
    co_await NextFrame(); // after a long pause the game begins anew, and the next one shows what it claims
    // The wish is cleared before the work, not after it, or one that arrives in the middle of a
    // round would be lost.
    while (isPossible() && std::exchange(_isUpdateWanted, false)) {
        _isUpdateIncomplete = false;
        Log::Info(LogChannel::Tourneys, "UpdateTourneys, NTP time: {}",
            _clock->GetTime().dateTime.ToString("yyyy-MM-dd HH-mm-ss"));
        co_await JoinTourneys();
        co_await FinishTourneys();
        _hudItems->Refill();
        // This round has done what the timer was meant for. It is set anew if something failed
        // again.
        _retry.Cancel();
        if (_isUpdateIncomplete)
            UpdateLater();
        else
            _retryPause = 0;
    }
}

void TourneysManager::UpdateLater()
{
    // The first pause is clamp(0, 15, 600) = 15 seconds, then 30, 60 and so on up to 600. A
    // complete round sets it back to 0.
    _retryPause = std::clamp(2 * _retryPause, 15., 600.);
    _retry = Delay(this, _retryPause, [this] { TryUpdateLiveTourneys(); });
}

Task<> TourneysManager::JoinTourneys()
{
    std::set<String> series;
    // A copy, since the service may change its list while a request is awaited.
    for (const TourneysItem& tourney : List<TourneysItem>(_tourneys->GetTourneys())) {
        // One attempt for each root key. The key is inserted last, so a tourney that can't be
        // joined doesn't use it up for the next one of its series.
        if (!IsPlayed(tourney) || !_tourneys->CanJoin(tourney) || !series.insert(tourney.RootKey).second)
            continue;
        // The listed tourney just names the series. The one to join is the active one that the
        // service picks for it, which may be another.
        const TourneysItem* target = _tourneys->GetTargetTourney(tourney.RootKey, TourneyState::Active);
        if (!target)
            Log::Info(LogChannel::Tourneys, "Can't find tourney for root key {}", tourney.RootKey);
        if (!target || !_tourneys->CanJoin(*target))
            continue;
        GameResult result = co_await _tourneys->Join(target->Id);
        Log::Info(LogChannel::Tourneys, "Join result {}: {}", tourney.RootKey, result.Success);
        // A server error is worth another attempt later. Other failures don't ask for one.
        _isUpdateIncomplete |= result.ServerError != GameServerError::NoError;
    }
}

static constexpr const char* unseenKey = "UnseenTourneys";

// The list is in the preferences, so a claimed result that nobody has seen is still known after a
// restart.
bool TourneysManager::IsUnseen(const String& tourneyId) const
{
    return _prefs->Get<List<String>>(unseenKey).Contains(tourneyId);
}

// Keeps the tourney from the claim until the player has seen the results, or the service has forgotten it.
void TourneysManager::SetUnseen(const String& tourneyId, bool isUnseen)
{
    auto unseen = _prefs->Get<List<String>>(unseenKey);
    // The id itself is removed, too, so adding it below can't make a duplicate.
    unseen.RemoveWhere([&](const String& id) { return id == tourneyId || !_tourneys->FindTourney(id); });
    if (isUnseen)
        unseen.push_back(tourneyId);
    _prefs->SetAsync(unseenKey, unseen);
}

static auto IsOf(const String& tourneyId)
{
    // Holds a reference to the id, so the predicate mustn't outlive that string.
    return
        [&tourneyId](const TourneyFinishPositionInfo& result) { return result.Tourney.Item.Id == tourneyId; };
}

// Claims the prizes of finished tourneys. Steps are paid without a word, unless points are on their way that
// will show them.
Task<> TourneysManager::FinishTourneys()
{
    for (const TourneysItem& tourney : List<TourneysItem>(_tourneys->GetTourneys())) {
        TourneyState state = GetState(tourney);
        if (!IsPlayed(tourney) || !_tourneys->FindRewardState(tourney.Id) ||
            state == TourneyState::Upcoming || state == TourneyState::Expired)
            continue;
        bool isOver = state != TourneyState::Active;
        // After the end waiting points have no flight to come. Once they are dropped, their steps
        // are claimed right here, unless a flight is already under way.
        if (isOver)
            _points->Drop(tourney.Id);
        if (!_points->IsExpecting(tourney.Id))
            _owed->Pay(co_await CollectCheckpoints(tourney.Id));
        // Looked up again, because the claim above was awaited and the state may have changed
        // since.
        const TourneysRewardState* rewards = _tourneys->FindRewardState(tourney.Id);
        if (isOver && rewards && !rewards->IsPositionRewardTaken)
            co_await ClaimPosition(tourney);
        else if (isOver && IsUnseen(tourney.Id) && std::ranges::none_of(_results, IsOf(tourney.Id)))
            co_await AddResult(tourney.Id, {}, {}); // the game has ended before the player had time for it
    }
}

Task<> TourneysManager::ClaimPosition(TourneysItem tourney)
{
    // Either the payload of a claim whose answer was lost, or a new one. It stays in the map until
    // an answer arrives, so a repeated claim carries the same transaction id.
    TourneyFinishPayload payload = _lostFinishes[tourney.Id];
    // Marked before the request: if the game ends during the claim, the next start still knows
    // that there is a result to show.
    SetUnseen(tourney.Id, true);
    auto answer = co_await _tourneys->ClaimPositionReward(tourney.Id, ToJson(payload));
    Log::Info(LogChannel::Tourneys, "ClaimPositionRewardAsync {}: {}", tourney.Key, answer.Success);
    if (!answer.IsLost)
        _lostFinishes.erase(tourney.Id);
    if (!answer.Success && answer.Error() != TourneysError::TournamentRewardTaken) {
        // The game's clock may run ahead of the service's. Then the tourney is finished here but
        // not yet there, and the claim is tried again later.
        bool isEarly = answer.Error() == TourneysError::NotAllowedDueToStage && // by the service's clock
                       GetState(tourney) == TourneyState::Finished;
        _isUpdateIncomplete |= isEarly || answer.ServerError != GameServerError::NoError;
        if (answer.Refusal != 0) // there are no results to be seen
            SetUnseen(tourney.Id, false);
        co_return;
    }
    co_await AddResult(tourney.Id, payload, _items->Owe(ReadItems(answer.Data->Items)));
}

// Takes its arguments by value, as it goes on after an await, when the caller's data may have
// changed.
Task<> TourneysManager::AddResult(String tourneyId, TourneyFinishPayload payload, Rewards prize)
{
    auto visual = GetVisualInfo(tourneyId);
    if (!visual) // the player has no entry, so there is nothing to show
        co_return _owed->Pay(prize);

    auto place = co_await GetOwnPlace(visual->Info);
    TourneyFinishPositionInfo result{std::move(*visual), payload, place, std::move(prize)};
    // Automatic throws would let the player miss it. But free ones are soon over.
    if (!_dices->IsUnlimitDice())
        _playButton->ResetAutoPlayMode();
    // A result is left out of the queue just when it has no prize and its tourney is in _finished.
    // It then counts as seen at once, but the event below is still invoked.
    if (!result.Prize.empty() || !_finished.contains(tourneyId))
        _results.push_back(result);
    else
        SetUnseen(tourneyId, false);
    ON_FINISH_POSITION.Invoke(result);
    // One announcement is enough: a result that is added while it waits for peace is in the copy
    // it makes afterwards.
    if (!_results.empty() && !_announcement.IsRunning())
        _announcement = Start(AnnounceResults());
}

// Opens the results as soon as the player has time for them. Those of an earlier day have their turn among
// other windows, but whoever has seen a tourney end needn't throw first.
Routine TourneysManager::AnnounceResults()
{
    co_await _queue->Await(Peace::Rest);
    auto awaited = _results; // a copy, since each window takes its own out of there
    // If the game began at 1000, a tourney that ended at 900 is removed here and one that ended at
    // 1500 gets its window now.
    std::erase_if(
        awaited, [this](const auto& result) { return result.Tourney.Item.FinishStartsAt <= _beganAt; });
    for (const TourneyFinishPositionInfo& result : awaited)
        _queue->ShowAwaited(TournamentWindowData{.Tourney = result.Tourney});
    // Older results stay in _results. The trigger is fired for them when there is no fresh one to
    // show.
    if (awaited.empty() && !_results.empty())
        _queue->FireQueueTrigger(QueueTriggerType::Board);
}

// Hands the result over once and marks it as seen. A second call for the same tourney gives
// nothing.
std::optional<TourneyFinishPositionInfo> TourneysManager::TakeResult(const String& tourneyId)
{
    auto found = std::ranges::find_if(_results, IsOf(tourneyId));
    if (found == _results.end())
        return {};
    SetUnseen(tourneyId, false);
    TourneyFinishPositionInfo result = std::move(*found);
    _results.erase(found);
    return result;
}

// --- What there is

static TourneyCustomData ReadCustomData(const Json& custom)
{
    // Missing or unreadable data gives the defaults, so a mistake there doesn't hide the tourney.
    try {
        return custom.IsNull() ? TourneyCustomData() : custom.As<TourneyCustomData>();
    } catch (const JsonError& error) {
        Log::Warning(LogChannel::Tourneys, "Can't parse custom data: {}", error.what());
        return {};
    }
}

// Gives nothing unless the tourney, the player's entry and the terms are all known. The result is
// a copy, so callers may keep it across an await while the service changes its list.
std::optional<TourneyVisualInfo> TourneysManager::GetVisualInfo(const String& tourneyId) const
{
    const TourneysItem* tourney = _tourneys->FindTourney(tourneyId);
    const TourneysInfo* info = _tourneys->FindInfo(tourneyId);
    auto terms = tourney && info ? _tourneys->GetTerms(*tourney) : std::nullopt;
    if (!terms)
        return {};
    TourneyVisualInfo visual{.Item = *tourney, .Info = *info, .Terms = std::move(*terms)};
    // Read from visual, because the terms have just been moved there.
    visual.CustomData = ReadCustomData(visual.Terms.Custom);
    auto orCup = [](String& picture) {
        if (picture.empty())
            picture = "icon_tournament";
    };
    orCup(visual.CustomData.IconImage);
    orCup(visual.CustomData.IconBtnImage);
    orCup(visual.CustomData.HeaderImage);
    return visual;
}

TourneyState TourneysManager::GetState(const TourneysItem& tourney) const
{
    return _tourneys->GetState(tourney);
}

double TourneysManager::GetSecondsLeft(const TourneysItem& tourney) const
{
    return _tourneys->GetTimeLeft(tourney).TotalSeconds();
}

int64_t TourneysManager::GetPoints(const String& tourneyId) const
{
    const TourneysRewardState* state = _tourneys->FindRewardState(tourneyId);
    return state ? state->MaxUserPoints : 0;
}

// Counts the steps whose prizes have been taken, not those merely reached. Without a reward state
// it is 0.
int64_t TourneysManager::CountCollectedSteps(const TourneyVisualInfo& tourney) const
{
    const TourneysRewardState* state = _tourneys->FindRewardState(tourney.Item.Id);
    return std::ranges::count_if(tourney.Terms.Steps, [state](const TourneysStep& step) {
        return state && state->CheckPointsRewardsTaken.Contains(step.Points);
    });
}

Rewards TourneyVisualInfo::GetPositionRewards(const GameItemsManager& items, int64_t place) const
{
    // Both ends belong to the range: From 4 and To 10 pay places 4 and 10, but not 11. If ranges
    // overlap, the first one counts.
    const auto* reward = FindFirst(Terms.PositionRewards,
        [place](const TourneysPositionReward& reward) { return reward.From <= place && place <= reward.To; });
    return reward ? items.ToRewards(ReadItems(reward->Items)) : Rewards();
}

ItemDefinitionList ReadItems(const List<Json>& items)
{
    ItemDefinitionList rewards;
    for (const Json& item : items) {
        // Caught for each item, so one that can't be read costs only itself and the others are
        // still paid.
        try {
            rewards.push_back(CreateItemDefinition(item.As<ItemText>()));
        } catch (const std::exception& error) {
            Log::Warning(LogChannel::Tourneys, "Can't parse reward: {}", error.what());
        }
    }
    return rewards;
}

// --- Points and steps

std::string TourneysManager::GetOwnMember() const
{
    // The leaderboard knows its members by the account id as text. The comparison with
    // LeaderboardItem::Member depends on this form.
    return fmt::format("{}", _account->GetAccountInternalUserId());
}

Task<std::optional<TourneyLeaderboardInfo>> TourneysManager::GetLeaderBoard(TourneysInfo info, int64_t count)
{
    auto answer = co_await _leaderboards->Top(info.LadderKey, count, GetOwnMember());
    if (!answer.Data)
        co_return std::nullopt;
    TourneyLeaderboardInfo board{.TourneyId = info.TourneyId, .Items = answer.Data->Items};
    List<int64_t> ids;
    for (const LeaderboardItem& item : board.Items) {
        // A member whose name is no number stays on the board but gets no profile, so Profiles
        // needn't match Items one to one.
        if (auto id = ParseNumber<int64_t>(item.Member))
            ids.push_back(*id);
    }
    board.Profiles = co_await _players->GetPlayerInfoListAsync(ids);
    // Lets the button show the place from this board without a request of its own.
    ON_LEADERBOARD_RECEIVED.Invoke(board);
    co_return board;
}

Task<std::optional<int64_t>> TourneysManager::GetOwnPlace(TourneysInfo info)
{
    auto answer = co_await _leaderboards->Member(info.LadderKey, GetOwnMember());
    co_return answer.Data ? std::optional(answer.Data->Item.Place) : std::nullopt;
}

// Claims the steps that are due and returns their prizes. Paying them out is left to the caller,
// as FinishTourneys does.
Task<Rewards> TourneysManager::CollectCheckpoints(String tourneyId)
{
    co_await Until([this] { return !_isClaiming; }); // or it would be claimed twice
    // Looked up after the wait, since the claim before may have taken some of the steps.
    const TourneysItem* tourney = _tourneys->FindTourney(tourneyId);
    StepsClaim claim{.Steps = tourney ? _tourneys->GetDueCheckPoints(*tourney) : List<int32_t>()};
    auto lost = _lostSteps.extract(tourneyId);
    // A lost claim goes first, with its old steps and payload. If step 10 was lost and 50 has been
    // reached since, this claims 10 and the call at the end claims 50.
    if (lost)
        claim = lost.mapped();
    if (claim.Steps.empty())
        co_return {};
    _isClaiming = true;
    auto answer = co_await _tourneys->ClaimCheckPoints(tourneyId, claim.Steps, ToJson(claim.Payload));
    // Must be cleared before the method calls itself below, because that call waits for it.
    _isClaiming = false;
    bool hasFailed = answer.ServerError != GameServerError::NoError;
    _isUpdateIncomplete |= hasFailed;
    // Within an update the routine sets the timer itself. A claim made outside one has to do it
    // here.
    if (hasFailed && !_update.IsRunning())
        UpdateLater();
    if (answer.IsLost)
        _lostSteps[tourneyId] = claim;
    if (!answer.Success)
        co_return {};
    TourneyCheckpointCollectInfo info{.TourneyId = tourneyId, .Payload = claim.Payload};
    ItemDefinitionList won;
    for (const auto& [step, items] : answer.Data->Items)
        won.Append(ReadItems(items));
    info.Items = _items->Owe(won);
    ON_CHECKPOINTS_COLLECT.Invoke(info);
    if (lost) { // others may have been reached since
        // Each claim has its own event, while the caller gets the prizes of both together.
        Rewards others = co_await CollectCheckpoints(tourneyId);
        info.Items.insert(info.Items.end(), others.begin(), others.end());
    }
    co_return info.Items;
}

}
