/*
 * Declares a manager that brings together the tourneys' manager and service, the multiplier and
 * the back office.
 */
#pragma once

#include "features/analytics/AnalyticsEvents.h"
#include "features/tournament/TourneysManager.h"

namespace Game {

class BackOffice;
class GameMultiplierManager;

// Reports the player's points and prizes in tourneys.
class TourneyAnalytics : public Manager {
protected:
    void Initialize() override;

private:
    void OnPoints(const TourneysItem& tourney, const TourneysSupplyPoints& points);
    // The event is taken by value, so changes made to it here don't reach the caller's copy.
    void Tell(const String& tourneyId, const String& transactionId, TournamentEvent event);

    Inject<BackOffice> _backOffice{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<TourneysManager> _tourneys{this};
    Inject<TourneysService> _service{this};
};

}
