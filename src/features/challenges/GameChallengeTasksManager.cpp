/*
 * Runs timed challenges from their start to the payment of their prizes. The state lives in
 * _rules, and Update is the one place that replaces it, whether the new list comes from the
 * service, the stored file, a new day or the end of a challenge. Each second End hands expired
 * challenges over to be paid, then BeginDay looks for the event of the day. Events that the
 * service announces go through Join instead. Claims pass through Follow, which lets Join wait for
 * them. OnSecond does nothing until Begin has set _hasBegun.
 */
#include "features/challenges/GameChallengeTasksManager.h"

#include "app/kit/FeatureManager.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "clients/profile/NotifyMessages.h"
#include "clients/profile/SettingsScopes.h"
#include "features/challenges/ChallengeTasksButton.h"
#include "framework/application/TimerManager.h"
#include "framework/log/Log.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/OrEmpty.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/events/GameEventsManager.h"
#include "game/items/GameItemsManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

void GameChallengeTasksManager::Initialize()
{
    Manager::Initialize();
    _timer->ONE_SECOND_TICK.Add(this, &GameChallengeTasksManager::OnSecond);
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::ChallengeTasks)
            Begin();
    });
    _notify->Handle<ChallengeEventStartedNotifyMessage>(this, [this](const auto& message) {
        _events.push_back(*message.ChallengeEvent);
        if (_hasBegun) // else the prizes of the last one would be paid before their window opens
            JoinEvents();
    });
    _notify->Handle<ChallengesUpdateNotifyMessage>(
        this, [this](const auto& message) { Merge(message.UpdatedChallenges); });
    // Progress is counted here only while offline. Online the counts arrive by
    // ChallengesUpdateNotifyMessage, so counting here too would add the same action twice.
    _processor->PROGRESS.Add(this, [this](GameActionType action, int32_t count) {
        if (!_rpc->Settings.Online && IsAvailable() && !_rules.HandleProgress(action, count).empty())
            Changed();
    });
    _hudItems->FILL.Add(this, [this](HudItems& items) {
        for (const Challenge& challenge : GetChallenges())
            items.Add<ChallengeTasksButton>(HudSide::Right, challenge.EventKey, GetEvent(challenge).Icon);
    });
}

bool GameChallengeTasksManager::IsAvailable() const
{
    return _features->IsFeatureAvailable(FeatureType::ChallengeTasks) == FeatureStatus::Available;
}

// --- What is there

bool GameChallengeTasksManager::IsRunning(const Challenge& challenge) const
{
    // The main reward alone doesn't finish a challenge: with 5 tasks, of which 4 are rewarded, it
    // goes on until the fifth is taken or time runs out. The last moment, ExpiresAt itself, still
    // belongs to it.
    bool isFinished = challenge.Rewarded && std::ranges::all_of(challenge.Tasks, &ChallengeTaskDto::Rewarded);
    return !isFinished && challenge.ExpiresAt >= _clock->GetTime().dateTime && IsAvailable();
}

List<ChallengeDto> GameChallengeTasksManager::GetChallenges() const
{
    List<Challenge> running = _rules.GetState().Challenges;
    running.RemoveWhere([this](const Challenge& challenge) { return !IsRunning(challenge); });
    return running;
}

const ChallengeDto* GameChallengeTasksManager::Find(const String& eventKey) const
{
    const Challenge* challenge = FindBy(_rules.GetState().Challenges, &Challenge::EventKey, eventKey);
    return challenge && IsRunning(*challenge) ? challenge : nullptr;
}

const ChallengeEventDto& GameChallengeTasksManager::GetEvent(const Challenge& challenge) const
{
    // The rehearsed event isn't among the settings, so it is looked up first. An empty key never
    // matches it.
    if (!challenge.EventKey.empty() && challenge.EventKey == _rehearsed.Key)
        return _rehearsed;
    return OrEmpty(
        FindBy(_settings->Get<ChallengeEventScopeDto>().Items, &ChallengeEventDto::Key, challenge.EventKey));
}

