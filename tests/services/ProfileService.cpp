/*
 * Answers the game's requests about a player's profile from memory: items, cards, missions,
 * events, boosters, skins and purchases. The constructor fills the state from the settings and two
 * assets, then the Add methods register a handler for each path. What handlers pay out or charge
 * goes through Give, which resolves it, books it through Change and returns the difference for the
 * answer; what arises outside an answer is sent with Push. SetTime moves the clock and replaces
 * events that have run out through the Begin methods. Count passes the player's actions to
 * missions, challenges and, if one is set, the shop.
 */
#include "services/ProfileService.h"

#include "clients/profile/CheatRecords.h"
#include "clients/profile/NotifyMessages.h"
#include "clients/profile/StateRecords.h"
#include "engine/assets/Assets.h"
#include "server/GrantedPurchases.h"
#include "services/ShopService.h"

namespace Game {

using namespace Shared::Profile;

// The same two keys go out with the whole game state and with the experience state, so both
// answers name the same ladders.
static const LadderKeyDto worldLadder{.Guid = "world", .Type = "experience"};
static const LadderKeyDto regionLadder{.Guid = "region", .Type = "experience"};

// Sets up the rules before the handlers, because the handlers and the item callback work on the
// members that are filled here. Fairs, challenges, cups and booster events aren't begun here but
// in SetTime.
ProfileService::ProfileService(const RulesConfigs& configs, ClientEventBus& bus) : _configs(configs)
{
    Json album = Json::Parse(Assets::Load<TextAsset>("game/cards-state")->text);
    auto season = album["Season"].As<CardsState>();
    // The times in the asset are replaced, so the season starts now and runs for 90 days, which is
    // 7,776,000 seconds, whatever the asset says.
    season.StartedAt = Now();
    season.FinishAt = Now() + 90 * 24 * 3600;
    _cards.Init(configs.Cards(), std::move(season));

    _missions.Init(configs.Missions());
    _calendar.Init(configs.Calendar());
    _chests.Init(configs.Items<ChestScopeDto>());
    _experience.Init(configs.Named<ExperienceScopeDto>(configs.ProfileSegment().ExperienceKeys));
    _experience.SetEventBus(bus);
    // Items granted for experience have no answer of their own to travel in, so they go into the
    // inventory and out to the game as a message.
    _experience.ITEMS_GRANTED.Add(this,
        [this](const ItemDefinitionList& items) { GiveByMessage(items, OperationSource::PlayerLevelup); });
    // The starting items go straight into the inventory. They skip Give, so they aren't resolved
    // for the city, and no message or difference tells of them.
    auto first = FromJson<ItemsResponse>(Assets::Load<TextAsset>("game/inventory-state")->text);
    for (const Poly<ItemDto>& item : first.Items)
        _items.push_back(std::make_shared<InventoryItem>(*InventoryItem::Of(item)));

    // Most of these only register handlers, but AddReferrals also builds the checkpoint states
    // from the settings and AddSkins sets up the skin rules.
    AddStates();
    AddPresents();
    AddCards();
    AddMissions();
    AddEvents();
    AddCups();
    AddBoosters();
    AddReferrals();
    AddSkins();
    AddPurchases();
}

// Compares strictly: an event that finishes at 1000 still runs when the time is 1000 and is
// replaced at 1001. One call begins at most one new event of each kind, so a jump over several
// weeks begins a single fair and doesn't make up for those in between.
void ProfileService::SetTime(int64_t time)
{
    RulesService::SetTime(time);
    _missions.CheckAndUpdateProgress(time);
    _calendar.CheckAndUpdateProgress(time);
    if (_checkPoints.GetState().FinishAt < time)
        BeginFair();
    if (_challengeEvent.FinishAt.ToUnixSeconds() < time)
        BeginChallenge();
    if (_thimbleEvent.FinishAt.ToUnixSeconds() < time)
        BeginCups();
    if (_boosterEvent.FinishAt.ToUnixSeconds() < time)
        BeginBooster();
}

// --- What the player owns

// What the player gets for these today, in this city.
ItemDefinitionList ProfileService::Resolve(const ItemDefinitionList& items)
{
    // Works in two steps: a container is opened into its items first, then each of those is valued
    // by the player's income and city. An item for which the income gives no worth is left out of
    // the result.
    const CommonSegmentDto& segment = _configs.ProfileSegment();
    PlayerIncome income{
        _configs.Items<SharedIncomeScopeDto>(), segment.IncomeKey, segment.DiceIncomeKey, _city};
    // What a container holds can depend on whether an event is on. Here that means that the player
    // has joined the event's cups and can play them.
    auto isOn = [this](const String& eventKey) { return _thimbles.CanPlay(eventKey).has_value(); };
    ItemDefinitionList resolved;
    for (const ItemDefinition& container : items) {
        for (const ItemDefinition& item :
            OpenEventContainer(container, _configs.Items<EventContainerScopeDto>(), isOn)) {
            if (auto worth = income.Resolve(item))
                resolved.push_back(std::move(*worth));
        }
    }
    return Shared::ItemsHelper::MergeItems(resolved);
}

// Books a balance in which positive amounts are gains and negative ones are costs, so a handler
// can pay and charge in one call. Dice aren't kept in the inventory: they are passed on through
// DICE_GIVEN and don't appear in the returned changes.
InventoryDeltaResponse ProfileService::Give(const ItemDefinitionList& items, OperationSource source)
{
    InventoryDeltaResponse changes;
    for (const ItemDefinition& item : Resolve(items)) {
        if (item.Template.Is<DiceItemTemplate>())
            DICE_GIVEN.Invoke(item.Amount, source);
        else if (IsConsumable(item.Template))
            Change(item, changes);
        else
            for (int64_t i = 0; i < std::abs(item.Amount); ++i)
                Change({item.Template, item.Amount < 0 ? -1 : 1}, changes);
    }
    return changes;
}

// Takes the result of a Try method as it is. No value means that nothing was due and refuses the
// request, while an empty list is a valid reward and passes.
InventoryDeltaResponse ProfileService::Give(const std::optional<ItemDefinitionList>& reward)
{
    if (!reward)
        throw Refusal{"the reward isn't due"};
    return Give(*reward);
}

// Adds an amount or one thing, or takes it away. Nobody can have less than nothing.
void ProfileService::Change(const ItemDefinition& item, InventoryDeltaResponse& changes)
{
    // The sign picks the side of the answer that is edited. GiveByMessage looks at whether both
    // sides are null to learn if there is anything to tell, so the other side must be left alone.
    // The cast gives both branches one type.
    AssetsDeltaDto& delta = item.Amount < 0 ? static_cast<AssetsDeltaDto&>(changes.DebitDelta.Edit())
                                            : changes.CreditDelta.Edit();
    auto held = FindItem(_items, item.Template);
    bool isHeld = held != _items.end();
    if (isHeld && IsConsumable(item.Template)) {
        // The reported difference is what really changed, not what was asked for. With 3 held and
        // a change of -5, the amount stops at 0 and the difference is -3. The entry stays in the
        // list with an amount of 0 instead of being erased.
        int64_t before = std::exchange((*held)->Amount, std::max<int64_t>((*held)->Amount + item.Amount, 0));
        delta.InventoryDelta.push_back({.Item = (*held)->ToRecord(),
            .State = InventoryState::Updated,
            .DeltaValue = (*held)->Amount - before});
    } else if (item.Amount > 0) {
        // Reached for a consumable that the player doesn't hold yet and for anything that doesn't
        // stack, even if he has one already. A template from which no inventory item can be made
        // is skipped without an entry in the answer.
        auto added = InventoryItem::Of(item.Template, item.Amount);
        if (!added)
            return;
        _items.push_back(std::make_shared<InventoryItem>(*added));
        delta.InventoryDelta.push_back(
            {.Item = added->ToRecord(), .State = InventoryState::Created, .DeltaValue = item.Amount});
    } else if (isHeld) {
        // The record is taken before the erase, which makes the iterator invalid. Taking away
        // something that isn't held falls through every branch and changes nothing.
        delta.InventoryDelta.push_back(
            {.Item = (*held)->ToRecord(), .State = InventoryState::Deleted, .DeltaValue = -1});
        _items.erase(held);
    }
}

// For items that the player gets without asking. If nothing touched the inventory, as when there
// were only dice, both sides are null and no message is sent.
void ProfileService::GiveByMessage(const ItemDefinitionList& items, OperationSource source)
{
    InventoryDeltaResponse changes = Give(items, source);
    if (changes.DebitDelta.IsNull() && changes.CreditDelta.IsNull())
        return;
    Push(InventoryUpdateNotifyMessage{
        .OperationSource = source, .DebitDelta = changes.DebitDelta, .CreditDelta = changes.CreditDelta});
}

// Expects the price as a positive amount: 3 held covers a price of 3 but not of 4. Callers turn
// the price negative only afterwards, when they hand it to Give. The check matters because Change
// stops at zero and would let a price be paid in part.
bool ProfileService::Has(const ItemDefinition& price) const
{
    return CountItems(_items, price.Template) >= price.Amount;
}

List<Poly<ItemDto>> ProfileService::Items() const
{
    auto records = List<Poly<ItemDto>>::Empty();
    for (const auto& item : _items)
        records.push_back(item->ToRecord());
    return records;
}

// --- What can be asked for

void ProfileService::AddStates()
{
    Get("Game/state", [this] {
        // Comes before the state is gathered, so that the letter with the unclaimed fair rewards
        // is already among the Rewards of this answer.
        PayLastFair();
        return StateResponse{.Items = Items(),
            .ActiveBoosters = _boosters,
            .BoosterEvents = {_boosterEvent},
            .ChallengeEvents = {_challengeEvent},
            .ChallengeStates = _challenges.GetState().Challenges,
            .ThimbleEvents = {_thimbleEvent},
            .TakenGifts = _takenGifts,
            .Rewards = _rewards,
            .TutorialState = _tutorial,
            .CardsSeasonState = _cards.GetState(),
            .CalendarState = _calendar.GetState(),
            .ExperienceState = _experience.GetState(),
            .GlobalXpLadderKey = worldLadder,
            .GlobalXpGeoLadderKey = regionLadder,
            .ChestState = _chests.GetState(),
            .CheckPointsState = _checkPoints.GetState(),
            .MissionsState = _missions.GetState(),
            .SkinsState = _skins.GetState(),
            .ThimblesState = _thimbles.GetState()};
    });
    Get("Inventory/items", [this] { return ItemsResponse{.Items = Items()}; });
    Get("Tutorial/state", [this] { return TutorialStateResponse{.State = _tutorial}; });
    Get("Collection/cards/state", [this] { return CardsStateResponse{.SeasonState = _cards.GetState()}; });
    Get("Calendar/state", [this] { return CalendarStateResponse{.CalendarState = _calendar.GetState()}; });
    Get("Experience/state", [this] {
        return ExperienceStateResponse{{}, _experience.GetState(), worldLadder, regionLadder};
    });
    Get("Chest/state", [this] { return ChestStateResponse{.State = _chests.GetState()}; });
    Get("Mission/state", [this] { return MissionsStateResponse{.MissionsState = _missions.GetState()}; });

    Post<CheatInventoryCreditRequest>("Cheats/inventory/credit",
        [this](const auto& request) { return CheatInventoryCreditResponse{Give(request.Items)}; });
    Post<CheatProfileExperienceRequest>("Cheats/profile/experience", [this](const auto& request) {
        // Adds to the present experience, because SetExperience takes the new total. Items that
        // this grants arrive by message through ITEMS_GRANTED; the answer carries only the
        // experience.
        _experience.SetExperience(_experience.GetState().Experience + request.Amount);
        return CheatProfileExperienceResponse{.ExperienceState = _experience.GetState()};
    });
    Post<TutorialProgressRequest>("Tutorial/progress", [this](const auto& request) {
        // The old entry of this type goes before the new one is added, which keeps one step for
        // each type. The step is taken as sent, so it can also go back.
        _tutorial.Progress.RemoveWhere([&](const auto& item) { return item.Type == request.Type; });
        _tutorial.Progress.push_back({.Type = request.Type, .Step = request.Step});
        return TutorialProgressResponse();
    });
}

void ProfileService::AddPresents()
{
    Get("Gift/history", [this] { return GiftHistoryResponse{.TakenGifts = _takenGifts}; });
    Get("Reward/list", [this] { return RewardListResponse{.Rewards = _rewards}; });

    Post<GiftCollectRequest>("Gift/collect", [this](const auto& request) {
        const GiftDto* gift = FindBy(_configs.Items<GiftScopeDto>(), &GiftDto::Key, request.GiftKey);
        const GiftSegmentDto* segment = // the game says to which segment the player belongs
            gift ? FindBy(gift->Segments, &GiftSegmentDto::SegmentKey, request.SegmentKey) : nullptr;
        // A gift counts as taken by its key alone, so it can't be collected again under another
        // segment.
        if (!segment || FindBy(_takenGifts, &TakenGiftDto::GiftKey, request.GiftKey))
            throw Refusal{"there is no such gift"};
        _takenGifts.push_back({.GiftKey = request.GiftKey, .CreatedAt = DateTime::FromUnixSeconds(Now())});
        return GiftCollectResponse{Give(segment->Items)};
    });
    Post<RewardTakeRequest>("Reward/take", [this](const auto& request) {
        ItemDefinitionList items;
        // The test for removal also gathers the items, so a reward leaves the list in the same
        // step that pays it and can't be taken twice. Ids that aren't in the list are ignored, and
        // if none match, the answer is simply empty.
        _rewards.RemoveWhere([&](const RewardDto& reward) {
            bool isTaken = request.RewardIds.Contains(reward.RewardId);
            if (isTaken)
                items.Append(reward.Items);
            return isTaken;
        });
        return RewardTakeResponse{Give(items)};
    });
}

// Pays for the sets and the album that new cards have completed, together with the rest of the balance. The
// cards lie in the album already.
CardsPackOpenResponse ProfileService::FillAlbum(const List<String>& cards, ItemDefinitionList balance)
{
    // Counts the cards as one action with their number as progress, so a pack of 5 cards adds 5 to
    // missions and challenges that ask for collected cards.
    Count({{GameActionType::CollectCard, cards.Count()}});
    CardsPackOpenResponse answer{.CollectedCards = cards};
    for (const auto& [key, rewards] : _cards.TryCompleteSet().value_or(Map<String, ItemDefinitionList>())) {
        answer.CompletedSets.push_back(key);
        balance.Append(rewards);
    }
    if (auto rewards = _cards.TryCompleteCollection()) {
        answer.CollectionCompleted = true;
        balance.Append(*rewards);
    }
    // Follows the checks for the sets and the album, so their rewards are already in the balance
    // when the collection may start over. The state in the answer is read after this and shows the
    // outcome.
    _cards.TryRepeatCollection();
    // Assigns only the base part of the answer, which holds the inventory changes. The cards and
    // completed sets filled in above stay as they are.
    static_cast<InventoryDeltaResponse&>(answer) = Give(balance);
    answer.State = _cards.GetState();
    return answer;
}

// Opens packs and chests, which are used up by that.
void ProfileService::AddCards()
{
    Post<CardsPackOpenRequest>("Collection/cards/pack/open", [this](const auto& request) {
        CardPackItemTemplate item{{}, request.PackRootKey};
        const auto& boosters = request.ActiveBoosters;
        // Only the first booster sent is looked at, and it counts only if it is one for card
        // packs.
        const auto* booster =
            boosters.empty() ? nullptr : (*boosters[0].Booster).template As<CardPackBooster>();
        // Ownership is tested first, since TryOpenPack already puts the cards into the album. The
        // pack itself is used up afterwards by the -1 in the balance.
        auto pack = Has({item, 1}) ? _cards.TryOpenPack(item, booster, Now()) : std::nullopt;
        if (!pack)
            throw Refusal{"there is no such pack"};
        // The booster's cards join the others before FillAlbum, so they are counted and reported
        // with them.
        pack->Cards.Append(pack->BoosterCards);
        return FillAlbum(pack->Cards, {{item, -1}});
    });
    // Uses the same path as a real pack but with an empty balance, so nothing is used up for it.
    Post<CheatCollectionFinishRequest>("Cheats/collection/finish",
        [this](const auto&) { return CheatCollectionFinishResponse{FillAlbum(_cards.OpenCheatPack(), {})}; });
    Post<CardsPackIntroRequest>("Collection/cards/pack/intro", [this](const auto&) {
        // Initialisers in braces run from left to right, so the state is read after the reward was
        // claimed and already shows it. The other answers built like this rely on the same order.
        return CardsPackIntroResponse{Give(_cards.TryCompleteIntro()), _cards.GetState()};
    });
    Post<CardsSafeOpenRequest>("Collection/cards/safe/open", [this](const auto& request) {
        return CardsSafeOpenResponse{Give(_cards.TryOpenSafe(request.SafeKey, Now())), _cards.GetState()};
    });
    Post<CardsSafeReleaseRequest>("Collection/cards/safe/release", [this](const auto& request) {
        // Resolved first, because Has compares the price with what is really held. The order in
        // the condition matters too: the cooldown is skipped only once the whole price is known to
        // be covered, so a refusal for lack of means leaves the safe as it was.
        ItemDefinitionList price = Resolve(_cards.GetSafeCooldownSkipPrice(request.SafeKey));
        if (!std::ranges::all_of(price, [this](const ItemDefinition& item) { return Has(item); }) ||
            !_cards.TrySkipSafeCooldown(request.SafeKey, Now()))
            throw Refusal{"the safe stays shut"};
        return CardsSafeReleaseResponse{
            Give(Shared::ItemsHelper::MultiplyItems(price, -1)), _cards.GetState()};
    });
    Post<ChestOpenRequest>("Chest/open", [this](const auto& request) {
        ChestItemTemplate chest{{}, request.ChestKey};
        auto drops = Has({chest, 1}) ? _chests.TryOpenChest(request.ChestKey) : std::nullopt;
        if (!drops)
            throw Refusal{"there is no such chest"};
        // The chest's cost and its drops go into one balance, so the answer shows them together.
        ItemDefinitionList balance{{chest, -1}};
        for (const ChestDrop& drop : *drops)
            balance.push_back(drop.Item);
        // The exchange sets the flag while reading its old value, so this runs for one chest only.
        // The present isn't part of the chest's answer: it waits among the rewards until the
        // player takes it, and the message tells the game about it.
        if (!std::exchange(_hasOpenedChest, true)) { // the first chest brings a letter with a present
            _rewards.push_back({.RewardId = NewGuid(),
                .OperationSource = OperationSource::SupportSupply,
                .Items = {{DiceItem(), 5}}});
            Push(RewardCreatedNotifyMessage{.Reward = _rewards.back()});
        }
        return ChestOpenResponse{Give(balance), _chests.GetState()};
    });
}

void ProfileService::AddMissions()
{
    Post<MissionsCompleteDailyRequest>("Mission/daily/complete", [this](const auto& request) {
        // It doesn't hear of all that the player does for a mission, so it takes his word.
        for (int32_t i = 0; i <= request.MissionIndex; ++i) {
            // Goes through the missions up to and including the one asked for, and reports the
            // full target for those still open. With index 2 that covers missions 0, 1 and 2, but
            // only the last is then paid.
            const DailyMissionState& mission = _missions.GetState().DailyMissions[i];
            if (!mission.Completed)
                _missions.HandleProgress(mission.ActionType, int32_t(mission.TargetAmount));
        }
        return MissionsCompleteDailyResponse{
            Give(_missions.TryCompleteDaily(request.MissionIndex)), _missions.GetState()};
    });
    Post<MissionsCompleteWeeklyRequest>("Mission/weekly/complete", [this](const auto& request) {
        return MissionsCompleteWeeklyResponse{
            Give(_missions.TryCompleteWeekly(request.CheckPointKey)), _missions.GetState()};
    });
    Post<CalendarDailyRewardRequest>("Calendar/daily/reward", [this](const auto&) {
        return CalendarDailyRewardResponse{Give(_calendar.TryCompleteDaily(Now())), _calendar.GetState()};
    });
    Post<CalendarCheckPointRequest>("Calendar/check/point", [this](const auto& request) {
        return CalendarCheckPointResponse{
            Give(_calendar.TryCompleteCheckPoint(request.CheckPointKey)), _calendar.GetState()};
    });
    Post<ExperienceUnlockRequest>("Experience/unlock", [this](const auto& request) {
        _experience.OpenCustomGroup(request.GroupKey);
        return ExperienceUnlockResponse{{}, _experience.GetState()};
    });
}

// --- Events

void ProfileService::BeginSeason()
{
    // Starts from a copy of the running season and empties only what the player has reached. The
    // intro is marked as claimed, so its reward isn't given again in the new season.
    CardsState season = _cards.GetState();
    season.Cards = {};
    season.Complete = {.IntroRewardClaimed = true};
    // The start is later than the last one even if both fall in the same second. With a start of
    // 100 and a time of 100 the new one is 101; at a time of 500 it is 501.
    season.StartedAt = std::max(season.StartedAt, Now()) + 1; // however soon it begins
    _cards.Init(_configs.Cards(), season);
    Push(SeasonStartedNotifyMessage{
        .Season = SeasonDto{.StartsAt = DateTime::FromUnixSeconds(season.StartedAt)}});
}

// Begins the next fair, which lasts a week. They take turns.
void ProfileService::BeginFair()
{
    // Has to come before the assignment below, which overwrites the older fair and with it the
    // rewards not yet claimed there. The fair that ends now becomes the last one and can still
    // take points and pay out.
    PayLastFair();
    _lastFair = _checkPoints;
    const auto& fairs = _configs.Items<MilestoneCheckPointSegmentScopeDto>();
    // Finds the current fair and takes its neighbour. With fairs A, B and C, A is followed by B
    // and C by A. If the current key isn't in the settings, as when no fair has run yet, the first
    // one is taken.
    const auto* last = FindBy(fairs, &MilestoneCheckPointSegmentDto::MilestoneRootKey, Fair());
    auto fair = last && last != &fairs.back() ? last[1] : FirstOf(fairs);
    CheckPointsState state{.MilestoneRootKey = fair.MilestoneRootKey,
        .MilestoneSegmentKey = fair.Key,
        .StartedAt = Now(),
        .FinishAt = Now() + 7 * 24 * 3600};
    _checkPoints.Init({fair.CheckPoints, fair.CheckPointTargets}, state);
    Push(MilestoneStartedNotifyMessage{.Milestone = MilestoneDto{.MilestoneRootKey = fair.MilestoneRootKey,
                                           .StartsAt = DateTime::FromUnixSeconds(state.StartedAt),
                                           .FinishAt = DateTime::FromUnixSeconds(state.FinishAt)}});
}

// Sends a letter with what the player has won at the last fair and never claimed.
void ProfileService::PayLastFair()
{
    // Tries to claim each checkpoint of the last fair and adds nothing for those that give no
    // reward. It is called again with each full state, so it relies on TryComplete paying a
    // checkpoint only once.
    ItemDefinitionList items;
    for (const MilestoneCheckPointDto& checkPoint : _lastFair.GetConfig().CheckPoints)
        items.Append(_lastFair.TryComplete(checkPoint.CheckPointKey).value_or(ItemDefinitionList()));
    // An empty letter isn't sent. The items are stored as configured and are resolved only when
    // the player takes the letter, with the city he is in by then.
    if (!items.empty())
        _rewards.push_back(
            {.RewardId = NewGuid(), .OperationSource = OperationSource::CheckPointComplete, .Items = items});
}

// Begins another challenge each day.
void ProfileService::BeginChallenge()
{
    const auto& events = _configs.Items<ChallengeEventScopeDto>();
    DateTime now = DateTime::FromUnixSeconds(Now());
    // Clears the flag that says the player has joined, since he must join each new event himself.
    _challengeEvent = {};
    // The number of the day picks the event: on day 10 with 3 events it is 10 % 3, the one at
    // index 1. Without events the key stays empty, but the times are still set, which keeps
    // SetTime from starting over at each call.
    if (!events.empty())
        _challengeEvent.EventKey = events[size_t(Now() / (24 * 3600) % events.Count())].Key;
    _challengeEvent.StartsAt = now;
    _challengeEvent.FinishAt = now + TimeSpan(24, 0, 0);
    Push(ChallengeEventStartedNotifyMessage{.ChallengeEvent = _challengeEvent});
}

void ProfileService::BeginCups()
{
    DateTime now = DateTime::FromUnixSeconds(Now());
    _thimbleEvent = {};
    _thimbleEvent.EventKey = FirstOf(_configs.Items<ThimbleEventScopeDto>()).Key;
    _thimbleEvent.StartsAt = now;
    _thimbleEvent.FinishAt = now + TimeSpan(24, 0, 0);
    // Drops the cups that the player had joined, so he has to activate the new event. Only the
    // mark of his first play is carried over.
    _thimbles.Init(
        _configs.Items<ThimbleEventScopeDto>(), {.FirstPlayDone = _thimbles.GetState().FirstPlayDone});
    Push(ThimbleEventStartedNotifyMessage{.ThimbleEvent = _thimbleEvent});
}

// Renews only the offer of a booster. Those already started stay in the list with their own times.
void ProfileService::BeginBooster()
{
    DateTime now = DateTime::FromUnixSeconds(Now());
    _boosterEvent = {};
    _boosterEvent.EventKey = FirstOf(_configs.Items<BoosterEventScopeDto>()).Key;
    _boosterEvent.StartsAt = now;
    _boosterEvent.FinishAt = now + TimeSpan(24, 0, 0);
    Push(BoosterEventStartedNotifyMessage{.BoosterEvent = _boosterEvent});
}

// Adds points to the fair that the game names, which may still be the last one.
void ProfileService::AddEventPoints(const String& fair, int32_t points, const List<SignedBooster>& boosters)
{
    const CheckPointsMultiplierBooster* factor = nullptr;
    for (const SignedBooster& booster : boosters) {
        // The first booster that multiplies points is used, and further ones of that kind are
        // ignored, so they don't add up.
        if (!factor)
            factor = (*booster.Booster).As<CheckPointsMultiplierBooster>();
    }
    int64_t added = Boost(points, factor);
    // Any name other than that of the current fair goes to the last one. Those points are added
    // without a message, since the message below carries the state of the current fair.
    if (fair != Fair())
        return _lastFair.AddPoints(added);
    _checkPoints.AddPoints(added);
    CheckPointsUpdateNotifyMessage message{.CheckPointsState = _checkPoints.GetState(), .DeltaValue = added};
    if (factor)
        message.ActiveBooster = *factor;
    Push(message);
}

// Reports what the player did to all who count it. An event with a progress of 2 and a multiplier
// of 5 counts as 10 if it uses the multiplier, and otherwise as 2.
void ProfileService::Count(const std::vector<Board::BoardEventData>& events, int32_t multiplier)
{
    ChallengesUpdateNotifyMessage news;
    for (const Board::BoardEventData& event : events) {
        int32_t progress = event.Progress * (event.UseMultiplier ? multiplier : 1);
        _missions.HandleProgress(event.Type, progress);
        for (const UpdatedChallenge& updated : _challenges.HandleProgress(event.Type, progress)) {
            for (const auto& [task, delta] : updated.Tasks)
                news.ChallengeDeltas.push_back(
                    {.EventKey = updated.Challenge.EventKey, .TaskKey = task, .ProgressDelta = delta});
        }
        if (_shop)
            _shop->Report(int32_t(event.Type), progress);
    }
    // Stays silent if no challenge moved. Otherwise the message holds the single steps together
    // with the full list of challenges after the last of them.
    if (news.ChallengeDeltas.empty())
        return;
    news.UpdatedChallenges = _challenges.GetState().Challenges;
    Push(news);
}

void ProfileService::AddEvents()
{
    Get("CheckPoints/progress/state",
        [this] { return MilestoneProgressStateResponse{.State = _checkPoints.GetState()}; });
    Get("Challenge/state",
        [this] { return ChallengeStateResponse{.Challenges = _challenges.GetState().Challenges}; });
    Get("Challenge/events", [this] { return ActiveChallengeEventsResponse{{_challengeEvent}}; });

    Post<MilestoneStepCompleteRequest>("CheckPoints/step/complete", [this](const auto& request) {
        ItemDefinitionList rewards;
        for (const String& key : request.CheckPointKeys) {
            // The current fair is asked first and the last one only if that gives nothing, so
            // rewards can still be claimed after a new fair has begun. A key that is due in
            // neither adds nothing and doesn't refuse the others.
            auto reward = _checkPoints.TryComplete(key);
            rewards.Append(reward ? *reward : _lastFair.TryComplete(key).value_or(ItemDefinitionList()));
        }
        return MilestoneStepCompleteResponse{Give(rewards), _checkPoints.GetState()};
    });
    Post<ChallengeActivateRequest>("Challenge/activate", [this](const auto& request) {
        const auto& events = _configs.Items<ChallengeEventScopeDto>();
        const auto& segments = FindBy(events, &ChallengeEventDto::Key, request.EventKey)->Segments;
        ChallengeDto joined = MakeChallenge(request.EventKey,
            *FindBy(segments, &ChallengeEventSegmentDto::SegmentKey, request.SegmentKey),
            _challengeEvent.StartsAt, _challengeEvent.FinishAt);
        // Replaces the list with the one just joined, so an earlier challenge ends here with its
        // progress. The new one takes its times from the event, not from the moment of joining.
        _challenges.Init(events, {.Challenges = {joined}});
        _challengeEvent.ChallengeActivated = true;
        return ChallengeActivateResponse{.ActivatedChallenge = joined};
    });
    // Turns a missing reward into a missing list, which Give refuses. The handlers hold copies of
    // this lambda, because they outlive the call that registers them.
    auto give = [this](const std::optional<ChallengeReward>& reward) {
        return Give(reward ? std::optional(reward->Items) : std::nullopt);
    };
    Post<ChallengeRewardTaskRequest>("Challenge/reward/task", [this, give](const auto& request) {
        return ChallengeRewardTaskResponse{
            give(_challenges.TryCompleteTask(request.EventKey, request.TaskKey)),
            _challenges.GetState().Challenges};
    });
    Post<ChallengeRewardEventRequest>("Challenge/reward/event", [this, give](const auto& request) {
        return ChallengeRewardEventResponse{
            give(_challenges.TryCompleteEvent(request.EventKey, request.RewardKey)),
            _challenges.GetState().Challenges};
    });
}

void ProfileService::AddCups()
{
    Get("Thimble/state", [this] { return ThimbleStateResponse{.ThimblesState = _thimbles.GetState()}; });
    Get("Thimble/events", [this] { return ActiveThimbleEventsResponse{{_thimbleEvent}}; });
    Post<ThimbleActivateRequest>("Thimble/activate", [this](const auto& request) {
        const auto event = _configs.Named<ThimbleEventScopeDto>(request.EventKey);
        const auto* segment = FindBy(event.Segments, &ThimbleEventSegmentDto::SegmentKey, request.SegmentKey);
        // CanPlay has a value once the player has joined, so here it means that he is in already.
        // This keeps the startup items from being given twice.
        if (!segment || _thimbles.CanPlay(request.EventKey))
            throw Refusal{"he can't join it"};
        ThimbleDto joined = MakeThimble(request.EventKey, request.SegmentKey, _thimbleEvent.FinishAt);
        _thimbles.Join(joined);
        _thimbleEvent.ThimbleActivated = true;
        return ThimbleActivateResponse{Give(segment->StartupItems), joined};
    });
    Post<ThimblePlayRequest>("Thimble/play", [this](const auto& request) {
        auto play = _thimbles.CanPlay(request.EventKey);
        if (!play)
            throw Refusal{"he hasn't joined it"};
        // Written into the state before the cost is asked for, so that the cost and the play both
        // see the multiplier chosen for this round.
        play->ThimbleState->Multiplier = request.Multiplier;
        ItemDefinitionList balance = _thimbles.GetPlayCost(*play);
        if (!std::ranges::all_of(balance, [this](const ItemDefinition& price) { return Has(price); }))
            throw Refusal{"he has too few tokens"};
        balance = Shared::ItemsHelper::MultiplyItems(balance, -1);
        auto played = _thimbles.Play(*play);
        // A play may bring no item. The cost, the item and the rewards of stages reached are
        // booked together, so the answer shows one balance for the round.
        if (played->Reward.Item)
            balance.push_back(*played->Reward.Item);
        for (const auto& [stage, rewards] : played->StageRewards)
            balance.Append(rewards);
        return ThimblePlayResponse{Give(balance), _thimbles.GetState().Thimbles};
    });
    Post<EventExchangeRequest>("Inventory/event/exchange", [this](const auto& request) {
        ItemDefinitionList balance;
        for (const String& key : request.ResourceKeys) {
            Item token = EventResourceItemTemplate{.ResourceKey = key};
            // Exchanges the whole stock of a token. With 30 tokens and an exchange item of 20, the
            // player gets 600 of that item and loses the 30 tokens.
            int64_t amount = CountItems(_items, token);
            for (ItemDefinition item : _configs.Named<EventResourceScopeDto>(key).ExchangeItems)
                balance.push_back({item.Template, item.Amount * amount});
            balance.push_back({token, -amount});
        }
        return EventExchangeResponse{Give(balance)};
    });
}

void ProfileService::AddBoosters()
{
    Get("Booster/state", [this] { return BoosterStateResponse{.Boosters = _boosters}; });
    Get("Booster/events", [this] { return ActiveBoosterEventsResponse{{_boosterEvent}}; });
    Post<BoosterItemActivateRequest>("Booster/activate/item", [this](const auto& request) {
        ItemDefinition item{BoosterItemTemplate{{}, request.BoosterKey}, 1};
        if (!Has(item))
            throw Refusal{"there is no such booster"};
        InventoryDeltaResponse changes = Give({{item.Template, -1}});
        return BoosterItemActivateResponse{changes, {Activate(request.BoosterKey)}};
    });
    Post<BoosterEventActivateRequest>("Booster/activate/event", [this](const auto& request) {
        const auto event = _configs.Named<BoosterEventScopeDto>(request.EventKey);
        // The segment decides which booster the event gives. Unlike the activation of an item,
        // this takes nothing from the inventory.
        const auto* segment = FindBy(event.Segments, &BoosterEventSegmentDto::SegmentKey, request.SegmentKey);
        if (!segment)
            throw Refusal{"there is no such event"};
        _boosterEvent.BoosterActivated = true;
        return BoosterEventActivateResponse{.ActivatedBoosters = {Activate(segment->BoosterKey)}};
    });
}

void ProfileService::AddReferrals()
{
    // Each checkpoint state gets its own copy of the number of engaged users as it is now, and the
    // handler below compares that copy, not the shared number.
    for (const ReferralCheckPointDto& checkPoint : _configs.Items<ReferralCheckPointScopeDto>())
        _referrals.CheckPoints.push_back(
            {.CheckPointKey = checkPoint.Key, .EngagedUsers = _referrals.EngagedUsers});
    Get("Referrals/state", [this] { return _referrals; });
    Post<ReferralRewardCheckPointRequest>("Referrals/reward/checkpoint", [this](const auto& request) {
        const auto checkPoint = _configs.Named<ReferralCheckPointScopeDto>(request.CheckPointKey);
        auto* state =
            FindBy(_referrals.CheckPoints, &ReferralCheckPointStateDto::CheckPointKey, request.CheckPointKey);
        // With 5 users required, 4 are refused and 5 are enough. The mark set below makes the
        // reward a single one.
        if (!state || state->RewardTaken || state->EngagedUsers < checkPoint.TotalUsers)
            throw Refusal{"the reward isn't due"};
        state->RewardTaken = true;
        return ReferralRewardCheckPointResponse{Give(checkPoint.Segments[0].Items)};
    });
    Post<ReferralRewardEngagementRequest>("Referrals/reward/engagement", [this](const auto&) {
        // Pays once for each engaged user, one request at a time. With 3 engaged and 2 rewards
        // taken, one more is paid and the next is refused.
        if (_referrals.TakenRewards >= _referrals.EngagedUsers)
            throw Refusal{"nobody else has come"};
        ++_referrals.TakenRewards;
        return ReferralRewardEngagementResponse{Give({{MoneyItem(), 1000}})};
    });
}

void ProfileService::AddSkins()
{
    // The skins and their reward are written out here, while most other rules come from the
    // settings.
    _skins.Init({.Skins = {{.Key = "game_token_01", .Type = SkinType::Tokens},
                     {.Key = "game_token_skin_01", .Type = SkinType::Tokens}},
        .Rewards = {{.Key = "tokens", .Type = SkinType::Tokens, .Items = {{MoneyItem(), 1000}}}},
        .RewardBlockSize = 1});
    Get("Skins/state", [this] { return SkinsResponse{.SkinsState = _skins.GetState()}; });
    Post<SkinsCollectRequest>("Skins/collect", [this](const auto& request) {
        if (!_skins.TryAddSkin(request.SkinKey))
            throw Refusal{"there is no such skin, or the player has it"};
        return SkinsCollectResponse{{}, _skins.GetState(), {request.SkinKey}};
    });
    Post<SkinsSelectRequest>("Skins/select", [this](const auto& request) {
        if (!_skins.TrySelectSkin(request.SkinType, request.SkinKey))
            throw Refusal{"the player has no such skin"};
        return SkinsSelectResponse{.SkinsState = _skins.GetState()};
    });
    Post<SkinsRewardRequest>("Skins/reward", [this](const auto& request) {
        // There is no test here, because Give refuses a block whose reward isn't due.
        auto reward = _skins.TryCompleteBlock(request.SkinType, request.BlockIndex);
        return SkinsRewardResponse{Give(reward), _skins.GetState()};
    });
}

// The shop has granted them, and tells the game so.
void ProfileService::AddPurchases()
{
    // Both handlers below use the same view of the orders. Without a shop the list is empty, so
    // nothing can be taken.
    auto getGranted = [this] {
        return _shop ? GetGranted(_shop->Orders(), _takenOrders) : List<PurchaseDto>();
    };
    Get("Purchase/list", [getGranted] { return PurchaseListResponse{.Purchases = getGranted()}; });
    Post<PurchaseTakeRequest>("Purchase/take", [this, getGranted](const auto& request) {
        ItemDefinitionList items;
        // Walks through a list made for this request, so adding to the taken orders inside the
        // loop doesn't disturb it. Order ids that aren't granted are ignored.
        for (const PurchaseDto& purchase : getGranted()) {
            if (!request.OrderIds.Contains(purchase.OrderId))
                continue;
            items.Append(purchase.Items);
            _takenOrders.push_back(purchase.OrderId);
        }
        return PurchaseTakeResponse{Give(items)};
    });
    Post<PurchaseSignedRequest>("Purchase/take/signed", [this](const auto& request) {
        // Keeps its own copy of the orders, because the pointer found below must stay valid until
        // the items are given.
        const List<SampleOrder> orders = _shop ? _shop->Orders() : List<SampleOrder>();
        const SampleOrder* order = FindFirst(orders, [&](const SampleOrder& order) {
            // An order without a token must not match a request whose token is empty.
            return !order.token.empty() && order.token == request.OfferJwt;
        });
        // Shares the list of taken orders with Purchase/take, so an order taken one way can't be
        // taken the other way.
        if (!order || _takenOrders.Contains(order->orderId))
            throw Refusal{"the token is wrong or was used"};
        _takenOrders.push_back(order->orderId);
        ItemDefinitionList items = ToPurchase(*order).Items;
        // An order that came from an ad can carry a placement with items of its own, which are
        // added to those bought.
        if (Json placement = order->metaData["AdsPayload"]["Placement"]; !placement.IsNull())
            items.Append(placement.As<SignedPayload<AdsPlacement>>().Payload->RewardItems);
        return PurchaseSignedResponse{Give(items)};
    });
}

// Starts a booster. If one of its kind is active already, it lasts longer.
SignedBooster ProfileService::Activate(const String& boosterKey)
{
    auto definition = _configs.Named<BoosterDefinitionScopeDto>(boosterKey);
    if (!definition)
        throw Refusal{"there is no such booster"};
    DateTime now = DateTime::FromUnixSeconds(Now()), start = now;
    for (const SignedBooster& booster : _boosters) {
        // Finds the latest end among boosters with this key, but not before now, so an expired one
        // adds nothing. If one runs until 160 at time 100 and the lifetime is 60, the new one ends
        // at 220; had the old one ended at 90, it would be 160. The older entry stays in the list.
        if (booster.Booster->BoosterKey == boosterKey)
            start = std::max(start, booster.Booster->ExpiresAt);
    }
    Booster times{.BoosterId = NewGuid(),
        .BoosterKey = boosterKey,
        .StartsAt = now,
        .ExpiresAt = start + definition->Lifetime};

    // The fields of a booster have the same names in the settings.
    std::string text = Replace(ToJson(definition), "BoosterDefinitionDto", "Booster");
    // Joins two JSON objects as text: the closing brace of the first becomes a comma and the
    // opening brace of the second is cut off. {"A":1} and {"B":2} become {"A":1,"B":2}. This needs
    // both to have fields and no text around the braces. The replaced type name lets the result be
    // read as the matching kind of booster.
    text.back() = ',';
    text += ToJson(times).substr(1);
    return _boosters.emplace_back(
        SignedBooster{.Booster = FromJson<Poly<Booster>>(text), .Signature = NewGuid()});
}

}
