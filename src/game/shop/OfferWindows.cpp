/*
 * Chooses the window by the offer's `OfferType`; a type without a case of its own gets the starter
 * pack popup, so the result is never empty.
 */
#include "game/shop/OfferWindows.h"

namespace Game {

AnyWindowData MakeOfferWindow(const OfferItemInfo& offer, const PlacementOfferData& from)
{
    switch (offer.Look.OfferType) {
    case OfferType::ChooseOne:
        return ChooseOneOfferWindowData{.Offer = offer, .From = from};
    case OfferType::Weekend:
        return WeekendOfferPopupData{.Offer = offer, .From = from};
    default:
        return OfferStarterSpecialPackPopupData{.Offer = offer, .From = from};
    }
}

}
