/*
 * Defines the data that a gift letter needs, and declares its registration.
 */
#pragma once

#include "features/gifts/GameGiftManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

struct GiftLetterWindowData : GameWindowData<"GiftLetterWindow"> {
    GiftInfo Gift;
};
void AddGiftLetterWindow(ModuleManager& modules);

}
