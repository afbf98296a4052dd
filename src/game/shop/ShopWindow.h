/*
 * Declares the data that a shop window is opened with, and the function that registers it.
 */
#pragma once

#include "game/shop/OfferItemInfo.h"
#include "ui/windows/WindowData.h"

namespace Game {

struct ShopWindowData : WindowData<"ShopWindow"> {
    PurchaseTriggerId TriggerId = PurchaseTriggerId::Bank;
    PurchaseTriggerSourceId TriggerSourceId = PurchaseTriggerSourceId::Manual;
};
void AddShopWindow(ModuleManager& modules);

}
