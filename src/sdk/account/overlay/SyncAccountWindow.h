#pragma once

#include "engine/ui/Image.h"
#include "sdk/account/IAccountOverlay.h"
#include "sdk/overlay/Popup.h"

namespace ZandorraSDK {

// Asks whether the player wants to go on with another account, and shows how far it has come.
class SyncAccountWindow : public Popup {
public:
    SLOT(Image, switchIcon);
    SLOT(Image, upgradeIcon);
    SLOT(Text, userName);
    SLOTS(Text, progress, 4);

    // The question has a place for the address.
    void Show(const SyncAccountData& data, std::string_view question);
};

void BuildSyncAccountWindow(Build& b);

}
