#include "features/cards/GameCardsManager.h"

#include "app/kit/FeatureManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "engine/platform/App.h"
#include "features/cards/AlbumCelebrations.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/OrEmpty.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/board/GameStateManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/CollectRewardAction.h"
#include "sdk/time/INtpTimer.h"
#include "server/IPlayerFilters.h"
#include "server/ProfileServer.h"
#include "server/RpcManager.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Profile;

static constexpr std::string_view repeatKey = "RepeatableTooltipKey";
static constexpr int64_t seasonSeconds = 21 * 24 * 3600; // without services

// The file on the device.
RECORD(GameCardsState, Record, (CardsState) Season);

void GameCardsManager::Initialize()
{
    StateKeeper::Initialize();
    _notify->Handle<SeasonStartedNotifyMessage>(this, [this](const auto& message) {
        _isOver = message.Season->StartsAt.ToUnixSeconds() > Newest().StartedAt; // else the state is newer
        UpdateState();
    });
    _segmentation->COLLECT_FIELDS.Add(this, [this](CustomFields& fields) {
        int64_t start = Newest().StartedAt;
        fields.Put("scl_ts", start == 0 ? 0 : std::max(Now() - start, int64_t(0)));
    });

    ON_CARDS_RECEIVED.Add(
        this, [this](int32_t count) { _processor->Count(GameActionType::CollectCard, count); });
    OpenAdditionalRewardsAction::WINDOW_FINISHED.Add(this, &GameCardsManager::AddCelebration);
    _states->INTERLUDE[InterludeTurn::Windows].Add(
        this, [](InterludeMoment moment, InterludeActions& actions) {
            if (moment == InterludeMoment::Login) // celebrates what an earlier game had no time for
                actions.push_back(std::make_shared<OpenAdditionalRewardsAction>());
        });
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::Collections && HasBegun())
            Start(IntroduceAlbum());
    });

    CHANGE_STATE.Add(this, &GameCardsManager::CountSafes);
    _states->CHANGE_STATE.Add(this, [this](GameState) { CountSafes(); }); // a lock may have ended meanwhile
}

// Shows the new album after the window for the level that has opened it.
Routine GameCardsManager::IntroduceAlbum()
{
    co_await EndOfFrame();
    if (!IsIntroCompleted())
        _queue->TryShowInQueue(AlbumIntroWindowData{});
}

// --- The state

void GameCardsManager::Restore()
{
    SetState(_storage->Read<GameCardsState>(StateFile::Cards).value_or(GameCardsState()).Season);
}

std::function<std::string()> GameCardsManager::Text() const
{
    return [state = GameCardsState{.Season = *GetState()}] { return ToJson(state, JsonLayout::Indented); };
}

bool GameCardsManager::NoticeEnd()
{
    int64_t last = std::exchange(_lastLook, Now());
    return GetState()->FinishAt > last && GetState()->FinishAt <= _lastLook;
}

// Lets the present album pay first, because the fetched one lacks what the player has done meanwhile.
Task<> GameCardsManager::UpdateState()
{
    // A throw is no reason to wait: automatic ones may go on for an hour.
    auto mayChange = [this] {
        return HasBegun() && _queue->MayDisturb(Peace::Glance) && _windows->TotalOpened() == 0 &&
               !_rpc->IsAhead();
    };
    int64_t lastMove;
    do {
        co_await Until(mayChange);
        co_await _states->RunBeside<OpenAdditionalRewardsAction>()->WaitForCompletion();
        lastMove = _rpc->LastAnswered();
        while (!co_await _profileServer->FetchCards() && _rpc->IsConnected())
            co_await Seconds(30);
    } while (!mayChange() || _rpc->LastAnswered() != lastMove);
    _isOver = false;
    OnBegin(TakeNewest());
    Changed();
}

// Leaves the player the stars for the safes.
static CardsState BeginAlbum(const CardCollectionDto& album, const CardsState& last)
{
    return {.Random = last.Random,
        .CollectionRootKey = album.RootKey,
        .Safe = last.Safe,
        .Adaptive = last.Adaptive};
}

