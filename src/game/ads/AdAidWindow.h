#pragma once

#include "game/shop/OfferItemInfo.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Opens by itself and offers a present for an advertisement.
struct AdAidWindowData : WindowData<"AdAidWindow"> {
    std::optional<OfferItemInfo> Offer;
    PlacementOfferData From;
};
void AddAdAidWindow(ModuleManager& modules);

}
