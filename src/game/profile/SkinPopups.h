#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// How the collection works.
struct SkinInfoPopupData : WindowData<WindowId::SkinInfoPopup> {};

// A token from near, which may go to the board.
struct SkinOpenPopupData : WindowData<WindowId::SkinOpenPopup> {
    int32_t Skin = 0;
};

// A new token comes out of its box.
struct NewSkinOpenedPopupData : GameWindowData<WindowId::NewSkinOpenedPopup> {
    int32_t Skin = 0;
};

// A token that can be won for some time.
struct SkinRewardInfoPopupData : WindowData<WindowId::SkinRewardInfoPopup> {
    int32_t Skin = 0;
    std::optional<int64_t> EndsAt; // in Unix seconds
};

void AddSkinPopups(ModuleManager& modules);

}
