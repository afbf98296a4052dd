#pragma once

#include "features/tournament/TourneysManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Hands over what the player has won in a tourney: at a step, or for the place at the end.
struct RewardTournamentWindowData : GameWindowData<"RewardTournamentWindow"> {
    Rewards Items;
    TourneyCustomData Look;
    std::optional<int64_t> Place;
};
void AddRewardTournamentWindow(ModuleManager& modules);

}
