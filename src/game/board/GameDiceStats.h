#pragma once

#include "clients/board/GameRecords.h"
#include "framework/Manager.h"
#include "server/states/IStateKeeper.h"

namespace Game {

class BoardServer;
class GameParamsManager;
class ZandorraSegmentationManager;

// How many dice the player has spent lately. Offers are chosen by it.
class GameDiceStats : public Manager, public IStateKeeper<List<Board::DicesStatsDto>> {
public:
    using KnownAs = Interfaces<IStateKeeper<List<Board::DicesStatsDto>>>;

    Task<bool> Fetch();
    Map<String, int64_t> GetSegmentationParams() const; // by the names that the settings give them
    void SetState(Fetched stats) override { _stats = std::move(stats); }

protected:
    void Initialize() override;

private:
    List<Board::DicesStatsDto> _stats;

    Inject<BoardServer> _boardServer{this};
    Inject<GameParamsManager> _params{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
