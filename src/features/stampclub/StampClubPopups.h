#pragma once

#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Explains how the player gets balls.
struct EventStampClubInfoPopupData : WindowData<WindowId::EventStampClubInfoPopup> {};

struct EventStampClubEndPopupData : GameWindowData<WindowId::EventStampClubEndPopup> {};

// Hands over what the player gets for balls that were left.
struct EventStampClubConversionPopupData : GameWindowData<WindowId::EventStampClubConversionPopup> {
    Rewards Items;
};

void AddStampClubPopups(ModuleManager& modules);

}
