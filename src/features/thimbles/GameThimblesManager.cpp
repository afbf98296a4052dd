/*
 * Keeps the thimble events that the player has joined, lets him play them and exchanges leftover
 * tokens once they end. The rules object holds the state, and Changed refills the side buttons,
 * stores the state and tells listeners. JoinEvents is the way in, reached from timer ticks,
 * messages, feature changes and finished exchanges; Join turns down what can't start yet, so it
 * can be tried again later. Expired events leave through ClearInactiveThimbles, and their tokens
 * must be exchanged before an event with the same tokens can begin.
 */
#include "features/thimbles/GameThimblesManager.h"

#include "app/kit/FeatureManager.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "clients/profile/NotifyMessages.h"
#include "features/thimbles/ThimblesButton.h"
#include "features/thimbles/ThimblesLift.h"
#include "features/thimbles/ThimblesWindow.h"
#include "framework/application/TimerManager.h"
#include "game/OrEmpty.h"
#include "game/events/GameEventsManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/items/OwedItems.h"
#include "game/lobby/HudItems.h"
#include "sdk/time/INtpTimer.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/core/EventTransitionManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Profile;

void GameThimblesManager::Initialize()
{
    Manager::Initialize();
    _timer->ONE_SECOND_TICK.Add(this, &GameThimblesManager::OnSecond);
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::Thimbles)
            JoinEvents();
    });
    _hudItems->FILL.Add(this, [this](HudItems& items) {
        for (const ThimbleDto& thimble : GetThimbles())
            items.Add<ThimblesButton>(
                HudSide::Right, thimble.EventKey, GetUIData(GetEvent(thimble.EventKey)).Icon);
    });
    // The event goes into the list first, because JoinEvents works from that list.
    _notify->Handle<ThimbleEventStartedNotifyMessage>(this, [this](const auto& message) {
        _events.push_back(*message.ThimbleEvent);
        JoinEvents();
    });
}

// --- What there is

const ThimbleEventDto& GameThimblesManager::GetEvent(const String& eventKey) const
{
    // An unknown key gives an empty event instead of null, so callers must expect empty fields
    // such as ResourceKeys.
    return OrEmpty(FindBy(_settings->Get<ThimbleEventScopeDto>().Items, &ThimbleEventDto::Key, eventKey));
}

GameThimbleUIData GameThimblesManager::GetUIData(const ThimbleEventDto& event)
{
    return event.UI.As<GameThimbleUIData>();
}

static Item TokenOf(const String& resourceKey)
{
    return EventResourceItemTemplate{.ResourceKey = resourceKey};
}

bool GameThimblesManager::HasJoined(const String& eventKey) const
{
    return FindBy(GetThimbles(), &ThimbleDto::EventKey, eventKey) != nullptr;
}

int64_t GameThimblesManager::GetEventBalance(const ThimbleEventDto& event) const
{
    // Only the first resource counts as the balance. An event without one has a balance of 0.
    return event.ResourceKeys.empty() ? 0 : _inventory->GetItemAmount(TokenOf(event.ResourceKeys[0]));
}

std::optional<GameThimbleInfo> GameThimblesManager::GetInfo(const String& eventKey)
{
    auto play = _rules.CanPlay(eventKey);
    if (!play)
        return {};
    return GameThimbleInfo{*play, GetUIData(*play->EventConfig), GetEventBalance(*play->EventConfig)};
}

// --- How events come and go

void GameThimblesManager::SetState(Nested<ThimblesState> state)
{
    // Whoever has played with the services before needs no help to win.
    ThimblesState newest = state ? *state : ThimblesState{.FirstPlayDone = _rpc->Settings.Online};
    const auto& events = _settings->Get<ThimbleEventScopeDto>().Items;
    // Drops joined events that the settings don't contain, since their rules and pictures couldn't
    // be looked up by key.
    newest.Thimbles.RemoveWhere(
        [&](const ThimbleDto& thimble) { return !FindBy(events, &ThimbleEventDto::Key, thimble.EventKey); });
    _rules.Init(events, std::move(newest));
}

void GameThimblesManager::Restore()
{
    auto state = _storage->Read<ThimblesState>(File());
    SetState(state ? Nested<ThimblesState>(*std::move(state)) : nullptr);
}

void GameThimblesManager::Begin()
{
    if (auto today = _gameEvents->GetDay())
        _rules.LimitTime(today->FinishAt); // the device's clock may have been ahead
    ClearInactiveThimbles();
}

// To be called once the state has changed. Listeners hear of it last, after the buttons are
// refilled and the state is handed to storage.
void GameThimblesManager::Changed()
{
    _hudItems->Refill();
    _storage->Store(*this);
    JOINED_CHANGED.Invoke();
}

