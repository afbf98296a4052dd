#include "features/gifts/Gifts.h"

#include "features/gifts/GameGiftManager.h"
#include "features/gifts/GiftLetterWindow.h"
#include "game/queue/Aggregators.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

class GiftLetterAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const GiftInfo& gift : _gifts->GetAvailableGifts())
            AddWindow(GiftLetterWindowData{.Gift = gift}).AutoStart = true;
    }

    Inject<GameGiftManager> _gifts{this};
};

}

void InstallGifts(IContext& game)
{
    game.Install<GameGiftManager>();
    AddGiftLetterWindow(*game.Get<ModuleManager>());
    game.Get<Aggregators>()->Add<GiftLetterAggregator>(GiftLetterWindowData::Id());
}

}
