#pragma once

#include "clients/profile/ItemRecords.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Hands over what the player has paid for. The order is completed as soon as it opens.
struct ShopPurchaseResultPopupData : GameWindowData<"ShopPurchaseResultPopup"> {
    Profile::PurchaseDto Purchase;
    bool IsDeferredPurchase = false; // it was bought some time ago

    // Adds a call for the end of this popup. Others may wait for that end, too.
    void AlsoCall(std::function<void()> finish);
};
void AddShopPurchaseResultPopup(ModuleManager& modules);

}
