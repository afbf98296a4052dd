/*
 * Installs the challenges and queues their window for those that the player hasn't seen yet. The
 * manager is installed before the aggregator that reads it is added. While prizes of an ended
 * challenge wait to be shown, no new window is queued.
 */
#include "features/challenges/Challenges.h"

#include "features/challenges/ChallengeTasksWindow.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "game/lobby/HudItems.h"
#include "game/queue/Aggregators.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

class ChallengeTasksAggregator : public BaseAggregator {
    void Aggregate() override
    {
        if (_challenges->OwesPrizes()) // those of the last challenge come first
            return;
        for (const auto& challenge : _challenges->GetChallenges()) {
            // GetSeen compares start times, so an event that runs again under the same key counts
            // as unseen.
            if (!_challenges->GetSeen(challenge) && _hudItems->HasButton(FeatureType::ChallengeTasks))
                AddWindow(ChallengeTasksWindowData{.EventKey = challenge.EventKey},
                    challenge.ExpiresAt.ToUnixSeconds())
                    .AutoStart = true;
        }
    }

    Inject<GameChallengeTasksManager> _challenges{this};
    Inject<HudItemsManager> _hudItems{this};
};

}

void InstallChallenges(IContext& game)
{
    game.Install<GameChallengeTasksManager>();
    InstallChallengeAnalytics(game);
    AddChallengeTasksWindow(*game.Get<ModuleManager>());
    game.Get<Aggregators>()->Add<ChallengeTasksAggregator>(ChallengeTasksWindowData::Id());
}

}
