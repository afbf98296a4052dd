#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What has been collected in the middle of the board, while nobody may open it yet.
struct CommunityChestPopupData : WindowData<WindowId::CommunityChestPopup> {
    ItemDefinitionList Items;
    int64_t AvailableAt = 0; // unix seconds
};
void AddCommunityChestPopup(ModuleManager& modules);

}