// The album with which a state goes on. One that names none begins with the first.
const CardCollectionDto* GameCardsManager::FindAlbum(const State& state) const
{
    const CardCollectionSegmentDto& segment = FindSegment(state);
    return FindFirst(_settings->Get<CardCollectionScopeDto>().Items, [&](const CardCollectionDto& album) {
        return segment.CardCollectionKeys.Contains(album.Key) &&
               (state.CollectionRootKey.empty() || state.CollectionRootKey == album.RootKey);
    });
}

void GameCardsManager::OnBegin(State newest)
{
    const CardCollectionDto* album = FindAlbum(newest);
    const CardCollectionDto* first = _rpc->Settings.Online ? nullptr : FindAlbum({});
    if (!album && first) { // an update has taken it or its segment away
        newest.SegmentKey = {};
        if (!FindAlbum(newest))
            newest = BeginAlbum(*first, newest);
        album = FindAlbum(newest);
    }
    const CardCollectionSegmentDto& segment = FindSegment(newest);
    CardsConfig config{
        .Collection = OrEmpty(album), .CardChances = _settings->Get<CardChancesScopeDto>().Items};
    const CardCollectionDto& collection = config.Collection;
    if (collection.Key.empty())
        Log::Warning(LogChannel::Game, "Can't find collection, rootKey: {}, segmentKey: {}",
            newest.CollectionRootKey, segment.Key);
    for (const CardPackDto& pack : _settings->Get<CardPackScopeDto>().Items) {
        if (segment.CardPackKeys.Contains(pack.Key))
            config.CardPacks.push_back(pack);
    }
    config.Cards = OrEmpty(FindBy(
        _settings->Get<CardSetsScopeDto>().Items, &CardSetsDto::CollectionRootKey, collection.RootKey));
    config.RepeatsSafe = OrEmpty(FindBy(_settings->Get<CardRepeatsSafeScopeDto>().Items,
        &CardRepeatsSafeDto::Key, collection.RepeatsSafeKey));
    if (config.RepeatsSafe.Key != collection.RepeatsSafeKey)
        Log::Warning(LogChannel::Game, "can't find safe {}", collection.RepeatsSafeKey);
    if (!segment.Key.empty())
        newest.SegmentKey = segment.Key;
    _rules.Init(std::move(config), std::move(newest));
    _lastLook = Now();
    if (!_rpc->Settings.Online)
        KeepTime();
}

// A season's time counts from the album's introduction. The device's clock may have been ahead.
void GameCardsManager::KeepTime()
{
    State state = *GetState();
    for (const CardRepeatsSafeItemDto& safe : Config().RepeatsSafe.Items) {
        if (int64_t* end = state.Safe.Cooldown.Find(safe.Key))
            *end = std::min(*end, Now() + int64_t(safe.Cooldown->Time.TotalSeconds()));
    }
    bool hasStarted = state.Complete.IntroRewardClaimed && state.StartedAt > 0;
    state.StartedAt = hasStarted ? std::min(state.StartedAt, Now()) : Now();
    state.FinishAt = FindNextSeason() ? state.StartedAt + seasonSeconds : 0;
    _rules.Init(Config(), std::move(state));
}

// Returns none where a service begins the seasons, and for the last season, which stays for ever.
const CardCollectionDto* GameCardsManager::FindNextSeason() const
{
    const CardCollectionSegmentDto& segment = FindSegment(*GetState());
    const CardCollectionDto& present = Config().Collection;
    bool isLater = false;
    auto follows = [&](const CardCollectionDto& season) {
        if (season.RootKey != present.RootKey)
            return isLater && season.Type == present.Type && segment.CardCollectionKeys.Contains(season.Key);
        isLater = true;
        return false;
    };
    return _rpc->Settings.Online ? nullptr
                                 : FindFirst(_settings->Get<CardCollectionScopeDto>().Items, follows);
}

// The old album must have paid all that it owes.
bool GameCardsManager::TryBeginNextSeason()
{
    const State& last = *GetState();
    bool isOver = last.Complete.IntroRewardClaimed && last.FinishAt > 0 && last.FinishAt <= Now();
    const CardCollectionDto* next =
        isOver || last.Complete.CollectionRewardClaimed ? FindNextSeason() : nullptr;
    if (next)
        OnBegin(BeginAlbum(*next, last));
    return next;
}