// Ends events. A player in the lift sees the end there, and tokens on their way must arrive first, so it
// waits for both, and for the other managers, which know whether he has met the porter.
void GameThimblesManager::OnSecond()
{
    if (!_owed->HasBegun() || !_owed->IsSettled() || _windows->IsOpened(EventThimblesWindowData::Id()))
        return;
    DateTime now = _clock->GetTime().dateTime;
    if (std::ranges::any_of(
            GetThimbles(), [&](const ThimbleDto& thimble) { return thimble.ExpiresAt < now; }))
        ClearInactiveThimbles();
    else if (!_rpc->Settings.Online && GetThimbles().empty())
        JoinEvents();
}

void GameThimblesManager::ClearInactiveThimbles()
{
    // Expired events must go before JoinEvents runs: Join turns new ones down while one that has
    // run out is still in the list.
    _rules.RemoveExpired(_clock->GetTime().dateTime);
    Changed();
    TradeUnseenTokens();
    JoinEvents();
}

// A player who hasn't met the porter yet doesn't know the tokens, so what is left of them is paid without a
// window.
void GameThimblesManager::TradeUnseenTokens()
{
    if (HasLearned(_tutorials.Get(), ThimblesButton::after))
        return;
    // Goes through all resources of the settings. Exchange returns nothing for one whose event is
    // still active or whose tokens would bring nothing.
    for (const EventResourceDto& resource : _settings->Get<EventResourceScopeDto>().Items)
        _owed->Pay(Exchange(resource.Key));
}

void GameThimblesManager::JoinEvents()
{
    // An event of the day replaces the whole list, rather than being added to it.
    if (auto today = _gameEvents->GetEventOfDay<ThimbleEventScopeDto>())
        _events = {ActiveThimbleEventDto{*today}};
    _gameEvents->JoinEach<ActiveThimbleEventDto>(
        FeatureType::Thimbles, &_events, [this](auto active) { return Join(std::move(active)); });
}

Task<> GameThimblesManager::Join(ActiveThimbleEventDto active)
{
    // The service exchanges all tokens that it knows of. So new ones come only when it has done that.
    co_await Until([this] { return !_profileServer->IsExchanging(); }, 1);
    // Checked after the wait, during which another call may have joined the same event. Checking
    // earlier could let it in twice.
    if (active.ThimbleActivated || HasJoined(active.EventKey))
        co_return;
    // The last one, which ends as this one starts, leaves its tokens first. Its end leads here again.
    DateTime start = std::max(active.StartsAt, _clock->GetTime().dateTime);
    // If the old event expires at noon and the new one starts at noon, `<=` still makes the new
    // one wait. If its start has already passed, the present time counts instead.
    if (std::ranges::any_of(
            GetThimbles(), [start](const ThimbleDto& last) { return last.ExpiresAt <= start; }))
        co_return;
    const auto* segment = _gameEvents->FindSegment<ThimbleEventScopeDto>(active);
    if (!segment)
        co_return;
    const List<String>& tokens = GetEvent(active.EventKey).ResourceKeys;
    // Old tokens of the same kind must be exchanged before new ones mix with them. TellExchange
    // calls JoinEvents again after that.
    if (std::ranges::any_of(tokens, [this](const String& key) { return CanExchange(key); }))
        co_return;

    // Without the services the rules join the event at once, and the starting items come from the
    // segment. Otherwise the service answers with the items to add and to take.
    if (!_rpc->Settings.Online) {
        _rules.Join(MakeThimble(active.EventKey, segment->SegmentKey, active.FinishAt));
        _items->AddItems(segment->StartupItems);
        co_return Changed();
    }
    auto call = _profileServer->ActivateThimble(active.EventKey, segment->SegmentKey);
    if (!co_await call.Ended())
        co_return;
    // The inventory takes tokens only when it knows their event.
    _rules.Join(*call.Result().ActivatedThimble);
    // Only gains are taken from the credit. What the player loses stands in the debit and is
    // removed below.
    for (const InventoryDeltaRecordDto& record : call.Result().CreditDelta->InventoryDelta) {
        if (record.DeltaValue > 0)
            _inventory->AddItem(AsTemplate(record.Item), *record.DeltaValue);
    }
    for (const ItemDefinition& price : GetLosses(*call.Result().DebitDelta))
        _inventory->TryRemoveItem(price.Template, price.Amount);
    Changed();
}

// --- How they are played

void GameThimblesManager::SetMultiplier(const String& eventKey, int32_t multiplier)
{
    auto play = _rules.CanPlay(eventKey);
    // Stored only if the rules accept the multiplier.
    if (play && _rules.SetMultiplier(*play, multiplier))
        _storage->Store(*this);
}

std::vector<ThimbleReward> GameThimblesManager::GetPlayRewards(const String& eventKey)
{
    auto play = _rules.CanPlay(eventKey);
    // The result is empty if the event can't be played, has run out or costs more than the player
    // has. Play uses this as its own check.
    if (!play || play->ThimbleState->ExpiresAt <= _clock->GetTime().dateTime ||
        !_inventory->HasItems(_rules.GetPlayCost(*play)))
        return {};
    return _rules.GetPlayReward(*play);
}

