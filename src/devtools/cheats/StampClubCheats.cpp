#include "devtools/cheats/Cheats.h"
#include "features/stampclub/StampClubPopups.h"
#include "game/items/GameItemsManager.h"

namespace Game {

namespace {

class StampClubCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        AddWindow([this] {
            return EventStampClubConversionPopupData{.Items = _items->ToRewards({{MoneyItem(), 6000}})};
        });
    }
};

}

void InstallStampClubCheats(IContext& game)
{
    game.Install<StampClubCheats>();
}

}
