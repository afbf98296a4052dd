/*
 * Gives the panel a row for each window that has a view, and sample data to the windows that would
 * be empty without it. Initialize runs the five Add methods, which register openers, and GetRows
 * then walks through the window ids: an id with an opener in the panel's shared Openers uses it,
 * and the others are opened by id alone. Openers build their data when called, from fixed samples
 * or from the first fitting entry of the board, the settings or the shop. Some also change the
 * state of the game, such as the booster and the purchase, and are offered offline only.
 */
#include "app/kit/ZandorraManager.h"
#include "base/Delay.h"
#include "clients/profile/SettingsScopes.h"
#include "devtools/cheats/Cheats.h"
#include "engine/assets/Views.h"
#include "framework/actions/ActionManager.h"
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
#include "game/lobby/EventBoosterAnnouncePopup.h"
#include "game/lobby/GameUIManager.h"
#include "game/profile/SkinPopups.h"
#include "game/rewards/ChooseOneRewardPopup.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferItemInfo.h"
#include "game/shop/OfferTaskPopup.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "game/spies/SpyTooltip.h"
#include "game/wheel/WheelOfFortuneWindow.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/board/cells/DarkScamCell.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowId.h"

namespace Game {

using namespace Board;
using namespace Profile;
using enum WindowId;

namespace {

// Opens every window of the game with something to see in it, so that nobody has to play until it comes.
// Features add their own.
class WindowCheats final : public Cheats {
public:
    std::vector<Cheat> GetRows() override;

protected:
    void Initialize() override;

private:
    void AddBoardGames();
    void AddRewards();
    void AddProgress();
    void AddOffers();
    void AddPopups();

    void Attack();
    void OpenSpyHuntTooltip();
    std::optional<EventBoosterAnnouncePopupData> BeginBooster();
    // Data must have an Offer and a From, which is what the offer windows here have in common.
    template <class Data>
    std::optional<Data> Sell(
        const char* offer, std::string_view placement = OfferPlacement::MainScreen) const;
    template <class Data> Data CloseLater(Data popup);

