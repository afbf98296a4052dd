/*
 * Lets the panel open the two stamp club windows without playing up to them. The conversion popup
 * gets a made-up sum, while the club window needs a real card from StampsService.
 */
#include "devtools/cheats/Cheats.h"
#include "features/stampclub/StampClubPopups.h"
#include "features/stampclub/StampClubWindow.h"
#include "game/items/GameItemsManager.h"
#include "game/shop/OfferItemInfo.h"
#include "sdk/shop/logics/StampsService.h"

namespace Game {

namespace {

class StampClubCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        AddWindow([this] {
            // ToRewards turns the plain item and count into what the popup takes.
            return EventStampClubConversionPopupData{.Items = _items->ToRewards({{MoneyItem(), 6000}})};
        });
        AddWindow([this] {
            return OfFirst(_stamps->GetInfos(OfferPlacement::MainScreen),
                [](const auto& card) { return EventStampClubWindowData{.Info = card}; });
        });
    }

    Inject<StampsService> _stamps{this};
};

}

void InstallStampClubCheats(IContext& game)
{
    game.Install<StampClubCheats>();
}

}
