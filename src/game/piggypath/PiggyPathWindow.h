#pragma once

#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/logics/BattlePass.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The path that a pass is. If the player has bought it and nobody has handed that over yet, the window does.
struct PiggyPathWindowData : WindowData<WindowId::PiggyPathWindow> {
    BattlePassInfo Info;
    PlacementOfferData From;
};

// How one gets on.
struct PiggyPathInfoPopupData : WindowData<WindowId::PiggyPathInfoPopup> {};

void InstallPiggyPath(IContext& game);

}
