#pragma once

#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/logics/BattlePass.h"
#include "sdk/shop/logics/Stamps.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Windows of offer logics that are events of their own. Each gets its button as soon as it is there.

struct PiggyPathWindowData : WindowData<WindowId::PiggyPathWindow> {
    BattlePassInfo Info;
    PlacementOfferData From;
};

struct EventStampClubWindowData : WindowData<WindowId::EventStampClubWindow> {
    StampsInfo Info;
};

}