// Finds the album's part for this player, which stays the same from the album's introduction on.
const CardCollectionSegmentDto& GameCardsManager::FindSegment(const State& state) const
{
    String key = state.Complete.IntroRewardClaimed ? state.SegmentKey : String();
    const auto* segment = FindFirst(
        _settings->Get<CardCollectionSegmentScopeDto>().Items, [&](const CardCollectionSegmentDto& segment) {
            return key.empty() ? _filters && _filters->CheckFilters(segment.Filters) : segment.Key == key;
        });
    if (!segment)
        Log::Warning(LogChannel::Game, "Can't find collection segment: {}", key);
    return OrEmpty(segment);
}

bool GameCardsManager::IsCompleted() const
{
    return std::ranges::all_of(Config().Cards.Sets, [this](const CardSetDto& set) { return IsFull(set); });
}

int64_t GameCardsManager::Now() const
{
    return _clock->GetCurrentUnixTimeInt();
}

// --- Packs

const CardPackDto& GameCardsManager::FindPack(const Item& item) const
{
    const auto* pack = item.As<CardPackItemTemplate>();
    return OrEmpty(pack ? FindBy(Config().CardPacks, &CardPackDto::RootKey, pack->PackRootKey) : nullptr);
}

bool GameCardsManager::CanOpen(const Item& item) const
{
    const CardPackDto& pack = FindPack(item);
    return !_isOver && !pack.RootKey.empty() && pack.CollectionType == Config().Collection.Type &&
           !Config().Cards.Sets.empty();
}

static void LogDraws(const List<CardAdaptiveInfo>& draws)
{
    for (int32_t i = 0; i < draws.Count(); ++i) {
        const CardAdaptiveInfo& draw = draws[i];
        Log::Info(LogChannel::Game, "Adaptive {}: N={} P={} Pr={:.2f} CN={:.2f} PC={}", i, draw.IsNew,
            draw.IsProtective, draw.Progress, draw.ChanceNew, draw.ProtectiveCounter);
    }
}

OpenedPack GameCardsManager::OpenPack(const Item& item)
{
    const auto* pack = item.As<CardPackItemTemplate>();
    if (!pack || !CanOpen(item) || !_inventory->HasItem(item, 1))
        return {};
    List<SignedBooster> boosters = _boosters->GetActiveBoosters<CardPackBooster>();
    const auto* booster = boosters.empty() ? nullptr : (*boosters[0].Booster).As<CardPackBooster>();
    auto result = _rules.TryOpenPack(*pack, booster, Now());
    if (!result)
        return {};
    _inventory->TryRemoveItem(item, 1);

    List<String> keys = result->Cards;
    keys.Append(result->BoosterCards);
    Log::Info(LogChannel::Game, "OpenPack: {}", pack->PackRootKey);
    if (App::Build().stage != ReleaseStage::Production)
        LogDraws(result->AdaptiveInfos);
    Log::Info(LogChannel::Game, "Cards: {}", fmt::join(keys, " "));
    _hasNewCards = true;
    ON_CARDS_RECEIVED.Invoke(keys.Count());
    Changed();
    _profileServer->OpenPack(GetState()->SegmentKey, pack->PackRootKey, boosters);
    return {.Cards = MarkNew(keys), .BoosterCards = result->BoosterCards.Count()};
}

OpenedPack GameCardsManager::OpenCheatPack()
{
    List<String> keys = _rules.OpenCheatPack();
    Log::Info(LogChannel::Game, "OpenCheatPack");
    _hasNewCards = true;
    ON_CARDS_RECEIVED.Invoke(keys.Count());
    Changed();
    _profileServer->OpenCheatPack(Config().Collection.Type);
    return {.Cards = MarkNew(keys)};
}

// Tells which of the drawn cards are new, though they lie in the album already. If the same card was drawn
// twice, only the first one can be new.
std::vector<DrawnCard> GameCardsManager::MarkNew(const List<String>& drawnKeys) const
{
    std::vector<DrawnCard> cards;
    std::set<String> seen;
    for (const String& key : drawnKeys) {
        bool hadNone = GetCardCount(key) == std::ranges::count(drawnKeys, key);
        cards.push_back({.Card = *_rules.GetCardDto(key), .IsNew = seen.insert(key).second && hadNone});
    }
    return cards;
}

// --- What the album pays

