#pragma once

#include "base/Record.h"
#include "sdk/remoteconfigs/Filters.h"

namespace ZandorraSDK {

struct SegmentDefinition : Segment {
    Map<String, Json> filters;

    FIELDS(Segment, FIELD(filters, "f"))
};

struct SegmentData : Record {
    uint64_t nonce = 0; // another one with every change
    List<SegmentDefinition> segments;

    FIELDS(Record, FIELD(nonce, "n"), FIELD(segments, "l"))
};

// The groups of players that the servers know. The game finds out itself to which of them its player belongs.
class Segmentation {
public:
    explicit Segmentation(const SegmentData& data);

    uint64_t GetNonce() const { return _nonce; }
    bool IsDamaged() const { return _isDamaged; } // one of them couldn't be read

    // The player's segments in the server's order. They may not ask for other segments, nor for what the
    // player has bought.
    std::vector<Segment> GetActiveSegments(const CheckContext& context) const;

private:
    uint64_t _nonce;
    bool _isDamaged = false;
    std::vector<std::pair<Segment, Filters>> _segments;
};

}
