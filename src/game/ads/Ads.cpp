#include "game/ads/Ads.h"

#include "game/ads/AdsManager.h"
#include "game/ads/InterstitialAds.h"

namespace Game {

void InstallAds(IContext& game)
{
    game.Install<AdsManager>();
    game.Install<InterstitialAds>();
}

}
