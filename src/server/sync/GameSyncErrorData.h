#pragma once

#include "base/Enum.h"
#include "base/String.h"

namespace Game {

// The parts of the game that the services compute too.
ENUM(GameSyncErrorType, (Board), (Dices), (CommunityChest), (City), (Cards), (Missions), (Calendar), (Milestone),
    (Chest));

struct GameSyncErrorData {
    GameSyncErrorType Type;
    String Reason; // what disagrees, with the service's value and the game's own
};

}
