#pragma once

#include "base/Record.h"

namespace Shared::Board {

RECORD(DicesState, Record,
    (int64_t) Amount,
    (int64_t) RefillAt, // unix seconds from which the refill counts; 0: not started
    (int32_t) Multiplier,
    (std::optional<DateTime>) UnlimitExpiresAt);

}