const ChallengeEventSegmentDto& GameChallengeTasksManager::GetSegment(const Challenge& challenge) const
{
    return OrEmpty(
        FindBy(GetEvent(challenge).Segments, &ChallengeEventSegmentDto::SegmentKey, challenge.SegmentKey));
}

// --- How they begin and go on

void GameChallengeTasksManager::Begin()
{
    // Must be set before OnSecond, which returns at once without it. It is also set when the
    // feature is unavailable, so that later ticks still end challenges and pay what was won.
    _hasBegun = true;
    if (!IsAvailable())
        return Log::Warning(LogChannel::ChallengeTasks, "Feature ChallengeTasks is not available!");
    OnSecond();
    JoinEvents();
}

void GameChallengeTasksManager::OnSecond()
{
    if (!_hasBegun)
        return;
    // Ending comes first: expired challenges are then paid and gone before BeginDay puts a new
    // list in place of the old one.
    End(_clock->GetTime().dateTime);
    BeginDay();
}

void GameChallengeTasksManager::End(DateTime now)
{
    List<Challenge> left = _rules.GetState().Challenges;
    // Keeps those that still run at the front, in their order. With now at 12:00:00, a challenge
    // that expires at 12:00:00 stays and one that expires at 11:59:59 ends.
    auto over = std::stable_partition(
        left.begin(), left.end(), [&](const Challenge& challenge) { return challenge.ExpiresAt >= now; });
    // Without this return, each tick would store the state and refill the HUD for nothing.
    if (over == left.end())
        return;
    for (const Challenge& challenge : List<Challenge>(over, left.end()))
        HandOver(challenge);
    left.erase(over, left.end());
    Update(std::move(left));
}

// Pays what the player has won but not taken in time: what it is worth now, however late the answers come.
Task<> GameChallengeTasksManager::HandOver(Challenge over)
{
    const ChallengeEventSegmentDto& segment = GetSegment(over);
    RewardVariationsPopupData prizes;
    std::vector<Prize> claims;
    if (IsMainRewardDue(over)) {
        prizes = MakePrizeWindow(over);
        const auto* choice = GetChoice(over);
        // Rewards[0] exists here, since IsMainRewardDue is false for a segment without rewards. A
        // player who made no choice gets this first one.
        const ChallengeEventRewardDto& reward = choice ? *choice : segment.Rewards[0];
        over.Rewarded = true;
        claims.push_back({_items->Convert(reward.RewardItems),
            Follow(_profileServer->ClaimChallengeEvent(over.EventKey, reward.RewardKey), over)});
    }
    for (ChallengeTaskDto& task : over.Tasks) {
        const auto* settings = FindBy(segment.Tasks, &ChallengeEventTaskDto::TaskKey, task.TaskKey);
        // The order of the conditions matters: exchange marks a task as rewarded only if it is
        // known and completed. A task that was rewarded before is skipped, so it isn't claimed
        // twice.
        if (!settings || !task.Completed || std::exchange(task.Rewarded, true))
            continue;
        claims.push_back({_items->Convert(settings->RewardItems),
            Follow(_profileServer->ClaimChallengeTask(over.EventKey, task.TaskKey), over)});
    }
    // Remembers the challenge with its claims marked. If late news brings it back, Update copies
    // the marks, and the next End finds only what wasn't claimed before.
    _over.push_back(over);
    prizes.Title = std::string(GetEvent(over).Name); // the player may have been away for long
    co_await PayPrizes(std::move(prizes), std::move(claims));
}

