/*
 * Adds the two analytics configs to the cheats, each under its own name, once the base class has
 * been initialized.
 */
#include "devtools/cheats/Cheats.h"
#include "features/analytics/BackOffice.h"

namespace Game {

namespace {

class AnalyticsCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        AddConfig<AnalyticsConfig>("analytics");
        AddConfig<ExternalAnalyticsConfig>("external_analytics");
    }
};

}

void InstallAnalyticsCheats(IContext& game)
{
    game.Install<AnalyticsCheats>();
}

}
