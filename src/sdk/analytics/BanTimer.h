#pragma once

#include "base/DateTime.h"

namespace ZandorraSDK {

// Keeps a sender quiet after a failure, each time for twice as long. It goes by the device's clock and counts
// seconds.
class BanTimer {
public:
    bool IsFinished() const { return _delay == 0 || IsClockSetBack() || _failedAt + _delay < Now(); }

    void Increase(int32_t first, int32_t longest)
    {
        if (IsClockSetBack())
            Reset();
        _failedAt = Now();
        _delay = std::min(_delay ? _delay * 2 : first, longest);
    }

    void Reset() { _failedAt = _delay = 0; }

private:
    bool IsClockSetBack() const { return _failedAt > Now(); }
    static int64_t Now() { return DateTime::UtcNow().ToUnixSeconds(); }

    int64_t _failedAt = 0;
    int32_t _delay = 0;
};

}