Rewards GameCardsManager::GetSetRewards(const String& setKey) const
{
    return _items->ToRewards(_rules.GetSetRewards(setKey));
}

Rewards GameCardsManager::GetCompleteRewards() const
{
    return _items->ToRewards(_rules.GetCollectionRewards());
}

Rewards GameCardsManager::CompleteIntro()
{
    auto items = _rules.TryCompleteIntro();
    if (!items)
        return {};
    Changed();
    _profileServer->CompleteCardsIntro(Config().Collection.Type, GetState()->SegmentKey);
    return _items->Owe(*items);
}

// Celebrates one full set at a time, and the album last. The service has done the same when it opened the
// pack, so there is nothing to tell it, and the next pack's cards belong into the new album. What new
// settings have filled it pays with the next pack, too.
void GameCardsManager::AddCelebration(std::vector<AnyWindowData>& windows)
{
    if (!HasBegun() || Config().Cards.Sets.empty() || (_rpc->Settings.Online && !_hasNewCards))
        return;
    if (auto set = _rules.TryCompleteNextSet())
        windows.push_back(
            AlbumSetCompletedWindowData{.SetKey = set->first, .Items = _items->Owe(set->second)});
    else if (auto items = _rules.TryCompleteCollection())
        windows.push_back(AlbumCollectionCompletedWindowData{
            .Name = Config().Cards.Name, .Icon = Config().Cards.Icon, .Items = _items->Owe(*items)});
    bool isPaid = windows.empty() || GetState()->Complete.CollectionRewardClaimed;
    if (isPaid && TryBeginNextSeason()) {
        windows.push_back(AlbumIntroWindowData{});
    } else if (_rules.TryRepeatCollection()) {
        _prefs->SetAsync(repeatKey, RepeatableTooltipValue());
        windows.push_back(AlbumIntroWindowData{});
    }
    _hasNewCards = !windows.empty();
    if (_hasNewCards)
        Changed();
}

String GameCardsManager::RepeatableTooltipValue() const
{
    return fmt::format("{}_{}", GetState()->CollectionRootKey, GetState()->FinishAt);
}

bool GameCardsManager::TakeRepeatableTooltip()
{
    auto value = _prefs->Get<String>(repeatKey);
    _prefs->Delete(repeatKey);
    return value == RepeatableTooltipValue();
}

// --- Safes

SafeState GameCardsManager::GetSafeState(const CardRepeatsSafeItemDto& safe) const
{
    const CardsSafeState& state = GetState()->Safe;
    if (Now() < state.Cooldown.Get(safe.Key))
        return SafeState::Locked;
    return state.StarsCount < safe.StarsPrice ? SafeState::NeedsStars : SafeState::CanOpen;
}

void GameCardsManager::CountSafes()
{
    auto canOpen = [this](const auto& safe) { return GetSafeState(safe) == SafeState::CanOpen; };
    _badges->SetNotificationState(BubbleNotificationType::CardSafe,
        int32_t(std::ranges::count_if(Config().RepeatsSafe.Items, canOpen)));
}

Rewards GameCardsManager::OpenSafe(const String& safeKey)
{
    auto items = _rules.TryOpenSafe(safeKey, Now());
    if (!items)
        return {};
    Log::Info(LogChannel::Game, "OpenSafe: {}", safeKey);
    Changed();
    _profileServer->OpenSafe(Config().Collection.Type, safeKey);
    return _items->Owe(*items);
}

ItemDefinitionList GameCardsManager::GetSkipPrice(const String& safeKey) const
{
    return _items->Convert(_rules.GetSafeCooldownSkipPrice(safeKey));
}

bool GameCardsManager::SkipCooldown(const String& safeKey)
{
    ItemDefinitionList price = GetSkipPrice(safeKey);
    if (!_inventory->HasItems(price) || !_rules.TrySkipSafeCooldown(safeKey, Now()))
        return false;
    Log::Info(LogChannel::Game, "SkipSafeCooldown: {}", safeKey);
    for (const ItemDefinition& item : price) {
        if (item.Amount > 0)
            _inventory->TryRemoveItem(item.Template, item.Amount);
    }
    Changed();
    _profileServer->SkipSafeCooldown(Config().Collection.Type, safeKey);
    return true;
}

}
