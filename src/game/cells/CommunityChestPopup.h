#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Shows what the van has collected, and when the player can open it.
struct CommunityChestPopupData : WindowData<"CommunityChestPopup"> {
    ItemDefinitionList Items;
    int64_t AvailableAt = 0; // unix seconds
};
void AddCommunityChestPopup(ModuleManager& modules);

}
