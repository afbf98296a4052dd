#pragma once

#include "shared/board/CommunityChestState.h"
#include "shared/board/SegmentSettings.h"

namespace Shared::Board {

// The rules of the van in the middle of the board, which takes in what some cells pay. Once collected it is
// closed for a while, but goes on filling.
class CommunityChestManager {
public:
    void Init(CommunityChestDto config, CommunityChestState state = {});
    const CommunityChestState& GetState() const { return _state; }

    void AddItems(const List<ItemDefinition>& items, int32_t debitCount);
    bool IsAvailable(int64_t unixTime) const;

    // None while it is closed.
    std::optional<List<ItemDefinition>> Collect(int64_t unixTime);

private:
    CommunityChestDto _config;
    CommunityChestState _state;
};

}
