/*
 * Installs the managers for advertisements and hands the context's ModuleManager, which must exist
 * by then, to the functions that add to it.
 */
#include "game/ads/Ads.h"

#include "game/ads/AdAidWindow.h"
#include "game/ads/AdButtons.h"
#include "game/ads/AdsTaskPopup.h"
#include "game/ads/InterstitialAds.h"
#include "game/ads/MorvikAd.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallAds(IContext& game)
{
    game.Install<AdButtons>();
    game.Install<InterstitialAds>();
    AddAdAidWindow(*game.Get<ModuleManager>());
    AddAdsTaskPopup(*game.Get<ModuleManager>());
    AddMorvikAd(*game.Get<ModuleManager>());
}

}
