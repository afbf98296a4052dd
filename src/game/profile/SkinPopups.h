#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Explains the collection.
struct SkinInfoPopupData : WindowData<"SkinInfoPopup"> {};

// Shows a token large. The player can put it on the board from here.
struct SkinOpenPopupData : WindowData<"SkinOpenPopup"> {
    int32_t Skin = 0;
};

// Hands over a new token, which comes out of a box.
struct NewSkinOpenedPopupData : GameWindowData<"NewSkinOpenedPopup"> {
    int32_t Skin = 0;
};

// Shows a token that can be won until some time.
struct SkinRewardInfoPopupData : WindowData<"SkinRewardInfoPopup"> {
    int32_t Skin = 0;
    std::optional<int64_t> EndsAt; // in Unix seconds
};

void AddSkinPopups(ModuleManager& modules);

}
