#pragma once

#include "clients/profile/ItemRecords.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Hands over what was paid for. As soon as it opens the order is completed.
struct ShopPurchaseResultPopupData : GameWindowData<WindowId::ShopPurchaseResultPopup> {
    Profile::PurchaseDto Purchase;
    bool IsDeferredPurchase = false; // it was bought some time ago

    // For the window that sold it, beside whoever waits for this one already.
    void AlsoCall(std::function<void()> finish);
};
void AddShopPurchaseResultPopup(ModuleManager& modules);

}
