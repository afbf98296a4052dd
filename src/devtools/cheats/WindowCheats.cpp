#include "devtools/cheats/WindowCheats.h"

#include "app/kit/ZandorraManager.h"
#include "base/Delay.h"
#include "engine/assets/Views.h"
#include "features/cards/AlbumCelebrations.h"
#include "features/cards/AlbumOpenPackWindow.h"
#include "features/cards/AlbumPopups.h"
#include "features/cards/CardView.h"
#include "features/cards/GameCardsManager.h"
#include "features/cards/InfoCardsChancesPopup.h"
#include "features/challenges/ChallengeTasksWindow.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "features/friends/FriendRemovePopup.h"
#include "features/gifts/GiftLetterWindow.h"
#include "features/piggypath/PiggyPathWindow.h"
#include "features/stampclub/StampClubPopups.h"
#include "features/stampclub/StampClubWindow.h"
#include "features/thimbles/GameThimblesManager.h"
#include "features/thimbles/ThimblesOfferPopup.h"
#include "features/thimbles/ThimblesPopups.h"
#include "features/thimbles/ThimblesWindow.h"
#include "features/tournament/RewardTournamentWindow.h"
#include "features/tournament/TournamentInfoPopup.h"
#include "features/tournament/TournamentWindow.h"
#include "framework/actions/ActionManager.h"
#include "game/OrEmpty.h"
#include "game/ads/AdAidWindow.h"
#include "game/ads/AdsTaskPopup.h"
#include "game/attack/RewardPopup.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/cells/BankHeistWindow.h"
#include "game/cells/CommunityChestPopup.h"
#include "game/cells/LawCardPopup.h"
#include "game/cells/PoliceWindow.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/city/MapOfDistrictsPopup.h"
#include "game/city/NewCityWindow.h"
#include "game/experience/ExperienceProgressDetailPopup.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/BoosterKind.h"
#include "game/items/GameBoosterManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/EventBoosterAnnouncePopup.h"
#include "game/lobby/GameUIManager.h"
#include "game/profile/SkinPopups.h"
#include "game/rewards/ChooseOneRewardPopup.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferTaskPopup.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "game/spies/SpyTooltip.h"
#include "game/wheel/WheelOfFortuneWindow.h"
#include "sdk/shop/logics/StampsService.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "sdk/time/INtpTimer.h"
#include "sdk/tourneys/TourneysService.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/board/cells/DarkScamCell.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Board;
using namespace Profile;
using enum WindowId;

static constexpr double hour = 3600;
static constexpr ThrowBet bet{3};

// Services wouldn't know what some of them pay or begin, and races need one.
static CheatPlace PlaceOf(WindowId id)
{
    switch (id) {
    case AttackWindow:
    case GiftLetterWindow:
    case ShopPurchaseResultPopup:
    case EventBoosterAnnouncePopup:
    case EventThimblesConversionPopup:
        return CheatPlace::Offline;
    case TournamentWindow:
    case TournamentInfoPopup:
        return CheatPlace::Online;
    default:
        return CheatPlace::Everywhere;
    }
}

std::vector<Cheat> WindowCheats::GetCheats()
{
    std::vector<Cheat> cheats;
    auto add = [&](std::string_view name, CheatPlace place, std::function<void()> open) {
        cheats.push_back({CheatCategory::Windows, place, std::string(name), CheatButton{[=, this] {
                              _windows->Close(CheatPanel);
                              open();
                          }}});
    };

    Openers openers;
    for (WindowId id : EnumValues<WindowId>())
        openers[id] = [this, id] { _windows->Open(id); };
    AddBoardGames(openers);
    AddRewards(openers);
    AddFeatures(openers);
    AddEvents(openers);
    AddOffers(openers);
    AddPopups(openers);
    for (WindowId id : EnumValues<WindowId>()) {
        if (id != CheatPanel && Views::Get().Find(NameOf(id)))
            add(NameOf(id), PlaceOf(id), openers[id]);
    }

    using enum CheatPlace;
    add("OpenSpyHuntTooltip", Everywhere, [this] { OpenSpyHuntTooltip(); });
    add("CreateFakeChallenge", Online, [this] { CreateFakeChallenge(); }); // offline the day's comes back
    add("Help: questions", Everywhere, [this] { _support->ShowFaq(); });
    add("Help: new ticket", Everywhere, [this] { _support->ShowCreateTicket(); });
    add("Help: tickets", Everywhere, [this] { _support->ShowTicketList(); });
    add("Account", Everywhere, [this] { _kit->OpenOverlay(); });
    return cheats;
}