// The service may take an hour to decide on a claim. The other prizes don't wait for it, but come in as few
// windows as possible.
Task<> GameChallengeTasksManager::PayPrizes(RewardVariationsPopupData window, std::vector<Prize> prizes)
{
    auto isDecided = [](const Prize& prize) { return prize.Claim.IsDone(); };
    while (!prizes.empty()) {
        // Waits for the first decision, then gives the others a limited time to share its window.
        // If two of three claims are decided by then, those two come in one window and the third
        // in a later one.
        co_await Until([&] { return std::ranges::any_of(prizes, isDecided); });
        co_await UntilOrLate([&] { return std::ranges::all_of(prizes, isDecided); }, 5);
        auto undecided = std::stable_partition(prizes.begin(), prizes.end(), isDecided);
        ItemDefinitionList won;
        for (auto prize = prizes.begin(); prize != undecided; ++prize) {
            if (prize->Claim.Result())
                won.Append(prize->Items);
        }
        // Refused claims leave the list too, so the loop ends once each claim is decided. If all
        // of this round were refused, no window is shown.
        prizes.erase(prizes.begin(), undecided);
        if (won.empty())
            continue;
        window.Items = _items->Owe(won);
        // OwesPrizes is true from here until the window is done, which keeps the window of the
        // next challenge out of the queue. It is a count, as several ended challenges can be paid
        // at the same time.
        ++_waitingPrizes;
        co_await _queue->ShowAfterThrow(window, Peace::Rest);
        --_waitingPrizes;
    }
}

RewardVariationsPopupData GameChallengeTasksManager::MakePrizeWindow(const Challenge& challenge) const
{
    const ChallengeEventDto& event = GetEvent(challenge);
    RewardVariationsPopupData window{
        .Frame = std::string(event.HeaderMainReward), .Title = std::string(event.TitleMainReward)};
    if (!event.HeaderReward.empty())
        window.Picture = event.HeaderReward;
    return window;
}

void GameChallengeTasksManager::BeginDay()
{
    auto today = _gameEvents->GetEventOfDay<ChallengeEventScopeDto>();
    if (!today || !IsAvailable())
        return;
    const auto& known = _rules.GetState().Challenges;
    // A challenge with the same start means that today's has begun already. Finished ones stay in
    // the state until they expire, so a player who has won everything by noon doesn't get the same
    // event again at the next tick.
    const auto* segment = FindBy(known, &Challenge::StartsAt, today->StartsAt)
                              ? nullptr
                              : _gameEvents->FindSegment<ChallengeEventScopeDto>(*today);
    if (!segment)
        return;
    // This comes before Update, which through ForgetOlder may delete the choice of main reward
    // that HandOver reads.
    for (const Challenge& ahead : known) // begun while the device's clock was ahead
        HandOver(ahead);
    Update({MakeChallenge(today->EventKey, *segment, today->StartsAt, today->FinishAt)});
}

void GameChallengeTasksManager::JoinEvents()
{
    _gameEvents->JoinEach<ActiveChallengeEventDto>(
        FeatureType::ChallengeTasks, &_events, [this](auto active) { return Join(std::move(active)); });
}

Task<> GameChallengeTasksManager::Join(ActiveChallengeEventDto active)
{
    // The same key with an earlier start is an earlier run of the event and doesn't count as
    // known, so an event can be joined again when it returns.
    auto isKnown = [&] {
        const Challenge* known = FindBy(_rules.GetState().Challenges, &Challenge::EventKey, active.EventKey);
        return known && known->StartsAt >= active.StartsAt;
    };
    if (active.ChallengeActivated || isKnown())
        co_return;
    // End keeps challenges that expire exactly at the time it is given. One that expires at
    // 10:00:00, when this one starts, ends only because End is told 10:00:01. It must run before
    // the wait below, as the claims it makes are what IsPaying looks at.
    End(active.StartsAt + TimeSpan(0, 0, 1));          // also the one that ends as this one starts
    co_await Until([this] { return !IsPaying(); }, 1); // then the service may forget the last one
    const auto* segment = _gameEvents->FindSegment<ChallengeEventScopeDto>(active);
    if (!segment)
        co_return;
    auto call = _profileServer->ActivateChallenge(active.EventKey, segment->SegmentKey);
    // isKnown is asked again because the state may have changed during the waits above.
    if (co_await call.Ended() && !isKnown()) // else news of it has come first
        Merge({*call.Result().ActivatedChallenge});
}

