/*
 * Offers the piggy path window for the first pass placed on the main screen.
 */
#include "devtools/cheats/Cheats.h"
#include "features/piggypath/PiggyPathManager.h"
#include "features/piggypath/PiggyPathWindow.h"

namespace Game {

namespace {

class PiggyPathCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        // The passes are read when the lambda runs, so it sees those known by then and not those
        // known at Initialize.
        AddWindow([this] {
            return OfFirst(_paths->GetPasses(OfferPlacement::MainScreen),
                [](const auto& pass) { return PiggyPathWindowData{.Info = pass, .From = fromPathButton}; });
        });
    }

    Inject<PiggyPathManager> _paths{this};
};

}

void InstallPiggyPathCheats(IContext& game)
{
    game.Install<PiggyPathCheats>();
}

}
