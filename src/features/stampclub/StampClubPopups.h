#pragma once

#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Explains how the player gets balls.
struct EventStampClubInfoPopupData : WindowData<"EventStampClubInfoPopup"> {};

struct EventStampClubEndPopupData : GameWindowData<"EventStampClubEndPopup"> {};

// Hands over what the player gets for balls that were left.
struct EventStampClubConversionPopupData : GameWindowData<"EventStampClubConversionPopup"> {
    Rewards Items;
};

void AddStampClubPopups(ModuleManager& modules);

}
