#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// How the collection works.
struct SkinInfoPopupData : WindowData<WindowId::SkinInfoPopup> {};

// A token from near, which may go to the board.
struct SkinOpenPopupData : WindowData<WindowId::SkinOpenPopup> {
    int32_t Skin = 0;
};

void AddSkinPopups(ModuleManager& modules);

}
