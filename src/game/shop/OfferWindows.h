#pragma once

#include "game/shop/OfferItemInfo.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Windows that sell one offer. `From` says where the purchase begins.
template <WindowName name, int64_t choices = 0> struct OfferWindowData : WindowData<name> {
    static constexpr int64_t Choices = choices; // how many variants of the offer it shows

    OfferItemInfo Offer;
    PlacementOfferData From;
};

// These sell the whole offer for one price.
using OfferStarterSpecialPackPopupData = OfferWindowData<"OfferStarterSpecialPackPopup">;
using WeekendOfferPopupData = OfferWindowData<"WeekendOfferPopup">;
void AddOfferPackPopups(ModuleManager& modules);

// These let the player choose one variant of the offer.
using ChooseOneOfferWindowData = OfferWindowData<"ChooseOneOfferWindow", 4>;
using OfferNoDiceMoneyTrioWindowData = OfferWindowData<"OfferNoDiceMoneyTrioWindow", 3>;
void AddChooseOneOfferWindows(ModuleManager& modules);

// Sells what the player has just run out of. The placement says which: `NoDice` or `NoMoney`.
struct OfferNoDiceNoMoneyWindowData : OfferWindowData<"OfferNoDiceNoMoneyWindow"> {
    Map<String, FieldValue> Situation; // decides what an advertisement pays
};
void AddOfferNoDiceNoMoneyWindow(ModuleManager& modules);

// The window for an offer whose button is beside the board.
AnyWindowData MakeOfferWindow(const OfferItemInfo& offer, const PlacementOfferData& from);

}
