/*
 * Keeps the list of active boosters, which come from the inventory, from events and from the
 * device's storage. All of them pass through Add, which drops expired or unknown ones, keeps one
 * of each family and sorts by weight, so that the first of a kind is the one in effect. Items are
 * activated by one routine for each key, and only after the board has been shown. A tick each
 * second removes what has expired. Changes during play go through Changed, which stores the list
 * and tells the listeners.
 */
#include "game/items/GameBoosterManager.h"

#include "app/kit/FeatureManager.h"
#include "app/services/TimeManager.h"
#include "base/Find.h"
#include "base/SecureRandom.h"
#include "base/Waits.h"
#include "clients/board/SettingsScopes.h"
#include "framework/application/TimerManager.h"
#include "framework/log/Log.h"
#include "game/events/GameEventsManager.h"
#include "game/items/BoosterKind.h"
#include "game/items/InventoryManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

void GameBoosterManager::Initialize()
{
    Manager::Initialize();
    _timer->ONE_SECOND_TICK.Add(this, &GameBoosterManager::OnOneSecondTick);
    _inventory->ITEM_ADDED.Add(this, [this](const Item& item, int64_t) {
        if (item.Is<BoosterItemTemplate>())
            BeginActivation();
    });
    _notify->Handle<BoosterEventStartedNotifyMessage>(this, [this](const auto& message) {
        Log::Info(LogChannel::Game, "Try process Notify: BoosterEventStarted; Payload: {}", ToJson(message));
        const ActiveBoosterEventDto& event = *message.BoosterEvent; // the event may have been on before
        // An event that is reported again replaces its old entry, along with the mark that its
        // booster was already asked for.
        _events.RemoveWhere([&](const ActiveEventDto& old) { return old.EventKey == event.EventKey; });
        _events.push_back(event);
        ActivateEvents();
    });
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::Boosters) {
            Begin();
            BeginActivation(); // boosters may have been won while the feature was off
        }
    });
}

void GameBoosterManager::OnBoardShown()
{
    _isBoardSeen = true;
    BeginActivation();
}

void GameBoosterManager::BeginActivation()
{
    // Nothing is lost by returning here, since OnBoardShown goes through the whole inventory
    // again.
    if (!_isBoardSeen)
        return;
    for (const auto& item : _inventory->GetItems()) {
        const auto* booster = item->Template.As<BoosterItemTemplate>();
        // A second routine for the same key would ask for the same items twice. The running one
        // reads the amount anew in each round, so it also takes items that are won meanwhile.
        if (booster && !_activations[booster->BoosterKey].IsRunning())
            _activations[booster->BoosterKey] = Start(ActivateItems(booster->BoosterKey));
    }
}

bool GameBoosterManager::IsAvailable() const
{
    return _features->IsFeatureAvailable(FeatureType::Boosters) == FeatureStatus::Available;
}

const Poly<BoosterDefinitionDto>* GameBoosterManager::FindDefinition(const String& boosterKey) const
{
    return FindFirst(_settings->Get<BoosterDefinitionScopeDto>().Items,
        [&](const Poly<Definition>& definition) { return definition && definition->Key == boosterKey; });
}

const Poly<Profile::BoosterDefinitionDto>* GameBoosterManager::FindKnown(const String& boosterKey) const
{
    const auto* definition = FindDefinition(boosterKey);
    if (!definition)
        Log::Warning(LogChannel::Boosters, "Can't find definitions for booster {}", boosterKey);
    return definition;
}

// New settings may have given its key to another kind.
bool GameBoosterManager::IsOfItsKind(const Poly<Booster>& booster, const Poly<Definition>& definition)
{
    // The functions of a row cast booster and definition without a check, so a pair that doesn't
    // match must be stopped before it reaches Make.
    if (BoosterKind::Of(definition).Record == booster.Type())
        return true;
    Log::Warning(LogChannel::Boosters, "The booster {} is a {}, but the settings have a {}",
        booster->BoosterKey, booster.KindName(), definition.KindName());
    return false;
}

// --- Which are active

List<SignedBooster> GameBoosterManager::GetActiveBoosters() const
{
    auto active = List<SignedBooster>::Empty();
    if (!IsAvailable())
        return active;
    for (const SignedBooster& booster : _boosters) {
        // The list is sorted by weight, so the first of each kind is the heaviest. Of two boosters
        // of one kind with weights 30 and 20 only the first is returned; the other moves up when
        // that one expires, if it lasts longer.
        bool isFirst = std::ranges::none_of(active,
            [&](const SignedBooster& other) { return (*other.Booster).Type() == (*booster.Booster).Type(); });
        if (isFirst)
            active.push_back(booster);
    }
    return active;
}