std::optional<GameThimblesPlayInfo> GameThimblesManager::Play(const String& eventKey)
{
    // Below, the event's info and the rules' result are dereferenced without another test, so an
    // event that can't be played must be turned away here.
    if (GetPlayRewards(eventKey).empty())
        return {};
    auto play = GetInfo(eventKey);
    for (const ItemDefinition& price : _rules.GetPlayCost(*play)) {
        if (price.Amount > 0)
            _inventory->TryRemoveItem(price.Template, price.Amount);
    }

    // Designated initialisers run in order, so Before is copied ahead of the call to the rules. It
    // keeps the multiplier of this play for the service, even if the play changes the state.
    GameThimblesPlayInfo info{.Before = *play->ThimbleState,
        .PlayResult = *_rules.Play(*play),
        .Payload = RpcPayload(RpcPayloadType::ThimblePlay)};
    if (const auto& item = info.PlayResult.Reward.Item)
        info.Won = _items->Owe({*item});
    // Floors lists the chests first and then the cells of the floors without one, so its order
    // isn't that of the floors.
    auto add = [&](const Rewards& more) { info.Floors.insert(info.Floors.end(), more.begin(), more.end()); };
    ItemDefinitionList loose;
    // With a minimum of 4, a floor with 5 items becomes one chest, while two floors with 2 and 1
    // items go into one Owe call with 3.
    for (const auto& [stage, prize] : info.PlayResult.StageRewards) {
        if (play->IsChest(prize))
            add(play->ConvertStageReward(prize, _items->Owe(prize)));
        else
            loose.Append(prize);
    }
    add(_items->Owe(loose));
    Changed();

    // Not awaited, so the player sees the result without waiting for the service.
    _profileServer->PlayThimble(eventKey, info.Before.Multiplier, info.Payload);
    PLAYED.Invoke(info);
    return info;
}

// The callback is passed on in both cases: the window gets it, or it is called here, so that the
// caller's chain doesn't wait for a window that didn't open.
Task<> GameThimblesManager::OpenWindow(String eventKey, std::function<void()> onChainFinished)
{
    int32_t below = _windows->TotalOpened();
    co_await _clouds->Show();
    EventThimblesWindowData data{.EventKey = std::string(eventKey)};
    data.OnChainFinished = onChainFinished;
    if (_windows->TotalOpened() <= below) // if not, another window has opened meanwhile
        _windows->Open(std::move(data));
    else if (onChainFinished)
        onChainFinished();
    co_await _clouds->Hide();
}

Task<> GameThimblesManager::CloseWindow()
{
    // The window goes once the clouds have been shown, so the change happens behind them.
    co_await _clouds->Show();
    _windows->Close(EventThimblesWindowData::Id());
    co_await _clouds->Hide();
}

// --- What is left of them

// Returns what the player gets for all tokens that are left.
ItemDefinitionList GameThimblesManager::GetExchange(const String& resourceKey) const
{
    const auto* resource =
        FindBy(_settings->Get<EventResourceScopeDto>().Items, &EventResourceDto::Key, resourceKey);
    ItemDefinitionList items = OrEmpty(resource).ExchangeItems;
    // An amount of 2 for 50 tokens becomes 100. Without tokens each amount becomes 0, which
    // CanExchange takes as nothing to exchange. The list is a copy, so the settings keep their
    // amounts per token.
    for (ItemDefinition& item : items)
        item.Amount *= _inventory->GetItemAmount(TokenOf(resourceKey));
    return items;
}

bool GameThimblesManager::CanExchange(const String& resourceKey) const
{
    return !_gameEvents->IsEventActive(resourceKey) &&
           std::ranges::any_of(GetExchange(resourceKey), [](const auto& item) { return item.Amount > 0; });
}

Rewards GameThimblesManager::Exchange(const String& resourceKey)
{
    if (!CanExchange(resourceKey))
        return {};
    // The order matters: GetExchange multiplies by the tokens that are held, so they can be
    // removed only afterwards. TellExchange isn't awaited, and the caller gets the rewards at
    // once.
    Rewards paid = _items->Owe(GetExchange(resourceKey));
    Item token = TokenOf(resourceKey);
    _inventory->TryRemoveItem(token, _inventory->GetItemAmount(token));
    TellExchange(resourceKey);
    return paid;
}

// Tells the service of the exchange, after which the next event can begin.
Task<> GameThimblesManager::TellExchange(String resourceKey)
{
    // The outcome of the call isn't looked at, so joining is tried again even after a failure.
    // Join then decides whether the event can begin.
    co_await _profileServer->ExchangeEventCurrency({resourceKey}).Ended();
    JoinEvents();
}

std::function<std::string()> GameThimblesManager::Text() const
{
    // The lambda holds its own copy of what GetState returns, so it doesn't need the manager when
    // it runs.
    return [state = _rules.GetState()] { return ToJson(state, JsonLayout::Indented); };
}

}
