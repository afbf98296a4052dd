#pragma once

#include "shared/Boosters.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What the player's booster of a kind does, for how long, and which ones follow it.
struct EventBoosterAnnouncePopupData : WindowData<"EventBoosterAnnouncePopup"> {
    const RecordType* Kind = nullptr;
};
void AddEventBoosterAnnouncePopup(ModuleManager& modules);

}
