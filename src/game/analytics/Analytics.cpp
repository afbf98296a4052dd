/*
 * Installs the managers that make up the game's analytics in the context it is given.
 * InstallAnalytics runs straight through without conditions, so one call installs the whole set,
 * and it keeps no reference to what it has installed.
 */
#include "game/analytics/Analytics.h"

#include "game/analytics/AdAnalytics.h"
#include "game/analytics/AnalyticsMetadataManager.h"
#include "game/analytics/AnswerAnalytics.h"
#include "game/analytics/BackOffice.h"
#include "game/analytics/BoardAnalytics.h"
#include "game/analytics/CardAnalytics.h"
#include "game/analytics/ErrorAnalytics.h"
#include "game/analytics/FeatureAnalytics.h"
#include "game/analytics/MovementAnalytics.h"
#include "game/analytics/PurchaseAnalytics.h"
#include "game/analytics/SessionAnalytics.h"
#include "game/analytics/TourneyAnalytics.h"
#include "game/analytics/WindowAnalytics.h"
#include "game/analytics/external/AttributionManager.h"
#include "game/analytics/external/CrashReportManager.h"
#include "game/analytics/external/ProductAnalyticsManager.h"
#include "game/analytics/external/SecondAnalyticsManager.h"

namespace Game {

void InstallAnalytics(IContext& game)
{
    // The game's own managers come first, beginning with the metadata.
    game.Install<AnalyticsMetadataManager>();
    game.Install<BackOffice>();
    game.Install<SessionAnalytics>();
    game.Install<ErrorAnalytics>();
    game.Install<CardAnalytics>();
    game.Install<MovementAnalytics>();
    game.Install<BoardAnalytics>();
    game.Install<AnswerAnalytics>();
    game.Install<FeatureAnalytics>();
    game.Install<TourneyAnalytics>();
    game.Install<PurchaseAnalytics>();
    game.Install<WindowAnalytics>();
    game.Install<AdAnalytics>();

    // These four come from the external folder and are installed after the game's own, so they
    // aren't there yet while those are being installed.
    game.Install<AttributionManager>();
    game.Install<CrashReportManager>();
    game.Install<SecondAnalyticsManager>();
    game.Install<ProductAnalyticsManager>();
}

}