List<Poly<Booster>> GameBoosterManager::GetBoosters(const RecordType* kind) const
{
    List<Poly<Booster>> boosters;
    for (const SignedBooster& booster : _boosters) {
        if ((*booster.Booster).Type() == kind && IsAvailable())
            boosters.push_back(*booster.Booster);
    }
    return boosters;
}

List<Poly<Booster>> GameBoosterManager::GetActive() const
{
    List<Poly<Booster>> active;
    for (const SignedBooster& booster : GetActiveBoosters())
        active.push_back(*booster.Booster);
    return active;
}

List<Poly<Board::EngineBoosterDto>> GameBoosterManager::GetEngineConfig() const
{
    List<Poly<Board::EngineBoosterDto>> config;
    for (const Poly<Booster>& booster : GetActive()) {
        const auto* settings = FindFirst(_settings->Get<Board::EngineBoosterScopeDto>().Items,
            [&](const auto& settings) { return settings && settings->Key == booster->BoosterKey; });
        if (settings)
            config.push_back(*settings);
    }
    return config;
}

std::string GameBoosterManager::GetBoosterTimerText(const Poly<Booster>& booster) const
{
    return _times->FormatTimer((booster->ExpiresAt - _clock->GetTime().dateTime).TotalSeconds());
}

// --- How they come and go

// Boosters of different kinds share no root. Without any, all of one kind are a family.
static bool AreOneFamily(const Poly<BoosterDefinitionDto>& one, const Poly<BoosterDefinitionDto>& other)
{
    return one.Type() == other.Type() && one->RootKey == other->RootKey;
}

// Adds active boosters. Each takes the place of another one of its family.
void GameBoosterManager::Add(const List<SignedBooster>& boosters)
{
    DateTime now = _clock->GetTime().dateTime;
    for (const SignedBooster& booster : boosters) {
        const auto* definition = *booster.Booster ? FindKnown(booster.Booster->BoosterKey) : nullptr;
        if (!definition || booster.Booster->ExpiresAt <= now || !IsOfItsKind(*booster.Booster, *definition))
            continue;
        if (IsAvailable() && GetBoosters((*booster.Booster).Type()).empty())
            Log::Warning(LogChannel::Boosters, "[{}] OnBoosterActivated", (*booster.Booster).KindName());
        // Done for each booster in turn, so if the given list holds two of one family, the later
        // one stays. The lookup here and the one for sorting rely on each active booster having a
        // definition, which the check above demands on entry.
        _boosters.RemoveWhere([&](const SignedBooster& other) {
            return AreOneFamily(*FindDefinition(other.Booster->BoosterKey), *definition);
        });
        _boosters.push_back(booster);
    }
    std::ranges::stable_sort(_boosters, std::greater(), [this](const SignedBooster& booster) {
        return (*FindDefinition(booster.Booster->BoosterKey))->Weight;
    });
}

void GameBoosterManager::Changed()
{
    _storage->Store(*this);
    CHANGE_STATE.Invoke();
}

void GameBoosterManager::OnOneSecondTick()
{
    DateTime now = _clock->GetTime().dateTime;
    // A booster that ends exactly now is removed, and Add refuses it by the same comparison. The
    // list is stored only if something went, not every second.
    size_t expired = _boosters.RemoveWhere(
        [now](const SignedBooster& booster) { return booster.Booster->ExpiresAt <= now; });
    if (expired > 0)
        Changed();
}

// --- Those that the player has won

// Activates all with this key, one after another. What the service refuses stays in the inventory until the
// board is shown again. Boosters that are paid while the player leaves the game stay there until the next
// start.
Routine GameBoosterManager::ActivateItems(String key)
{
    // By the next frame BeginActivation has finished its walk over the inventory, from which this
    // routine removes items.
    co_await NextFrame();
    const Item item = BoosterItemTemplate{.BoosterKey = key};
    // Checked again in each round, as the feature may have been switched off or the settings
    // changed during the wait. Three items of a key mean three requests, one after another.
    while (IsAvailable() && _inventory->GetItemAmount(item) > 0 && FindKnown(key)) {
        List<SignedBooster> started = co_await ActivateItem(key);
        if (started.empty())
            co_return;
        // The item is taken only once its booster has been granted, so a refusal costs the player
        // nothing.
        _inventory->TryRemoveItem(item, 1);
        Add(started);
        Changed();
    }
}

