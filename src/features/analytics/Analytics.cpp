/*
 * Installs the managers that report on the game: first the metadata and the back office, then
 * those that watch one area each, and last the external ones.
 */
#include "features/analytics/Analytics.h"

#include "features/analytics/AdAnalytics.h"
#include "features/analytics/AnalyticsMetadataManager.h"
#include "features/analytics/AnswerAnalytics.h"
#include "features/analytics/BackOffice.h"
#include "features/analytics/BoardAnalytics.h"
#include "features/analytics/ErrorAnalytics.h"
#include "features/analytics/FeatureAnalytics.h"
#include "features/analytics/MovementAnalytics.h"
#include "features/analytics/PurchaseAnalytics.h"
#include "features/analytics/SessionAnalytics.h"
#include "features/analytics/WindowAnalytics.h"
#include "features/analytics/external/AttributionManager.h"
#include "features/analytics/external/CrashReportManager.h"
#include "features/analytics/external/ProductAnalyticsManager.h"
#include "features/analytics/external/SecondAnalyticsManager.h"

namespace Game {

void InstallAnalytics(IContext& game)
{
    game.Install<AnalyticsMetadataManager>();
    // Comes before the managers that report through it; AdAnalytics, for one, has it injected.
    game.Install<BackOffice>();
    game.Install<SessionAnalytics>();
    game.Install<ErrorAnalytics>();
    game.Install<MovementAnalytics>();
    game.Install<BoardAnalytics>();
    game.Install<AnswerAnalytics>();
    game.Install<FeatureAnalytics>();
    game.Install<PurchaseAnalytics>();
    game.Install<WindowAnalytics>();
    // Needs AdsManager, AdLimits and ProfilesModuleAnalytics as well, which this function does not
    // install.
    game.Install<AdAnalytics>();

    // From here on come the managers of the external folder, installed after the game's own.
    game.Install<AttributionManager>();
    game.Install<CrashReportManager>();
    game.Install<SecondAnalyticsManager>();
    game.Install<ProductAnalyticsManager>();
}

}
