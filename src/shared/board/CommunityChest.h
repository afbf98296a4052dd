#pragma once

#include "shared/Items.h"
#include "shared/board/SegmentSettings.h"

namespace Shared::Board {

RECORD(CommunityChestState, Record,
    (int64_t) AvailableAt, // unix seconds that must have passed
    (List<ItemDefinition>) Items,
    (int32_t) DebitCount);

// Stands beside the board and takes in what its cells pay. Once collected it is closed for a while, but goes
// on filling.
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