Task<List<SignedBooster>> GameBoosterManager::ActivateItem(String boosterKey)
{
    // The definition exists here, because the loop in ActivateItems has just looked it up under
    // the same key.
    if (!_rpc->Settings.Online)
        co_return {MakeBooster(*FindDefinition(boosterKey))};
    co_return co_await _profileServer->ActivateBoosterItem(boosterKey);
}

// The new booster replaces one of its family. Its time begins when that of the old one is over.
SignedBooster GameBoosterManager::MakeBooster(const Poly<Definition>& definition) const
{
    // At 12:00, with an old booster of the family until 12:10 and a lifetime of 15 minutes, the
    // new one expires at 12:25. Its StartsAt is still 12:00, since it replaces the old one at
    // once. An old one that has already expired adds nothing, because start is never before now.
    DateTime now = _clock->GetTime().dateTime, start = now;
    for (const SignedBooster& booster : _boosters) {
        if (AreOneFamily(*FindDefinition(booster.Booster->BoosterKey), definition))
            start = std::max(start, booster.Booster->ExpiresAt);
    }
    Booster times{.BoosterId = NewGuid(),
        .BoosterKey = definition->Key,
        .StartsAt = now,
        .ExpiresAt = start + definition->Lifetime};
    return {.Booster = BoosterKind::Of(definition).Make(times, *definition)};
}

// --- Those that events bring

void GameBoosterManager::ActivateEvents()
{
    if (!IsAvailable())
        return;
    for (ActiveBoosterEventDto& event : _events) {
        const auto* segment =
            event.BoosterActivated ? nullptr : _gameEvents->FindSegment<BoosterEventScopeDto>(event);
        if (!segment)
            continue;
        // Set before the request, which isn't awaited here, so that another call of ActivateEvents
        // in the meantime doesn't ask again. It stays set even if the service grants nothing.
        event.BoosterActivated = true; // the booster is only asked for once
        ActivateEvent(event.EventKey, segment->SegmentKey);
    }
}

// The keys are taken by value because the list of events may be replaced while the request is
// under way.
Task<> GameBoosterManager::ActivateEvent(String eventKey, String segmentKey)
{
    Add(co_await _profileServer->ActivateBoosterEvent(eventKey, segmentKey));
    Changed();
}

// --- What lies on the device and at the service

void GameBoosterManager::SetState(List<SignedBooster> boosters)
{
    // Neither stores the list nor raises CHANGE_STATE, unlike the other ways in which boosters
    // arrive.
    _boosters.clear();
    Add(boosters);
}

void GameBoosterManager::SetState(List<ActiveBoosterEventDto> events)
{
    _events = std::move(events);
}

// What the device stores. It lacks the signatures, which only the services need.
RECORD(StoredBoosters, Record, (List<Poly<Booster>>) Boosters);

// Returns the booster with a start that isn't later than now, since the device's clock may have been ahead.
Poly<Booster> GameBoosterManager::StartedByNow(const Poly<Booster>& booster) const
{
    // If the clock says 12:00 and the booster runs from 12:30 to 12:45, it is 30 minutes ahead and
    // becomes one from 12:00 to 12:15. Both ends move, so its length stays the same.
    TimeSpan ahead = booster->StartsAt - _clock->GetTime().dateTime;
    const auto* definition = FindDefinition(booster->BoosterKey);
    if (ahead <= TimeSpan() || !definition || !IsOfItsKind(booster, *definition))
        return booster;
    // This copies only the part that all kinds share; Make adds the fields of the kind again.
    Booster times = *booster;
    times.StartsAt -= ahead;
    times.ExpiresAt -= ahead;
    return BoosterKind::Of(*definition).Make(times, **definition);
}

void GameBoosterManager::Begin()
{
    ActivateEvents();
    // Raised whether or not the feature is available, so listeners also learn that it was switched
    // off. ON_INITED may come more than once, as each change of the feature's state leads here.
    CHANGE_STATE.Invoke();
    if (IsAvailable())
        ON_INITED.Invoke();
    else
        Log::Warning(LogChannel::Boosters, "Feature Boosters is not available!");
}

void GameBoosterManager::Restore()
{
    List<SignedBooster> boosters;
    for (const Poly<Booster>& booster :
        _storage->Read<StoredBoosters>(File()).value_or(StoredBoosters()).Boosters)
        boosters.push_back({.Booster = StartedByNow(booster)});
    SetState(std::move(boosters));
}

std::function<std::string()> GameBoosterManager::Text() const
{
    StoredBoosters stored;
    for (const SignedBooster& booster : _boosters)
        stored.Boosters.push_back(*booster.Booster);
    // The function holds its own copy of the list, so it can be called later without regard to
    // changes in _boosters.
    return [stored] { return ToJson(stored, JsonLayout::Indented); };
}

}