Task<bool> GameChallengeTasksManager::Follow(Task<bool> claim, Challenge challenge)
{
    // Holds one entry for each open claim, so three claims of one challenge add three equal times.
    // Each claim removes one of them, and the challenge counts as unpaid until the last is
    // decided.
    _unpaid.push_back(challenge.ExpiresAt);
    // Offline there is no answer to wait for, and the prize counts as paid at once.
    bool isPaid = !_rpc->Settings.Online || co_await claim;
    _unpaid.erase(std::ranges::find(_unpaid, challenge.ExpiresAt));
    co_return isPaid;
}

// Returns whether the next challenge must wait for the prizes of the last one. Half a day is long enough: the
// player shall have some time for the next one, too.
bool GameChallengeTasksManager::IsPaying() const
{
    DateTime now = _clock->GetTime().dateTime;
    // An open claim of a challenge that ended at 10:00 holds the next one back until 22:00 at the
    // latest. Claims made while a challenge still runs count as well, since their end lies ahead.
    return std::ranges::any_of(_unpaid, [&](DateTime end) { return now < end + TimeSpan(12, 0, 0); });
}

void GameChallengeTasksManager::Rehearse(ChallengeEventDto event, const Challenge& challenge)
{
    // The event must be in place before Update, which refills the HUD and so asks GetEvent for the
    // icon.
    _rehearsed = std::move(event);
    Update({challenge});
}

// A prize that the player has claimed stays claimed, though the service may have sent this message before it
// knew of the claim.
static void KeepClaims(ChallengeDto& challenge, const ChallengeDto& old)
{
    challenge.Rewarded |= old.Rewarded;
    for (ChallengeTaskDto& task : challenge.Tasks) {
        const auto* oldTask = FindBy(old.Tasks, &ChallengeTaskDto::TaskKey, task.TaskKey);
        task.Rewarded |= oldTask && oldTask->Rewarded;
    }
}

// The service tells only of those that have changed, and its news of the last event may come late.
void GameChallengeTasksManager::Merge(const List<Challenge>& changed)
{
    // Starts from the present list, so challenges that the message doesn't mention stay. News with
    // an earlier start than the known one is dropped; the same or a later start replaces it, and
    // Update then restores the claims.
    List<Challenge> challenges = _rules.GetState().Challenges;
    for (const Challenge& challenge : changed) {
        Challenge* known = FindBy(challenges, &Challenge::EventKey, challenge.EventKey);
        if (!known)
            challenges.push_back(challenge);
        else if (known->StartsAt <= challenge.StartsAt)
            *known = challenge;
    }
    Update(std::move(challenges));
}

void GameChallengeTasksManager::Update(List<Challenge> challenges)
{
    // Copied before Init replaces the state. The ended challenges are added so that their claims,
    // too, survive late news.
    List<Challenge> known = _rules.GetState().Challenges;
    known.Append(_over);
    for (Challenge& challenge : challenges) {
        for (const Challenge& old : known) {
            if (old.EventKey == challenge.EventKey && old.StartsAt == challenge.StartsAt)
                KeepClaims(challenge, old);
        }
        ForgetOlder(challenge);
    }
    _rules.Init(_settings->Get<ChallengeEventScopeDto>().Items, {.Challenges = std::move(challenges)});
    // Comes after Init, because filling the HUD reads the new challenges back through
    // GetChallenges.
    _hudItems->Refill();
    Changed();
}

void GameChallengeTasksManager::Changed()
{
    _storage->Store(*this);
    CHANGE_STATE.Invoke();
}

// --- What it pays

ItemDefinitionList GameChallengeTasksManager::ClaimTasks(const String& eventKey)
{
    ItemDefinitionList won;
    const Challenge* challenge = Find(eventKey);
    // The loop runs over a copy of the tasks, as TryCompleteTask works on the state they come
    // from. If the challenge isn't running, the copy is empty and nothing is won.
    for (const ChallengeTaskDto& task : challenge ? challenge->Tasks : List<ChallengeTaskDto>()) {
        if (auto reward = _rules.TryCompleteTask(eventKey, task.TaskKey)) {
            won.Append(reward->Items);
            // The items are returned without waiting for the answer. Follow only keeps the claim
            // in _unpaid meanwhile.
            Follow(_profileServer->ClaimChallengeTask(eventKey, task.TaskKey), *challenge);
        }
    }
    Changed();
    return won;
}