template <class Make> void WindowCheats::Add(Openers& openers, Make make)
{
    using Data = typename decltype(std::optional(make()))::value_type;
    openers[Data::Id()] = [=, this] {
        if (std::optional data = make())
            _windows->Open(std::move(*data));
    };
}

// Calls `make` with the first thing, if there is one.
template <class Things, class Make>
static auto OfFirst(const Things& things, const Make& make) -> std::optional<decltype(make(things[0]))>
{
    if (things.empty())
        return {};
    return make(things[0]);
}

// Only to be looked at: nothing of it is paid.
Rewards WindowCheats::Prizes() const
{
    return _items->ToRewards({{DiceItem(), 100}, {MoneyItem(), 100'000}});
}

DateTime WindowCheats::After(double seconds) const
{
    return _clock->GetTime().dateTime + TimeSpan::FromSeconds(seconds);
}

// --- Games of the board

template <class Kind> static Kind FindCell(const GamePlayManager& play)
{
    for (const Poly<CellDto>& cell : play.Game().GetConfig().Cells) {
        if (const auto* found = cell.As<Kind>())
            return *found;
    }
    return {};
}

static WheelOfFortuneWindowData SpinWheel(const GameItemsManager& items)
{
    const ItemDefinition prizes[] = {{DiceItem(), 100}, {MoneyItem(), 2000}, {DiceItem(), 10},
        {CardPackItemTemplate{.PackRootKey = "season_common"}, 1}, {DiceItem(), 20}, {MoneyItem(), 6000},
        {DiceItem(), 10}, {MoneyItem(), 2000}};
    StarsCollectOutput output;
    for (const ItemDefinition& prize : prizes)
        output.RewardsAll.push_back({output.RewardsAll.Count(), {prize}});
    output.Index = 5;
    output.Items = output.RewardsAll[output.Index].Rewards;
    return {.Output = output, .Prize = items.ToRewards(output.Items)};
}

void WindowCheats::AddBoardGames(Openers& openers)
{
    openers[AttackWindow] = [this] { Attack(); };
    openers[CityWindow] = [this] { _ui->OpenCity(); };
    Add(openers, [] { return NewCityWindowData{.CityId = 8}; });
    Add(openers, [] { return MapOfDistrictsPopupData{.Animated = true}; });
    Add(openers, [] {
        return PoliceWindowData{
            .Bet = bet, .Penalty = 3000, .ThrowCount = 3, .Result = {false, true, false}, .DiceReward = 30};
    });
    Add(openers, [this] {
        return BankHeistWindowData{.ResultKeys = {"Large", "Small", "Large", "Large"},
            .RewardsAll = {{"Small", {{MoneyItem(), 3000}}}, {"Medium", {{MoneyItem(), 9000}}},
                {"Large", {{MoneyItem(), 36'000}}}},
            .RewardKey = "Large",
            .BankHeist = *FindCell<DarkScamCellDto>(*_play).BankHeist,
            .Bet = bet,
            .PlayerName = "Ada"};
    });
    Add(openers, [this] {
        auto cell = FindCell<ShootingGalleryCellDto>(*_play);
        return ShootingGalleryWindowData{.InitialBullets = 5,
            .MoveSpeed = cell.MoveSpeed,
            .Icons = cell.Icons,
            .Results = {{.Rewards = {{MoneyItem(), 3000}}}, {.Bullets = 1}, {},
                {.Rewards = {{DiceItem(), 30}}}},
            .Bet = bet};
    });
    Add(openers, [this] {
        return OfFirst(FindCell<LawCellDto>(*_play).Laws, [](const auto& law) {
            return LawCardPopupData{.Info = *law.Info, .Items = {{MoneyItem(), 3000}}, .Bet = bet};
        });
    });
    Add(openers, [this] {
        return CommunityChestPopupData{
            .Items = {{MoneyItem(), 12'000}}, .AvailableAt = After(hour).ToUnixSeconds()};
    });
    Add(openers, [this] { return SpinWheel(*_items); });
}

// As if the dice had led there.
void WindowCheats::Attack()
{
    DarkScamShutDownOutput attack(0);
    attack.BonusTargetSize = 0.2f;
    attack.BonusMoveSpeed = 1;
    attack.BonusMultiplier = 2;
    for (bool isShieldOn : {false, true}) {
        for (bool isBonusOn : {false, true})
            attack.Rewards.push_back({.Condition = {.ShieldOn = isShieldOn, .BonusOn = isBonusOn},
                .Items = {{MoneyItem(), (isShieldOn ? 1000 : 5000) * (isBonusOn ? 2 : 1)}}});
    }
    _states->RunBeside<GameBoardAction>(OutputList(attack));
}

void WindowCheats::OpenSpyHuntTooltip()
{
    SpyHuntCollectOutput spy(2);
    spy.PenaltyMultiplier = 2;
    spy.StarLevel = 3;
    spy.Items = {{MoneyItem(), 8000}};
    _actions->AddAction<ShowSpyHuntTooltipAction>(std::make_shared<SpyHuntCollectOutput>(spy));
}

// --- What is handed over

void WindowCheats::AddRewards(Openers& openers)
{
    Add(openers, [this] { return RewardWindowData{.Items = Prizes()}; });
    Add(openers, [this] { return RewardCheckpointsEventWindowData{.Items = Prizes()}; });
    Add(openers, [this] { return RewardMapPopupData{.Items = Prizes(), .Title = "CITY_DISTRICT_DONE"}; });
    Add(openers, [this] { return RewardVariationsPopupData{.Items = Prizes()}; });
    Add(openers, [this] { return OpenChestRewardWindowData{.Items = Prizes()}; });
    Add(openers, [this] {
        return EventStampClubConversionPopupData{.Items = _items->ToRewards({{MoneyItem(), 6000}})};
    });
    Add(openers, [] {
        return RewardPopupData{
            .Items = {{MoneyItem(), 30'000}}, .PlayerName = "Ada", .BonusMultiplier = 2, .Bet = bet};
    });
    Add(openers, [this] {
        return RewardTournamentWindowData{
            .Items = Prizes(), .Look = {.Title = "RACE_HARBOUR", .IconImage = "race_boat"}, .Place = 2};
    });
    Add(openers, [this] {
        return GiftLetterWindowData{
            .Gift = {.FinishAt = After(hour), .Items = {{DiceItem(), 100}, {MoneyItem(), 100'000}}}};
    });
    Add(openers, [] {
        return ChooseOneRewardPopupData{.Choices = {{{DiceItem(), 100}}, {{MoneyItem(), 100'000}},
                                            {{CardPackItemTemplate{.PackRootKey = "season_common"}, 1}}},
            .MayDecline = true};
    });
}

// --- What the player has

void WindowCheats::AddFeatures(Openers& openers)
{
    Add(openers, [this] {
        return OfFirst(_cards->Config().Cards.Sets, [this](const auto& set) {
            return AlbumSetCompletedWindowData{.SetKey = set.SetKey, .Items = Prizes()};
        });
    });
    Add(openers, [this] {
        const CardSetsDto& album = _cards->Config().Cards;
        return AlbumCollectionCompletedWindowData{.Name = album.Name, .Icon = album.Icon, .Items = Prizes()};
    });
    Add(openers, [this] {
        const CardSetsDto& album = _cards->Config().Cards;
        const CardSetDto& set = OrEmpty(album.Sets.empty() ? nullptr : &album.Sets[0]);
        return OfFirst(set.Cards, [&](const auto& card) {
            return AlbumDetailCardPopupData{.Card = card, .CardColor = ColorOfSet(album, 0)};
        });
    });
    static const CardPackItemTemplate pack{.PackRootKey = "season_common"};
    Add(openers, [] { return AlbumOpenPackWindowData{.Pack = pack, .IsCheatPack = true}; });
    Add(openers, [] { return InfoCardsChancesPopupData{.Pack = pack}; });
    Add(openers, [this] {
        return OfFirst(_experience->GetLevels(), [this](const auto& level) {
            return ExperienceUpgradePopupData{.Level = level, .Items = Prizes()};
        });
    });
    Add(openers, [this] {
        return OfFirst(_skills->GetSkills(),
            [](const auto& skill) { return ExperienceProgressDetailPopupData{.Skill = skill}; });
    });
    Add(openers,
        [] { return FriendRemovePopupData{.Friend = {.UID = 12345678, .Name = "Ada", .Experience = 120}}; });
    Add(openers, [] { return SkinOpenPopupData{.Skin = 1}; });
    Add(openers, [] { return NewSkinOpenedPopupData{.Skin = 1}; });
    Add(openers,
        [this] { return SkinRewardInfoPopupData{.Skin = 1, .EndsAt = After(hour).ToUnixSeconds()}; });
}

// --- Events, which begin if there is none

void WindowCheats::AddEvents(Openers& openers)
{
    Add(openers, [this] { return ChallengeTasksWindowData{.EventKey = BeginChallenge()}; });
    Add(openers, [this] { return EventThimblesWindowData{.EventKey = BeginCups()}; });
    Add(openers, [this] { return EventThimblesIntroPopupData{.EventKey = BeginCups()}; });
    Add(openers, [this] { return EventThimblesCheckpointsPopupData{.EventKey = BeginCups()}; });
    Add(openers, [this] {
        return OfFirst(_thimbles->GetEvent(BeginCups()).ResourceKeys, [this](const String& token) {
            _inventory->AddItem(EventResourceItemTemplate{.ResourceKey = token}, 10);
            _thimbles->SetState(ThimblesState()); // they end, and some tokens are left
            return EventThimblesConversionPopupData{.ResourceKey = token};
        });
    });
    Add(openers, [this] {
        return OfFirst(_settings->Get<BoosterDefinitionScopeDto>().Items, [this](const auto& booster) {
            const BoosterKind& kind = BoosterKind::Of(booster);
            Booster times{.BoosterId = NewGuid(),
                .BoosterKey = booster->Key,
                .StartsAt = After(0),
                .ExpiresAt = After(hour)};
            _boosters->SetState(List<SignedBooster>{{.Booster = kind.Make(times, *booster)}});
            return EventBoosterAnnouncePopupData{.Kind = kind.Record};
        });
    });
    Add(openers, [this] {
        return OfFirst(GetRaces(), [](const auto& race) { return TournamentWindowData{.Tourney = race}; });
    });
    Add(openers, [this] {
        return OfFirst(
            GetRaces(), [](const auto& race) { return TournamentInfoPopupData{.TourneyId = race.Item.Id}; });
    });
}

String WindowCheats::BeginChallenge()
{
    const auto& events = _settings->Get<ChallengeEventScopeDto>().Items;
    if (_challenges->GetChallenges().empty() && !events.empty() && !events[0].Segments.empty())
        _challenges->SetState(
            List<ChallengeDto>{MakeChallenge(events[0].Key, events[0].Segments[0], After(0), After(hour))});
    auto challenges = _challenges->GetChallenges();
    return challenges.empty() ? String() : challenges[0].EventKey;
}

std::string WindowCheats::BeginCups()
{
    const auto& events = _settings->Get<ThimbleEventScopeDto>().Items;
    if (_thimbles->GetThimbles().empty() && !events.empty() && !events[0].Segments.empty())
        _thimbles->SetState(ThimblesState{
            .Thimbles = {MakeThimble(events[0].Key, events[0].Segments[0].SegmentKey, After(hour))}});
    const auto& thimbles = _thimbles->GetThimbles();
    return thimbles.empty() ? "" : thimbles[0].EventKey;
}

// The races in which the player takes part.
std::vector<TourneyVisualInfo> WindowCheats::GetRaces() const
{
    std::vector<TourneyVisualInfo> races;
    for (const TourneysItem& tourney : _tourneyService->GetTourneys()) {
        if (auto race = _tourneys->GetVisualInfo(tourney.Id))
            races.push_back(*race);
    }
    return races;
}

void WindowCheats::CreateFakeChallenge()
{
    const std::string key = "challenge-event-test-1", segment = key + "-s1";
    ChallengeDto challenge{
        .EventKey = key, .SegmentKey = segment, .StartsAt = After(0), .ExpiresAt = After(120)};
    for (GameActionType action : {GameActionType::CollectCard, GameActionType::UnitUpgrade,
             GameActionType::CellLaw, GameActionType::CellCasino})
        challenge.Tasks.push_back({.TaskKey = fmt::format("{}-t{}", segment, challenge.Tasks.size() + 1),
            .ActionType = action,
            .TargetAmount = 1,
            .ProgressCounter = 1,
            .Completed = true});
    _challenges->SetState(List<ChallengeDto>{challenge});
    _challenges->ChooseMainReward(challenge, segment + "-r1");
}

// --- The shop

static constexpr PlacementOfferData from{
    OfferPlacement::MainScreen, PurchaseTriggerId::OfferPopup, PurchaseTriggerSourceId::Manual};

// An offer of the sample catalogue, which other shops may lack.
template <class Data>
std::optional<Data> WindowCheats::Sell(const char* offer, std::string_view placement) const
{
    auto info = _iap->GetOffer(offer, true);
    if (!info)
        return {};
    Data data;
    data.Offer = *info;
    data.From = from;
    data.From.Placement = placement;
    return data;
}

void WindowCheats::AddOffers(Openers& openers)
{
    Add(openers, [this] { return Sell<OfferStarterSpecialPackPopupData>("weekend"); });
    Add(openers, [this] { return Sell<WeekendOfferPopupData>("weekend"); });
    Add(openers, [this] { return Sell<ChooseOneOfferWindowData>("choose"); });
    Add(openers, [this] { return Sell<OfferNoDiceNoMoneyWindowData>("no_money", OfferPlacement::NoMoney); });
    Add(openers,
        [this] { return Sell<OfferNoDiceMoneyTrioWindowData>("dice_sizes", OfferPlacement::NoDice); });
    Add(openers, [this] { return Sell<AdAidWindowData>("ad_popup", OfferPlacement::BoardRewardPopup); });
    Add(openers, [this] {
        auto popup = Sell<EventThimblesOfferPopupData>("cups_tokens");
        if (popup)
            popup->EventEnd = After(hour);
        return popup;
    });
    Add(openers, [this] {
        return OfFirst(_families->GetChains(from.Placement),
            [](const auto& chain) { return EndlessOfferWindowData{.ChainInfo = chain, .From = from}; });
    });
    Add(openers, [this] {
        return OfFirst(_families->GetTasks(from.Placement),
            [](const auto& task) { return OfferTaskPopupData{.Info = task, .From = from}; });
    });
    Add(openers, [this] {
        return OfFirst(_families->GetPasses(from.Placement),
            [](const auto& pass) { return PiggyPathWindowData{.Info = pass, .From = from}; });
    });
    Add(openers, [this] {
        return OfFirst(_stamps->GetInfos(from.Placement),
            [](const auto& card) { return EventStampClubWindowData{.Info = card}; });
    });
    Add(openers, [this] {
        PurchaseDto purchase{.OrderId = NewGuid(), .Items = {{DiceItem(), 100}, {MoneyItem(), 100'000}}};
        _iap->ProcessPurchase(purchase);
        return ShopPurchaseResultPopupData{.Purchase = purchase};
    });
}

// --- Popups of all kinds

void WindowCheats::AddPopups(Openers& openers)
{
    Add(openers, [] {
        return ConfirmationPopupData{
            .TitleText = "Title", .DescriptionText = "A question?", .ConfirmText = "YES", .CancelText = "NO"};
    });
    Add(openers, [] {
        return SystemPopupData{.TitleText = "Title", .DescriptionText = "A message.", .ConfirmText = "OK"};
    });
    Add(openers, [this] { return CloseLater(LoadingPopupData{.Animated = true}); });
    Add(openers, [this] { return CloseLater(InterstitialLoadingPopupData{.Animated = true}); });
    Add(openers, [this] {
        auto task = [](int32_t index, int32_t current, AdsTaskItemState state) {
            return AdsTaskItemInfo{.Index = index,
                .CurrentTask = current,
                .MaxTask = 3,
                .TaskDescription = "Watch 3 videos",
                .State = state,
                .Rewards = {{DiceItem(), 10 * (index + 1)}}};
        };
        using enum AdsTaskItemState;
        return AdsTaskPopupData{
            .Tasks = {task(0, 3, ClaimedRewards), task(1, 3, Complete), task(2, 1, InProgress)},
            .EndsAt = After(hour).ToUnixSeconds()};
    });
}

template <class Data> Data WindowCheats::CloseLater(Data popup)
{
    Delay(this, 5, [this] { _windows->Close(Data::Id()); });
    return popup;
}

}
