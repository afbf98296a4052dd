/*
 * Puts the feature together: its services, the analytics, the bar's view, the windows, and an
 * aggregator that queues a tournament window for each finished result.
 */
#include "features/tournament/Tournament.h"

#include "features/tournament/CollectTourneyPointsAction.h"
#include "features/tournament/RewardTournamentWindow.h"
#include "features/tournament/TournamentInfoPopup.h"
#include "features/tournament/TournamentWindow.h"
#include "features/tournament/TourneyPointsProcessor.h"
#include "features/tournament/TourneysManager.h"
#include "game/queue/Aggregators.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

// Shows each finished tourney with its result.
class TournamentAggregator : public BaseAggregator {
    void Aggregate() override
    {
        // Results are only read here. The window takes its own later, in `TakeResult`.
        for (const auto& result : _tourneys->GetResults())
            AddWindow(TournamentWindowData{.Tourney = result.Tourney});
    }

    Inject<TourneysManager> _tourneys{this};
};

}

void InstallTournament(IContext& game)
{
    game.Install<TourneyPointsProcessor>();
    game.Install<TourneysManager>();
    InstallTourneyAnalytics(game);
    AddTourneyHudCheckpoints(Views::Get());
    // The three functions must keep the same signature, or this list won't compile.
    for (auto add : {AddRewardTournamentWindow, AddTournamentInfoPopup, AddTournamentWindow})
        add(*game.Get<ModuleManager>());
    game.Get<Aggregators>()->Add<TournamentAggregator>(TournamentWindowData::Id());
}

}
