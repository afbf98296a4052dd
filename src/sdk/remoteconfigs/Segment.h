#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// A group of players.
struct Segment : Record {
    String id;
    int32_t version = 0;

    FIELDS(Record, FIELD(id), FIELD(version, "v"))
};

}
