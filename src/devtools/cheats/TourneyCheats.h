#pragma once

#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"
#include "sdk/tourneys/TourneysService.h"

namespace Game {

// Tourneys that begin at once, with rivals and points for nothing.
class TourneyCheats final : public Manager {
public:
    std::vector<Cheat> GetCheats();

private:
    template <class Request> using Order = TourneysService::Post<Request>;

    void Begin(int32_t minutes);
    void AddPoints(int64_t points);
    void AddRivals(int32_t count);

    // Calls `change` for each running tournament that the player has joined, with an action that brings
    // points there.
    void ForEach(const std::function<void(const TourneysItem& tourney, int32_t action)>& change);

    Inject<TourneysService> _tourneys{this};
};

}
