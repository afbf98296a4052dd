#pragma once

#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

// How one gets balls.
struct EventStampClubInfoPopupData : WindowData<WindowId::EventStampClubInfoPopup> {};

struct EventStampClubEndPopupData : GameWindowData<WindowId::EventStampClubEndPopup> {};

// Hands over what the balls that were left have turned into.
struct EventStampClubConversionPopupData : GameWindowData<WindowId::EventStampClubConversionPopup> {
    Rewards Items;
};

void AddStampClubPopups(ModuleManager& modules);

}