    Inject<ActionManager> _actions{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStateManager> _states{this};
    Inject<GameUIManager> _ui{this};
    Inject<OfferFamilies> _families{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<SkillsManager> _skills{this};
    Inject<SupportOverlay> _support{this};
    Inject<ZandorraIapManager> _iap{this};
    Inject<ZandorraManager> _kit{this};
};

}

// At namespace scope, so that lambdas without a capture can use it too.
static constexpr ThrowBet bet{3};

void WindowCheats::Initialize()
{
    Cheats::Initialize();
    AddBoardGames();
    AddRewards();
    AddProgress();
    AddOffers();
    AddPopups();
}

std::vector<Cheat> WindowCheats::GetRows()
{
    using enum CheatPlace;
    std::vector<Cheat> rows;
    for (WindowId id : EnumValues<WindowId>()) {
        // The panel has no row for itself, and an id whose name has no view has nothing to open.
        if (id == CheatPanel || !Views::Get().Find(NameOf(id)))
            continue;
        // Looked up with find, because the index operator would enter an empty opener for each id
        // that has none.
        auto special = _panel->Openers.find(id);
        if (special != _panel->Openers.end())
            rows.push_back(OpenRow(NameOf(id), special->second.Place, special->second.Open));
        else
            rows.push_back(OpenRow(NameOf(id), Everywhere, [this, id] { _windows->Open(id); }));
    }
    // What follows does not open through a window id, so the loop cannot reach it and each needs a
    // row of its own.
    rows.push_back(OpenRow("OpenSpyHuntTooltip", Everywhere, [this] { OpenSpyHuntTooltip(); }));
    rows.push_back(OpenRow("Help: questions", Everywhere, [this] { _support->ShowFaq(); }));
    rows.push_back(OpenRow("Help: new ticket", Everywhere, [this] { _support->ShowCreateTicket(); }));
    rows.push_back(OpenRow("Help: tickets", Everywhere, [this] { _support->ShowTicketList(); }));
    rows.push_back(OpenRow("Account", Everywhere, [this] { _kit->OpenOverlay(); }));
    return rows;
}

// --- Games of the board

template <class Kind> static Kind FindCell(const GamePlayManager& play)
{
    // The first cell of the wanted kind wins, and the caller gets a copy of it. A board without
    // such a cell gives a default one, so fields read from it may be empty.
    for (const Poly<CellDto>& cell : play.Game().GetConfig().Cells) {
        if (const auto* found = cell.As<Kind>())
            return *found;
    }
    return {};
}

static WheelOfFortuneWindowData SpinWheel(const GameItemsManager& items)
{
    // The order is that of the wheel's sectors, and the index chosen below counts along it.
    const ItemDefinition prizes[] = {{DiceItem(), 100}, {MoneyItem(), 2000}, {DiceItem(), 10},
        {CardPackItemTemplate{.PackRootKey = "season_common"}, 1}, {DiceItem(), 20}, {MoneyItem(), 6000},
        {DiceItem(), 10}, {MoneyItem(), 2000}};
    StarsCollectOutput output;
    // The count is read before the entry is added, so the entries are numbered from 0 to 7 like
    // their places in the list.
    for (const ItemDefinition& prize : prizes)
        output.RewardsAll.push_back({output.RewardsAll.Count(), {prize}});
    // Place 5 holds 6000 money. Items and the prize are both taken from that entry, so that the
    // wheel stops at what is then handed over; another index needs no other change.
    output.Index = 5;
    output.Items = output.RewardsAll[output.Index].Rewards;
    return {.Output = output, .Prize = items.ToRewards(output.Items)};
}

void WindowCheats::AddBoardGames()
{
    // These two are entered directly, since they are opened by an action of their own and not by a
    // piece of window data.
    _panel->Openers[AttackWindow] = {CheatPlace::Offline, [this] { Attack(); }}; // no service knows of it
    _panel->Openers[CityWindow] = {CheatPlace::Everywhere, [this] { _ui->OpenCity(); }};
    AddWindow([] { return NewCityWindowData{.CityId = 8}; });
    AddWindow([] { return MapOfDistrictsPopupData{.Animated = true}; });
    AddWindow([] {
        // One result for each of the three throws, so ThrowCount and the length of the list have
        // to agree.
        return PoliceWindowData{
            .Bet = bet, .Penalty = 3000, .ThrowCount = 3, .Result = {false, true, false}, .DiceReward = 30};
    });
    AddWindow([this] {
        // Three of the four keys are Large, which is therefore the RewardKey, and RewardsAll gives
        // 36'000 money for it. A change to the keys has to keep these in step.
        return BankHeistWindowData{.ResultKeys = {"Large", "Small", "Large", "Large"},
            .RewardsAll = {{"Small", {{MoneyItem(), 3000}}}, {"Medium", {{MoneyItem(), 9000}}},
                {"Large", {{MoneyItem(), 36'000}}}},
            .RewardKey = "Large",
            .BankHeist = *FindCell<DarkScamCellDto>(*_play).BankHeist,
            .Bet = bet,
            .PlayerName = "Ada"};
    });
    AddWindow([this] {
        // Speed and icons come from the board's own cell; the bullets and results are samples. The
        // four results show each case once: money, a further bullet, nothing, and dice.
        auto cell = FindCell<ShootingGalleryCellDto>(*_play);
        return ShootingGalleryWindowData{.InitialBullets = 5,
            .MoveSpeed = cell.MoveSpeed,
            .Icons = cell.Icons,
            .Results = {{.Rewards = {{MoneyItem(), 3000}}}, {.Bullets = 1}, {},
                {.Rewards = {{DiceItem(), 30}}}},
            .Bet = bet};
    });
    AddWindow([this] {
        // Takes the first law of the board, with a sample sum beside it.
        return OfFirst(FindCell<LawCellDto>(*_play).Laws, [](const auto& law) {
            return LawCardPopupData{.Info = *law.Info, .Items = {{MoneyItem(), 3000}}, .Bet = bet};
        });
    });
    AddWindow([this] {
        // The popup wants the time in Unix seconds, here one hour ahead.
        return CommunityChestPopupData{
            .Items = {{MoneyItem(), 12'000}}, .AvailableAt = After(hour).ToUnixSeconds()};
    });
    AddWindow([this] { return SpinWheel(*_items); });
}

// Begins an attack as if the dice had led there.
void WindowCheats::Attack()
{
    DarkScamShutDownOutput attack(0);
    attack.BonusTargetSize = 0.2f;
    attack.BonusMoveSpeed = 1;
    attack.BonusMultiplier = 2;
    // All four cases of shield and bonus get a reward, since the attack may end in any of them.
    // Without a shield it is 5000, or 10'000 with the bonus; with a shield 1000, or 2000. The
    // factor of 2 matches BonusMultiplier above.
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
    // The action gets a shared copy, because the local one is gone when this method returns.
    _actions->AddAction<ShowSpyHuntTooltipAction>(std::make_shared<SpyHuntCollectOutput>(spy));
}

// --- What is handed over

void WindowCheats::AddRewards()
{
    // The reward windows share the same sample prizes, so that their looks can be compared.
    AddWindow([this] { return RewardWindowData{.Items = Prizes()}; });
    AddWindow([this] { return RewardCheckpointsEventWindowData{.Items = Prizes()}; });
    AddWindow([this] { return RewardMapPopupData{.Items = Prizes(), .Title = "CITY_DISTRICT_DONE"}; });
    AddWindow([this] { return RewardVariationsPopupData{.Items = Prizes()}; });
    AddWindow([this] { return OpenChestRewardWindowData{.Items = Prizes()}; });
    AddWindow([] {
        return RewardPopupData{
            .Items = {{MoneyItem(), 30'000}}, .PlayerName = "Ada", .BonusMultiplier = 2, .Bet = bet};
    });
    AddWindow([] {
        // Three choices, each a list with a single item: 100 dice, 100'000 money or one card pack.
        return ChooseOneRewardPopupData{.Choices = {{{DiceItem(), 100}}, {{MoneyItem(), 100'000}},
                                            {{CardPackItemTemplate{.PackRootKey = "season_common"}, 1}}},
            .MayDecline = true};
    });
}

// --- What the player has

void WindowCheats::AddProgress()
{
    AddWindow([this] {
        // The level is a real one from the player's experience, and only the items are samples.
        return OfFirst(_experience->GetLevels(), [this](const auto& level) {
            return ExperienceUpgradePopupData{.Level = level, .Items = Prizes()};
        });
    });
    AddWindow([this] {
        return OfFirst(_skills->GetSkills(),
            [](const auto& skill) { return ExperienceProgressDetailPopupData{.Skill = skill}; });
    });
    AddWindow([] { return SkinOpenPopupData{.Skin = 1}; });
    AddWindow([] { return NewSkinOpenedPopupData{.Skin = 1}; });
    AddWindow([this] { return SkinRewardInfoPopupData{.Skin = 1, .EndsAt = After(hour).ToUnixSeconds()}; });
    AddWindow([this] { return BeginBooster(); }, CheatPlace::Offline); // a service would end it
}

std::optional<EventBoosterAnnouncePopupData> WindowCheats::BeginBooster()
{
    // Takes the first booster of the settings, whatever its kind.
    return OfFirst(_settings->Get<BoosterDefinitionScopeDto>().Items, [this](const auto& booster) {
        const BoosterKind& kind = BoosterKind::Of(booster);
        // It gets a new id each time, starts now and runs for an hour.
        Booster times{.BoosterId = NewGuid(),
            .BoosterKey = booster->Key,
            .StartsAt = After(0),
            .ExpiresAt = After(hour)};
        // The new list holds this booster alone and takes the place of the former state. It is set
        // before the popup's data is returned, so that the booster is already on when the popup
        // opens.
        _boosters->SetState(List<SignedBooster>{{.Booster = kind.Make(times, *booster)}});
        return EventBoosterAnnouncePopupData{.Kind = kind.Record};
    });
}

// --- The shop

static constexpr PlacementOfferData from{
    OfferPlacement::MainScreen, PurchaseTriggerId::OfferPopup, PurchaseTriggerSourceId::Manual};

// An offer of the sample catalogue, which other shops may lack.
template <class Data>
std::optional<Data> WindowCheats::Sell(const char* offer, std::string_view placement) const
{
    // An offer that the catalogue lacks ends here without data, so there is no popup with an empty
    // offer.
    auto info = _gameOffers->GetOffer(offer, true);
    if (!info)
        return {};
    Data data;
    data.Offer = *info;
    // Starts from the common origin and changes only the placement. For "no_money" this gives
    // NoMoney, while the trigger and its source stay OfferPopup and Manual.
    data.From = from;
    data.From.Placement = placement;
    return data;
}

void WindowCheats::AddOffers()
{
    // One offer serves two popups, as only the type of the data tells them apart.
    AddWindow([this] { return Sell<OfferStarterSpecialPackPopupData>("weekend"); });
    AddWindow([this] { return Sell<WeekendOfferPopupData>("weekend"); });
    AddWindow([this] { return Sell<ChooseOneOfferWindowData>("choose"); });
    // This window and the next belong to a player who has run out, so they name that placement
    // instead of the main screen.
    AddWindow([this] { return Sell<OfferNoDiceNoMoneyWindowData>("no_money", OfferPlacement::NoMoney); });
    AddWindow([this] { return Sell<OfferNoDiceMoneyTrioWindowData>("dice_sizes", OfferPlacement::NoDice); });
    AddWindow([this] { return Sell<AdAidWindowData>("ad_popup", OfferPlacement::BoardRewardPopup); });
    AddWindow([this] {
        // Chains and tasks do not go through Sell: their data holds the whole chain or task. They
        // are looked up by the same placement that From reports.
        return OfFirst(_families->GetChains(from.Placement),
            [](const auto& chain) { return EndlessOfferWindowData{.ChainInfo = chain, .From = from}; });
    });
    AddWindow([this] {
        return OfFirst(_families->GetTasks(from.Placement),
            [](const auto& task) { return OfferTaskPopupData{.Info = task, .From = from}; });
    });
    auto purchase = [this] {
        // A new order id for each press, so that each counts as a purchase of its own.
        PurchaseDto purchase{.OrderId = NewGuid(), .Items = {{DiceItem(), 100}, {MoneyItem(), 100'000}}};
        // Processed before the popup is made, and the popup shows the very same purchase.
        _iap->ProcessPurchase(purchase);
        return ShopPurchaseResultPopupData{.Purchase = purchase};
    };
    AddWindow(purchase, CheatPlace::Offline); // no service has granted it
}

// --- Popups of all kinds

void WindowCheats::AddPopups()
{
    AddWindow([] {
        return ConfirmationPopupData{
            .TitleText = "Title", .DescriptionText = "A question?", .ConfirmText = "YES", .CancelText = "NO"};
    });
    AddWindow([] {
        return SystemPopupData{.TitleText = "Title", .DescriptionText = "A message.", .ConfirmText = "OK"};
    });
    // Both loading popups are closed by a delay, as no real loading is there to end them.
    AddWindow([this] { return CloseLater(LoadingPopupData{.Animated = true}); });
    AddWindow([this] { return CloseLater(InterstitialLoadingPopupData{.Animated = true}); });
    AddWindow([this] {
        // The reward grows with the index: 10, 20 and 30 dice for the three tasks.
        auto task = [](int32_t index, int32_t current, AdsTaskItemState state) {
            return AdsTaskItemInfo{.Index = index,
                .CurrentTask = current,
                .MaxTask = 3,
                .TaskDescription = "Watch 3 videos",
                .State = state,
                .Rewards = {{DiceItem(), 10 * (index + 1)}}};
        };
        using enum AdsTaskItemState;
        // One task for each state shown, with numbers to match: the claimed and the complete one
        // stand at 3 of 3, the one in progress at 1 of 3.
        return AdsTaskPopupData{
            .Tasks = {task(0, 3, ClaimedRewards), task(1, 3, Complete), task(2, 1, InProgress)},
            .EndsAt = After(hour).ToUnixSeconds()};
    });
}

template <class Data> Data WindowCheats::CloseLater(Data popup)
{
    // The delay starts when the data is made, shortly before the popup is shown. It closes by the
    // id of the data's type, so Data must have a static Id.
    Delay(this, 5, [this] { _windows->Close(Data::Id()); });
    return popup;
}

void InstallWindowCheats(IContext& game)
{
    game.Install<WindowCheats>();
}

}
