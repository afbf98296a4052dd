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
#include "game/ads/AdAidWindow.h"
#include "game/ads/AdsTaskPopup.h"
#include "game/attack/RewardPopup.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/boosters/BoosterKind.h"
#include "game/boosters/EventBoosterAnnouncePopup.h"
#include "game/boosters/GameBoosterManager.h"
#include "game/cells/BankHeistWindow.h"
#include "game/cells/CommunityChestPopup.h"
#include "game/cells/LawCardPopup.h"
#include "game/cells/PoliceWindow.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/city/MapOfDistrictsPopup.h"
#include "game/city/NewCityWindow.h"
#include "game/experience/ExperienceProgressDetailPopup.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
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

    Rows rows;
    for (auto fill : {&WindowCheats::AddBoardGames, &WindowCheats::AddRewards, &WindowCheats::AddFeatures,
             &WindowCheats::AddEvents, &WindowCheats::AddOffers, &WindowCheats::AddPopups})
        (this->*fill)(rows);
    for (WindowId id : EnumValues<WindowId>()) {
        if (id == CheatPanel || !Views::Get().Find(NameOf(id)))
            continue;
        add(NameOf(id), PlaceOf(id), [this, id, make = rows[id]] {
            AnyWindowData data = make ? make() : AnyWindowData();
            if (!make || data.Id() == id)
                _windows->Open(id, data);
        });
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

void WindowCheats::AddBoardGames(Rows& rows)
{
    rows[PoliceWindow] = [] {
        return PoliceWindowData{
            .Bet = bet, .Penalty = 3000, .ThrowCount = 3, .Result = {false, true, false}, .DiceReward = 30};
    };
    rows[BankHeistWindow] = [this] {
        return BankHeistWindowData{.ResultKeys = {"Large", "Small", "Large", "Large"},
            .RewardsAll = {{"Small", {{MoneyItem(), 3000}}}, {"Medium", {{MoneyItem(), 9000}}},
                {"Large", {{MoneyItem(), 36'000}}}},
            .RewardKey = "Large",
            .BankHeist = *FindCell<DarkScamCellDto>(*_play).BankHeist,
            .Bet = bet,
            .PlayerName = "Ada"};
    };
    rows[AttackWindow] = [this] {
        Attack();
        return AnyWindowData();
    };
    rows[ShootingGalleryWindow] = [this] {
        auto cell = FindCell<ShootingGalleryCellDto>(*_play);
        return ShootingGalleryWindowData{.InitialBullets = 5,
            .MoveSpeed = cell.MoveSpeed,
            .Icons = cell.Icons,
            .Results = {{.Rewards = {{MoneyItem(), 3000}}}, {.Bullets = 1}, {},
                {.Rewards = {{DiceItem(), 30}}}},
            .Bet = bet};
    };
    rows[LawCardPopup] = [this] {
        auto cell = FindCell<LawCellDto>(*_play);
        LawCardPopupData law{.Items = {{MoneyItem(), 3000}}, .Bet = bet};
        if (!cell.Laws.empty())
            law.Info = *cell.Laws[0].Info;
        return law;
    };
    rows[CommunityChestPopup] = [this] {
        return CommunityChestPopupData{
            .Items = {{MoneyItem(), 12'000}}, .AvailableAt = After(hour).ToUnixSeconds()};
    };
    rows[WheelOfFortuneWindow] = [this] { return OpenWheelWindow(); };
    rows[CityWindow] = [this] {
        _ui->OpenCity();
        return AnyWindowData();
    };
    rows[NewCityWindow] = [] { return NewCityWindowData{.CityId = 8}; };
    rows[MapOfDistrictsPopup] = [] { return MapOfDistrictsPopupData{.Animated = true}; };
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

AnyWindowData WindowCheats::OpenWheelWindow() const
{
    const ItemDefinition prizes[] = {{DiceItem(), 100}, {MoneyItem(), 2000}, {DiceItem(), 10},
        {CardPackItemTemplate{.PackRootKey = "season_common"}, 1}, {DiceItem(), 20}, {MoneyItem(), 6000},
        {DiceItem(), 10}, {MoneyItem(), 2000}};
    StarsCollectOutput output;
    for (const ItemDefinition& prize : prizes)
        output.RewardsAll.push_back({output.RewardsAll.Count(), {prize}});
    output.Index = 5;
    output.Items = output.RewardsAll[output.Index].Rewards;
    return WheelOfFortuneWindowData{.Output = output, .Prize = _items->ToRewards(output.Items)};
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

void WindowCheats::AddRewards(Rows& rows)
{
    rows[RewardWindow] = [this] { return RewardWindowData{.Items = Prizes()}; };
    rows[RewardCheckpointsEventWindow] = [this] {
        return RewardCheckpointsEventWindowData{.Items = Prizes()};
    };
    rows[RewardMapPopup] = [this] {
        return RewardMapPopupData{.Items = Prizes(), .Title = "CITY_DISTRICT_DONE"};
    };
    rows[RewardVariationsPopup] = [this] { return RewardVariationsPopupData{.Items = Prizes()}; };
    rows[RewardPopup] = [] {
        return RewardPopupData{
            .Items = {{MoneyItem(), 30'000}}, .PlayerName = "Ada", .BonusMultiplier = 2, .Bet = bet};
    };
    rows[RewardTournamentWindow] = [this] {
        return RewardTournamentWindowData{
            .Items = Prizes(), .Look = {.Title = "RACE_HARBOUR", .IconImage = "race_boat"}, .Place = 2};
    };
    rows[OpenChestRewardWindow] = [this] { return OpenChestRewardWindowData{.Items = Prizes()}; };
    rows[GiftLetterWindow] = [this] {
        return GiftLetterWindowData{
            .Gift = {.FinishAt = After(hour), .Items = {{DiceItem(), 100}, {MoneyItem(), 100'000}}}};
    };
    rows[ChooseOneRewardPopup] = [] {
        return ChooseOneRewardPopupData{.Choices = {{{DiceItem(), 100}}, {{MoneyItem(), 100'000}},
                                            {{CardPackItemTemplate{.PackRootKey = "season_common"}, 1}}},
            .MayDecline = true};
    };
    rows[EventStampClubConversionPopup] = [this] {
        return EventStampClubConversionPopupData{.Items = _items->ToRewards({{MoneyItem(), 6000}})};
    };
}

// --- What the player has

void WindowCheats::AddFeatures(Rows& rows)
{
    const CardSetsDto& album = _cards->Config().Cards;
    if (!album.Sets.empty() && !album.Sets[0].Cards.empty()) {
        rows[AlbumSetCompletedWindow] = [this, set = album.Sets[0].SetKey] {
            return AlbumSetCompletedWindowData{.SetKey = set, .Items = Prizes()};
        };
        rows[AlbumCardDetailPopup] = [card = album.Sets[0].Cards[0], color = ColorOfSet(album, 0)] {
            return AlbumDetailCardPopupData{.Card = card, .CardColor = color};
        };
    }
    rows[AlbumCollectionCompletedWindow] = [this] {
        return AlbumCollectionCompletedWindowData{.Items = Prizes()};
    };
    rows[AlbumOpenCardsPackWindow] = [] { return AlbumOpenPackWindowData{.IsCheatPack = true}; };
    rows[InfoCardsChancesPopup] = [] {
        return InfoCardsChancesPopupData{.Pack = CardPackItemTemplate{.PackRootKey = "season_common"}};
    };
    rows[ExperienceUpgradePopup] = [this]() -> AnyWindowData {
        const auto& levels = _experience->GetLevels();
        if (levels.empty())
            return {};
        return ExperienceUpgradePopupData{.Level = levels[0], .Items = Prizes()};
    };
    rows[ExperienceProgressDetailPopup] = [this]() -> AnyWindowData {
        std::vector<Skill> skills = _skills->GetSkills();
        return skills.empty() ? AnyWindowData() : ExperienceProgressDetailPopupData{.Skill = skills[0]};
    };
    rows[FriendRemovePopup] = [] {
        return FriendRemovePopupData{.Friend = {.UID = 12345678, .Name = "Ada", .Experience = 120}};
    };
    rows[SkinOpenPopup] = [] { return SkinOpenPopupData{.Skin = 1}; };
    rows[NewSkinOpenedPopup] = [] { return NewSkinOpenedPopupData{.Skin = 1}; };
    rows[SkinRewardInfoPopup] = [this] {
        return SkinRewardInfoPopupData{.Skin = 1, .EndsAt = After(hour).ToUnixSeconds()};
    };
}

// --- Events, which begin if there is none

void WindowCheats::AddEvents(Rows& rows)
{
    rows[ChallengeTasksWindow] = [this] { return ChallengeTasksWindowData{.EventKey = BeginChallenge()}; };
    rows[EventThimblesWindow] = [this] {
        return EventThimblesWindowData{.EventKey = std::string(BeginCups())};
    };
    rows[EventThimblesIntroPopup] = [this] {
        return EventThimblesIntroPopupData{.EventKey = std::string(BeginCups())};
    };
    rows[EventThimblesCheckpointsPopup] = [this] {
        return EventThimblesCheckpointsPopupData{.EventKey = std::string(BeginCups())};
    };
    rows[EventThimblesConversionPopup] = [this] { return EndCups(); };
    rows[EventBoosterAnnouncePopup] = [this] { return BeginBooster(); };
    rows[TournamentWindow] = [this]() -> AnyWindowData {
        auto id = FindTourney();
        return id ? TournamentWindowData{.Tourney = *_tourneys->GetVisualInfo(*id)} : AnyWindowData();
    };
    rows[TournamentInfoPopup] = [this] {
        return TournamentInfoPopupData{.TourneyId = FindTourney().value_or("")};
    };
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

String WindowCheats::BeginCups()
{
    const auto& events = _settings->Get<ThimbleEventScopeDto>().Items;
    if (_thimbles->GetThimbles().empty() && !events.empty() && !events[0].Segments.empty())
        _thimbles->SetState(ThimblesState{
            .Thimbles = {MakeThimble(events[0].Key, events[0].Segments[0].SegmentKey, After(hour))}});
    const auto& thimbles = _thimbles->GetThimbles();
    return thimbles.empty() ? String() : thimbles[0].EventKey;
}

// With some tokens left.
AnyWindowData WindowCheats::EndCups()
{
    const List<String>& tokens = _thimbles->GetEvent(BeginCups()).ResourceKeys;
    if (tokens.empty())
        return {};
    _inventory->AddItem(EventResourceItemTemplate{.ResourceKey = tokens[0]}, 10);
    _thimbles->SetState(ThimblesState());
    return EventThimblesConversionPopupData{.ResourceKey = std::string(tokens[0])};
}

AnyWindowData WindowCheats::BeginBooster()
{
    const auto& boosters = _settings->Get<BoosterDefinitionScopeDto>().Items;
    if (boosters.empty())
        return {};
    const BoosterKind& kind = BoosterKind::Of(boosters[0]);
    Booster times{.BoosterId = NewGuid(),
        .BoosterKey = boosters[0]->Key,
        .StartsAt = After(0),
        .ExpiresAt = After(hour)};
    _boosters->SetState(List<SignedBooster>{{.Booster = kind.Make(times, *boosters[0])}});
    return EventBoosterAnnouncePopupData{.Kind = kind.Record};
}

std::optional<String> WindowCheats::FindTourney() const
{
    for (const TourneysItem& tourney : _tourneyService->GetTourneys()) {
        if (_tourneys->GetVisualInfo(tourney.Id))
            return tourney.Id;
    }
    return {};
}

static ChallengeTaskDto CreateFakeTask(const char* key, GameActionType action)
{
    return {.TaskKey = key, .ActionType = action, .TargetAmount = 1, .ProgressCounter = 1, .Completed = true};
}

void WindowCheats::CreateFakeChallenge()
{
    ChallengeDto challenge{.EventKey = "challenge-event-test-1",
        .SegmentKey = "challenge-event-test-1-s1",
        .StartsAt = After(0),
        .ExpiresAt = After(120),
        .Tasks = {CreateFakeTask("challenge-event-test-1-s1-t1", GameActionType::CollectCard),
            CreateFakeTask("challenge-event-test-1-s1-t2", GameActionType::UnitUpgrade),
            CreateFakeTask("challenge-event-test-1-s1-t3", GameActionType::CellLaw),
            CreateFakeTask("challenge-event-test-1-s1-t4", GameActionType::CellCasino)}};
    _challenges->SetState(List<ChallengeDto>{challenge});
    _challenges->ChooseMainReward(challenge, "challenge-event-test-1-s1-r1");
}

// --- The shop

static constexpr PlacementOfferData From(std::string_view placement)
{
    return {placement, PurchaseTriggerId::OfferPopup, PurchaseTriggerSourceId::Manual};
}

// One of the sample catalogue, which other shops may lack.
template <class Data> AnyWindowData WindowCheats::Sell(const char* offer, std::string_view placement) const
{
    auto info = _iap->GetOffer(offer, true);
    if (!info)
        return {};
    Data data;
    data.Offer = *info;
    data.From = From(placement);
    return data;
}

template <class Info, class Make>
static AnyWindowData ShowFirst(const std::vector<Info>& running, const Make& make)
{
    return running.empty() ? AnyWindowData() : AnyWindowData(make(running[0]));
}

void WindowCheats::AddOffers(Rows& rows)
{
    static constexpr std::string_view place = OfferPlacement::MainScreen;
    rows[OfferStarterSpecialPackPopup] = [this] {
        return Sell<OfferStarterSpecialPackPopupData>("weekend", place);
    };
    rows[WeekendOfferPopup] = [this] { return Sell<WeekendOfferPopupData>("weekend", place); };
    rows[ChooseOneOfferWindow] = [this] { return Sell<ChooseOneOfferWindowData>("choose", place); };
    rows[OfferNoDiceNoMoneyWindow] = [this] {
        return Sell<OfferNoDiceNoMoneyWindowData>("no_money", OfferPlacement::NoMoney);
    };
    rows[OfferNoDiceMoneyTrioWindow] = [this] {
        return Sell<OfferNoDiceMoneyTrioWindowData>("dice_sizes", OfferPlacement::NoDice);
    };
    rows[AdAidWindow] = [this] {
        return Sell<AdAidWindowData>("ad_popup", OfferPlacement::BoardRewardPopup);
    };
    rows[EventThimblesOfferPopup] = [this] {
        AnyWindowData popup = Sell<EventThimblesOfferPopupData>("cups_tokens", place);
        if (auto data = popup.As<EventThimblesOfferPopupData>())
            data->EventEnd = After(hour);
        return popup;
    };
    rows[EndlessOfferWindow] = [this] {
        return ShowFirst(_families->GetChains(place), [](const EndlessOfferInfo& chain) {
            return EndlessOfferWindowData{.ChainInfo = chain, .From = From(place)};
        });
    };
    rows[OfferTaskPopup] = [this] {
        return ShowFirst(_families->GetTasks(place), [](const OfferTaskChainInfo& task) {
            return OfferTaskPopupData{.Info = task, .From = From(place)};
        });
    };
    rows[PiggyPathWindow] = [this] {
        return ShowFirst(_families->GetPasses(place), [](const BattlePassInfo& pass) {
            return PiggyPathWindowData{.Info = pass, .From = From(place)};
        });
    };
    rows[EventStampClubWindow] = [this] {
        return ShowFirst(_stamps->GetInfos(place),
            [](const StampsInfo& card) { return EventStampClubWindowData{.Info = card}; });
    };
    rows[ShopPurchaseResultPopup] = [this] { return Buy(); };
}

AnyWindowData WindowCheats::Buy()
{
    PurchaseDto purchase{.OrderId = NewGuid(), .Items = {{DiceItem(), 100}, {MoneyItem(), 100'000}}};
    _iap->ProcessPurchase(purchase);
    return ShopPurchaseResultPopupData{.Purchase = purchase};
}

// --- Popups of all kinds

void WindowCheats::AddPopups(Rows& rows)
{
    rows[ConfirmationPopup] = [] {
        return ConfirmationPopupData{
            .TitleText = "Title", .DescriptionText = "A question?", .ConfirmText = "YES", .CancelText = "NO"};
    };
    rows[SystemPopup] = [] {
        return SystemPopupData{.TitleText = "Title", .DescriptionText = "A message.", .ConfirmText = "OK"};
    };
    rows[LoadingPopup] = [this] { return Wait(LoadingPopupData{.Animated = true}); };
    rows[InterstitialLoadingPopup] = [this] { return Wait(InterstitialLoadingPopupData{.Animated = true}); };
    rows[AdsTaskPopup] = [this] {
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
    };
}

AnyWindowData WindowCheats::Wait(AnyWindowData popup)
{
    Delay(this, 5, [this, id = popup.Id()] { _windows->Close(id); });
    return popup;
}

}
