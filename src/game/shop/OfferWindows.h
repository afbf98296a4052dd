#pragma once

#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/logics/BattlePass.h"
#include "sdk/shop/logics/Stamps.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Windows that sell one offer. Whoever opens one says from where.
template <WindowId id> struct OfferWindowData : WindowData<id> {
    OfferItemInfo Offer;
    PlacementOfferData From;
};

// All of it for one price.
using OfferStarterSpecialPackPopupData = OfferWindowData<WindowId::OfferStarterSpecialPackPopup>;
using WeekendOfferPopupData = OfferWindowData<WindowId::WeekendOfferPopup>;
void AddOfferPackPopups(ModuleManager& modules);

// One of its variants.
using ChooseOneOfferWindowData = OfferWindowData<WindowId::ChooseOneOfferWindow>;
using OfferNoDiceMoneyTrioWindowData = OfferWindowData<WindowId::OfferNoDiceMoneyTrioWindow>;
constexpr int64_t CountChoices(WindowId window) // that it has room for
{
    return window == WindowId::ChooseOneOfferWindow         ? 4
           : window == WindowId::OfferNoDiceMoneyTrioWindow ? 3
                                                            : 0;
}
void AddChooseOneOfferWindows(ModuleManager& modules);

// What the player has just run out of. The placement says which: `NoDice` or `NoMoney`.
struct OfferNoDiceNoMoneyWindowData : OfferWindowData<WindowId::OfferNoDiceNoMoneyWindow> {
    Map<String, FieldValue> Situation; // on which it depends what an advertisement pays
};
void AddOfferNoDiceNoMoneyWindow(ModuleManager& modules);

// The path that a pass is. If the player has bought it and nobody has handed that over yet, the window does.
struct PiggyPathWindowData : WindowData<WindowId::PiggyPathWindow> {
    BattlePassInfo Info;
    PlacementOfferData From;
};

// Cards that fill with balls, one for each purchase.
struct EventStampClubWindowData : WindowData<WindowId::EventStampClubWindow> {
    StampsInfo Info;
};

// That of an offer on the main screen.
AnyWindowData MakeOfferWindow(const OfferItemInfo& offer, const PlacementOfferData& from);

}
