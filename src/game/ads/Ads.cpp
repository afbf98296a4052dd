#include "game/ads/Ads.h"

#include "game/ads/AdAidWindow.h"
#include "game/ads/AdButtons.h"
#include "game/ads/AdsManager.h"
#include "game/ads/InterstitialAds.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallAds(IContext& game)
{
    game.Install<AdsManager>();
    game.Install<AdButtons>();
    game.Install<InterstitialAds>();
    AddAdAidWindow(*game.Get<ModuleManager>());
}

}
