/*
 * Keeps the player's dice. DicesManager does the counting, while this class supplies it with the
 * time, the level's rules, the boosters and the owed items, and turns its changes into stored
 * state and events. OnBegin brings the stored state, and handlers that may run earlier check
 * HasBegun. The refill depends on the time, so it is brought up to date before dice are added or
 * free throws begin. The bet is stored here too, but GameMultiplierManager directs it.
 */
#include "game/board/GameDiceProgressManager.h"

#include "app/kit/FeatureManager.h"
#include "app/kit/PushNotificationsManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "framework/application/TimerManager.h"
#include "framework/log/Log.h"
#include "game/OrEmpty.h"
#include "game/board/BoardSources.h"
#include "game/board/GameMultiplierManager.h"
#include "game/items/GameBoosterManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/settings/GameSegmentsManager.h"
#include "shared/Numbers.h"

namespace Game {

using namespace Board;

void GameDiceProgressManager::Initialize()
{
    StateKeeper::Initialize();
    _dices.CHANGED.Add(this, &GameDiceProgressManager::Changed);
    // A changed state counts as progress too, so whoever shows the dice can listen to
    // CHANGE_PROGRESS alone.
    CHANGE_STATE.Add(this, [this] { CHANGE_PROGRESS.Invoke(); });
    _timer->ONE_SECOND_TICK.Add(this, &GameDiceProgressManager::OnOneSecondTick);
    _push->READY_FOR_SCHEDULE_NOTIFICATIONS.Add(this, &GameDiceProgressManager::ScheduleReminder);
    _segmentation->COLLECT_FIELDS.Add(
        this, [this](CustomFields& fields) { fields.Put("dice", Newest().Amount); });
    _levels->RULES_CHANGED.Add(this, [this](Profile::ImprovementType type) {
        if (type == Profile::ImprovementType::Dices)
            UpdateRules();
    });
    _boosters->CHANGE_STATE.Add(this, &GameDiceProgressManager::OnBoostersChanged);
    _owed->PAYING.Add(this, [this] {
        if (HasBegun())
            RefillDices();
    });
}

void GameDiceProgressManager::OnBegin(State newest)
{
    // A state that equals a fresh one means that nothing was stored, and Init then gets none. This
    // has to be settled before newest is moved away.
    bool isNewPlayer = newest == State();
    // With RefillAt at 1000 and the time at 400, ahead is 600. RefillAt becomes 400, which is now,
    // and the end of the free throws moves 600 seconds back as well, so that they last no longer
    // than they should.
    if (int64_t ahead = newest.RefillAt - Now(); ahead > 0) { // stored with a wrong clock
        newest.RefillAt -= ahead;
        if (newest.UnlimitExpiresAt)
            *newest.UnlimitExpiresAt -= TimeSpan::FromSeconds(double(ahead));
    }
    // The order matters: the rules and the refill work on the state set here, and the multiplier
    // begins with the bet in it.
    _dices.Init(GetConfig(), isNewPlayer ? std::nullopt : std::optional(std::move(newest)));
    UpdateRules();
    _multiplier->Begin(_dices.GetState().Multiplier);
}

void GameDiceProgressManager::UpdateRules()
{
    // Set before the refill, which then goes by the new rules.
    _dices.SetDiceRules(_levels->GetRules(&BoardRulesManager::Dices));
    RefillDices();
}

// The service already counts what the player has won but hasn't seen arrive.
DicesManager::Refill GameDiceProgressManager::RefillDices()
{
    return _dices.UpdateRefillState(Now(), _owed->CountOwed(DiceItem()));
}

DicesConfig GameDiceProgressManager::GetConfig() const
{
    return {*OrEmpty(_segments->GetBoardSegment()).Dices, _boosters->GetActive()};
}

void GameDiceProgressManager::OnBoostersChanged()
{
    if (!HasBegun())
        return;
    DicesConfig config = GetConfig();
    // Compared before Init, which takes the new config and would leave nothing to compare with.
    bool bringsOtherBets = config.AllowedMultipliers != _dices.GetAllowedMultipliers();
    // The current state is passed back in, so a booster that starts or ends changes the config but
    // not the dice in hand.
    _dices.Init(std::move(config), _dices.GetState());
    if (bringsOtherBets)
        _multiplier->LowerMultiplier();
}

void GameDiceProgressManager::OnOneSecondTick()
{
    // With all dice there, no time is counted and no event is sent.
    if (!HasBegun() || Amount() >= _dices.GetLimit())
        return;
    if (int64_t added = RefillDices().Added; added > 0)
        DICE_REFILL.Invoke(added);
    CHANGE_PROGRESS.Invoke();
}

void GameDiceProgressManager::ScheduleReminder()
{
    int64_t missing = _dices.GetLimit() - Amount();
    int64_t refill = _dices.GetRefillAmount();
    // A refill of 0 would also be a division by zero below.
    if (!HasBegun() || missing < 1 || refill < 1)
        return;
    // Rounds up, because the last refill is needed even if only a part of it fits. With 7 dice
    // missing and 3 per refill, (7 + 3 - 1) / 3 gives 3 periods.
    int64_t periods = (missing + refill - 1) / refill;
    int64_t period = _dices.GetConfig().RefillTime.Ticks() / TimeSpan::ticksPerSecond;
    // RefillAt is when the current period began, so the periods count from there and not from now.
    // With 3 periods of 600 seconds, the dice are full 1800 seconds after RefillAt.
    int64_t fullAt = _dices.GetState().RefillAt + period * periods;
    _push->ScheduleLocalNotification(Truncate<int32_t>(fullAt - Now()), _texts->Get("NOTIF_DICE_RDY_TITLE"),
        _texts->Get("NOTIF_DICE_RESTORED_DESC"));
}

std::optional<int64_t> GameDiceProgressManager::SecondsToRefill() const
{
    const Board::DicesState& state = _dices.GetState();
    // A RefillAt of 0 means that no period is running.
    if (state.RefillAt == 0 || state.Amount >= _dices.GetLimit())
        return {};
    // With a period of 600 seconds that began at 1000, 400 seconds are left at 1200.
    return state.RefillAt + int64_t(_dices.GetConfig().RefillTime.TotalSeconds()) - Now();
}

std::string GameDiceProgressManager::DescribeShortage(std::string_view noneLeft) const
{
    if (Amount() == 0)
        return _texts->Get(noneLeft);
    return Format(_texts->Get("NOT_ENOUGH_DICE_FOR_BET"), _multiplier->CurrentMultiplier());
}

void GameDiceProgressManager::AddDices(int64_t delta)
{
    if (HasBegun()) {
        RefillDices(); // the refill comes first, as in the service, however long ago the last one was
        _dices.AddDices(delta, Now());
    }
    Log::Info(LogChannel::Game, "AddDices, delta: {}, amount: {}", delta, Amount());
    DICE_ADDED.Invoke(delta);
}

int64_t GameDiceProgressManager::Now() const
{
    // In whole Unix seconds, the unit of RefillAt, with which it is compared and added up.
    return _clock->GetTime().dateTime.ToUnixSeconds();
}

bool GameDiceProgressManager::IsUnlimitDice() const
{
    auto end = UnlimitExpiresAt();
    // Without an end there are no free throws, and at the very moment of the end they are over.
    return end && _clock->GetTime().dateTime < *end;
}

// Stores the state besides, because free throws change no dice, for which it would be stored. By the time of
// the refill the next start can tell whether the device's clock was ahead.
void GameDiceProgressManager::SetUnlimitExpiresAt(DateTime time)
{
    RefillDices();
    _dices.SetUnlimitExpiresAt(time);
    Changed();
}

void GameDiceProgressManager::SetNextMultiplier()
{
    // Read first, because the next call overwrites it and the event needs both values.
    int32_t before = _dices.GetState().Multiplier;
    _dices.SetNextMultiplier();
    MULTIPLIER_CHANGED.Invoke(before, _dices.GetState().Multiplier);
}

// Takes the bet proposed for the amount of dice, but none that the player can't afford. Say bets
// of 1, 5 and 10 require 0, 50 and 200 dice, and the player has 120: highest is 5. If the range
// from 100 to 300 proposes 10, the session gets 5, and without a matching range it gets 5 as well.
bool GameDiceProgressManager::SetSessionMultiplier()
{
    const DicesDto& dices = _dices.GetConfig();
    if (_features->IsFeatureAvailable(FeatureType::Multiplier) != FeatureStatus::Available ||
        dices.SessionMultipliers.empty())
        return false;

    int32_t highest = 0;
    for (const DicesMultiplierDto& allowed : dices.Multipliers) {
        if (allowed.DicesRequirement <= Amount())
            highest = std::max(highest, allowed.Multiplier);
    }
    // There are too few dice for even the smallest requirement, so the bet stays as it is.
    if (highest == 0)
        return false;

    // Both ends belong to the range, and where ranges overlap the first one in the list counts.
    const auto* proposal = FindFirst(dices.SessionMultipliers,
        [this](const auto& range) { return range.DicesFrom <= Amount() && Amount() <= range.DicesTo; });
    int32_t session = proposal ? std::min(proposal->Multiplier, highest) : highest;
    int32_t current = _dices.GetState().Multiplier;
    Log::Info(LogChannel::Game, "TrySetSessionMultiplier, current: {}, session: {}", current, session);
    return session != current && _dices.SetMultiplier(session);
}

}
