#pragma once

#include "base/Event.h"
#include "game/items/ItemPlaces.h"
#include "game/items/OwedItems.h"
#include "server/states/StateKeeper.h"
#include "shared/board/CommunityChest.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class BoardServer;
class GameSegmentsManager;
class RpcManager;

// The van in the middle of the board. It collects what some cells pay, until the player opens it.
class GameCommunityChestManager : public StateKeeper<Board::CommunityChestState, StateFile::CommunityChest>,
                                  public IVan {
public:
    using KnownAs = Interfaces<IStateKeeper<State>, IVan>;

    const State* GetState() const override { return &_chest.GetState(); }
    bool IsSettled() const override { return _owed->IsSettled(); }

    void AddItems(const ItemDefinitionList& items, int32_t debitCount) override;
    bool IsAvailable() const;
    ItemDefinitionList Collect(); // takes out all that is there; nothing while the van is closed

private:
    void OnBegin(State newest) override;
    int64_t Now() const;

    Board::CommunityChestManager _chest;

    Inject<BoardServer> _boardServer{this};
    Inject<RpcManager> _rpc{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<INtpTimer> _clock{this};
    Inject<OwedItems> _owed{this};
};

}
