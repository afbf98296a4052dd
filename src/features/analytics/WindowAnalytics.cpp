/*
 * Reports the windows that open and the offers they show. OnOpen hands each window to a row of
 * methods, and those meant for a certain kind of window return at once if its data is of another
 * type. The offer methods work out the chain, the time left and the list of offers, and pass them
 * to Tell, which adds prices and sends the event. An endless offer also stays subscribed to its
 * window's data, so it reports further offers after the window has opened.
 */
#include "features/analytics/WindowAnalytics.h"

#include "app/states/AppStateManager.h"
#include "base/Text.h"
#include "features/analytics/BackOffice.h"
#include "features/analytics/PurchaseAnalytics.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameMetaStateManager.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferTaskPopup.h"
#include "game/shop/OfferWindows.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void WindowAnalytics::Initialize()
{
    Manager::Initialize();
    _windows->OPEN.Add(this, &WindowAnalytics::OnOpen);
}

void WindowAnalytics::OnOpen(WindowId id, const AnyWindowData& window)
{
    // The order of the calls doesn't decide which one applies, as each checks the type of the data
    // itself. A new window with an offer needs its own line here.
    TellOffer<OfferNoDiceNoMoneyWindowData>(window);
    TellOffer<OfferStarterSpecialPackPopupData>(window);
    TellOffer<WeekendOfferPopupData>(window);
    TellOffer<ChooseOneOfferWindowData>(window);
    TellOffer<OfferNoDiceMoneyTrioWindowData>(window);
    TellChain(window);
    TellTask(window);
    TellPopup(id, window);
    // A task's popup is reported twice in different events: TellTask above tells of the offer
    // shown, and this of the task's status.
    if (auto popup = window.As<OfferTaskPopupData>())
        _purchases->TellTask(popup->Info, OfferTaskStatus::OpenWindow, popup->OpenId);
}

// --- All windows

std::string WindowAnalytics::GetPlacement() const
{
    const GameState& state = _states->Current();
    bool isOnWay = state == GameState::City && _way->Current() != MetaState::City; // between board and city
    // While the board is in its City state but the city isn't entered yet, or is being left, the
    // player still counts as being on the board.
    if (isOnWay ||
        state.Any(GameState::Idle, GameState::Init, GameState::Show, GameState::Turn, GameState::GoIdle))
        return "MainBoard";
    // Before there is a board state, the app's state gives the name.
    return std::string(state ? state.Name() : _appStates->Current().Name());
}

void WindowAnalytics::TellPopup(WindowId id, const AnyWindowData& window)
{
    // AutoStart goes before AutoShow, so a window with both set gives "AutoLogin".
    PopupShowEvent event{.Placement = GetPlacement(),
        .TriggerSourceId = window->AutoStart  ? "AutoLogin"
                           : window->AutoShow ? "AutoShow"
                                              : "Manual",
        .OpenID = window->OpenId,
        .PopupKey = NameOf(id)};
    // Listeners get the event before it is sent.
    POPUP_OPENS.Invoke(event, window);
    _backOffice->Send(event);
}

// --- What they offer

// Returns none for 0: a generated offer may lack a time.
static std::optional<DateTime> FromSeconds(int64_t seconds)
{
    return seconds == 0 ? std::nullopt : std::optional(DateTime::FromUnixSeconds(seconds));
}

// Data is the type of window data looked for. Its Choices constant tells how many offers the
// window lets the player choose from, with 0 for a window that shows a single offer.
template <class Data> void WindowAnalytics::TellOffer(const AnyWindowData& window)
{
    auto data = window.As<Data>();
    if (!data)
        return;
    const Offer& offer = data->Offer.Offer;
    if (!offer)
        return Log::Warning(
            LogChannel::BackOfficeAnalytics, "Can't send OfferShow event because offer is NULL!");
    OfferShowEvent event;
    if (auto triggered = _triggered->GetTriggeredOffer(offer.Key()))
        event.TimeGeneratedDate = triggered->GeneratedAt;
    // A single offer is sent without a chain key and time left. This is a plain if, so the code
    // below must compile for window types without choices, too.
    if (Data::Choices == 0)
        return Tell(event, *data, data->From, {offer});

    // Here the offer is the parent of the choices: its key serves as the chain and its end as the
    // time left, while the choices fill the slots.
    event.ChainKey = offer.Key();
    event.TimeRemaining = GetSecondsLeft(data->Offer, _clock->GetCurrentUnixTimeInt());
    std::vector<Offer> shown;
    for (const OfferItemInfo& choice : _gameOffers->GetChoices(offer, Data::Choices))
        shown.push_back(choice.Offer);
    Tell(event, *data, data->From, shown);
}