ItemDefinitionList GameChallengeTasksManager::ClaimMainReward(const String& eventKey)
{
    const Challenge* challenge = Find(eventKey);
    // Without a choice nothing is claimed here and the reward stays open. HandOver picks one for
    // the player only at the end.
    const auto* choice = challenge ? GetChoice(*challenge) : nullptr;
    auto reward = choice ? _rules.TryCompleteEvent(eventKey, choice->RewardKey) : std::nullopt;
    if (!reward)
        return {};
    Follow(_profileServer->ClaimChallengeEvent(eventKey, choice->RewardKey), *challenge);
    Changed();
    return reward->Items;
}

bool GameChallengeTasksManager::IsMainRewardDue(const Challenge& challenge) const
{
    const ChallengeEventSegmentDto& segment = GetSegment(challenge);
    // Counts completed tasks, whether or not their own rewards were taken. With a threshold of 3,
    // three completed tasks out of five are enough.
    return !challenge.Rewarded && !segment.Rewards.empty() &&
           std::ranges::count(challenge.Tasks, true, &ChallengeTaskDto::Completed) >=
               segment.CompleteThreshold;
}

// --- What the device remembers

static std::string KeyOf(const ChallengeDto& challenge)
{
    // The start time isn't part of the key, so a later run of an event in the same segment finds
    // the entries of the earlier one. GetSeen and ForgetOlder therefore compare StartsAt.
    return fmt::format("Challenge_{}_{}", challenge.EventKey, challenge.SegmentKey);
}

static std::string ChoiceKeyOf(const ChallengeDto& challenge)
{
    return KeyOf(challenge) + "_RewardKey";
}

const ChallengeEventRewardDto* GameChallengeTasksManager::GetChoice(const Challenge& challenge) const
{
    // A stored key that fits no reward of the segment counts as no choice.
    return FindBy(GetSegment(challenge).Rewards, &ChallengeEventRewardDto::RewardKey,
        _prefs->Get<String>(ChoiceKeyOf(challenge)));
}

void GameChallengeTasksManager::ChooseMainReward(const Challenge& challenge, const String& rewardKey)
{
    _prefs->SetAsync(ChoiceKeyOf(challenge), rewardKey);
    CHOOSE_MAIN_REWARD.Invoke(challenge, rewardKey);
}

std::optional<ChallengeDto> GameChallengeTasksManager::GetSeen(const Challenge& challenge) const
{
    if (!_prefs->Has(KeyOf(challenge)))
        return {};
    auto seen = _prefs->Get<Challenge>(KeyOf(challenge));
    return seen.StartsAt == challenge.StartsAt ? std::optional(seen) : std::nullopt;
}

void GameChallengeTasksManager::ForgetOlder(const Challenge& challenge)
{
    // Entries of the present run are kept. Those of another run go, together with the choice, or
    // the new run would start with the old reward chosen.
    if (!_prefs->Has(KeyOf(challenge)) || GetSeen(challenge))
        return;
    _prefs->Delete(KeyOf(challenge));
    _prefs->Delete(ChoiceKeyOf(challenge));
}

void GameChallengeTasksManager::SetSeen(const Challenge& challenge)
{
    _prefs->SetAsync(KeyOf(challenge), challenge);
    CHANGE_STATE.Invoke();
}

void GameChallengeTasksManager::Restore()
{
    // Without a readable state it starts with an empty list.
    Update(_storage->Read<ChallengesState>(File()).value_or(ChallengesState()).Challenges);
}

std::function<std::string()> GameChallengeTasksManager::Text() const
{
    // Captures a copy, so the text shows the state at the time of this call, even if it is made
    // later.
    return [state = _rules.GetState()] { return ToJson(state, JsonLayout::Indented); };
}

}
