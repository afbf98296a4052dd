#pragma once

#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/logics/BattlePass.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Shows a pass as a path. If the player has bought it and hasn't got it yet, the window hands it over.
struct PiggyPathWindowData : WindowData<"PiggyPathWindow"> {
    BattlePassInfo Info;
    PlacementOfferData From;
};

// The window's origin when the player opens it from the board.
inline constexpr PlacementOfferData fromPathButton{
    OfferPlacement::MainScreen, PurchaseTriggerId::OfferPopup, PurchaseTriggerSourceId::Manual};

// Explains how the pig gets on.
struct PiggyPathInfoPopupData : WindowData<"PiggyPathInfoPopup"> {};
void AddPiggyPathWindows(ModuleManager& modules);

}
