#pragma once

#include "base/DateTime.h"

namespace ZandorraSDK {

// Keeps a sender quiet after a failure, each time for twice as long. It goes by the device's clock and counts
// seconds.
class BanTimer {
public:
    bool IsFinished()
    {
        if (_failedAt > Now())
            Reset(); // the clock was set back
        return _delay == 0 || _failedAt + _delay < Now();
    }

    void Increase(int32_t first, int32_t longest)
    {
        _failedAt = Now();
        _delay = std::min(_delay ? _delay * 2 : first, longest);
    }

    void Reset() { _failedAt = _delay = 0; }

private:
    static int64_t Now() { return DateTime::UtcNow().ToUnixSeconds(); }

    int64_t _failedAt = 0;
    int32_t _delay = 0;
};

}
