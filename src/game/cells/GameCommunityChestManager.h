#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "server/IStateKeeper.h"
#include "shared/board/CommunityChest.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class BoardServer;
class GameSegmentsManager;
class GameStorageManager;

// The van in the middle of the board. It takes in what its cells pay until the player opens it.
class GameCommunityChestManager : public Manager, public IStateKeeper<Board::CommunityChestState> {
public:
    Event<> CHANGE_PROGRESS;

    void SetState(Fetched state) override { _fetched = std::move(state); }
    const Board::CommunityChestState* GetState() const override { return &_chest.GetState(); }

    void InitChest(); // with the newest state

    void AddItems(const ItemDefinitionList& items, int32_t debitCount);
    bool IsAvailable() const;
    ItemDefinitionList Collect(); // nothing while it is closed

private:
    int64_t Now() const;
    void OnStateChanged();

    Board::CommunityChestManager _chest;
    Fetched _fetched;

    Inject<BoardServer> _server{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameStorageManager> _storage{this};
    Inject<INtpTimer> _time{this};
};

}