void WindowAnalytics::TellChain(const AnyWindowData& window)
{
    auto data = window.As<EndlessOfferWindowData>();
    if (!data)
        return;
    // The lambda is also kept in an event of the data itself, so it holds a plain pointer; an
    // owning one would make the data keep itself alive.
    auto tell = [this, data = data.get()](const std::vector<Offer>& offers) {
        const EndlessOfferInfo& chain = data->ChainInfo;
        OfferShowEvent event{.ChainKey = chain.FullKey, .TimeGeneratedDate = FromSeconds(chain.Generated)};
        if (chain.End)
            event.TimeRemaining = std::max<int64_t>(*chain.End - _clock->GetCurrentUnixTimeInt(), 0);
        Tell(event, *data, data->From, offers);
    };
    const auto& row = data->ChainInfo.Row;
    std::vector<Offer> offers; // without those that are bought already
    // Takes the first offer that can be bought and those after it, whatever their state. If that
    // is the third of five, the last three are sent. If none can be bought, the list is empty and
    // nothing is sent on opening.
    for (auto item = std::ranges::find(row, EndlessOfferItemState::CanBuy, &EndlessOfferItem::State);
         item != row.end(); ++item)
        offers.push_back(item->Offer);
    if (!offers.empty())
        tell(offers);
    // An offer that appears later is sent alone and so takes the first slot. The time left is
    // worked out anew at that moment.
    data->NEW_OFFER_SHOWN.Add(this, [tell](const Offer& offer) { tell({offer}); });
}

void WindowAnalytics::TellTask(const AnyWindowData& window)
{
    auto data = window.As<OfferTaskPopupData>();
    if (!data)
        return;
    // The state is read without a check, so the popup has to come with a task that has one.
    const OfferTaskChainState& state = *data->Info.State;
    OfferShowEvent event{
        .ChainKey = GetFullKey(data->Info), .TimeGeneratedDate = FromSeconds(state.generated)};
    if (state.expire)
        event.TimeRemaining = std::max<int64_t>(*state.expire - _clock->GetCurrentUnixTimeInt(), 0);
    Tell(event, *data, data->From, {data->Info.GetOffer(0)});
}

// The event comes by value with the fields that differ by kind of window already filled; this adds
// what they have in common.
void WindowAnalytics::Tell(OfferShowEvent event, const WindowData<>& window, const PlacementOfferData& from,
    const std::vector<Offer>& offers)
{
    // Prices come from the store below, so nothing is sent before the kit is ready. The event is
    // dropped, not queued.
    if (!_zandorra->IsInited())
        return Log::Warning(
            LogChannel::BackOfficeAnalytics, "Can't send OfferShow event because Zandorra is not inited!");
    struct Slot {
        String OfferShowEvent::*Key;
        std::optional<float> OfferShowEvent::*Price;
        std::optional<float> OfferShowEvent::*Dollars;
    };
    using E = OfferShowEvent;
    // The position of an offer in the list decides its row. Another slot needs new fields in the
    // event and a row here; the loop adapts to the size.
    static constexpr Slot slots[] = {
        {&E::OfferExtKey, &E::Amount, &E::PriceProduct},
        {&E::OfferExtKey2, &E::Amount2, &E::PriceProduct2},
        {&E::OfferExtKey3, &E::Amount3, &E::PriceProduct3},
        {&E::OfferExtKey4, &E::Amount4, &E::PriceProduct4},
        {&E::OfferExtKey5, &E::Amount5, &E::PriceProduct5},
        {&E::OfferExtKey6, &E::Amount6, &E::PriceProduct6},
    };
    // Offers beyond the sixth are left out. With three offers, the fields of the last three slots
    // stay unset.
    for (size_t i = 0; i < std::min(offers.size(), std::size(slots)); ++i) {
        LocalPrice price = _store->GetLocalPrice(offers[i]);
        event.*slots[i].Key = offers[i].ExtKey();
        // An amount that can't be parsed leaves the field unset, where the click on a purchase
        // would report 0.
        event.*slots[i].Price = ParseNumber<float>(price.amount);
        event.*slots[i].Dollars = offers[i].CurrentEntitySet().productKey->usdPrice;
        // The event has one currency for all slots, taken from the first offer.
        if (i == 0)
            event.Currency = price.currency;
    }
    event.TriggerId = NameOf(from.TriggerId);
    event.TriggerSourceId = NameOf(from.TriggerSourceId);
    event.OpenID = window.OpenId;
    // A window without a group leaves the field unset instead of sending an empty name.
    if (!window.Group.empty())
        event.Group = window.Group;
    event.GroupPriority = window.GroupPriority;
    event.WindowPriority = window.WindowPriority;
    _backOffice->Send(event);
}

}
