#pragma once

#include "base/DateTime.h"

namespace ZandorraSDK {

struct NtpTime {
    DateTime dateTime;       // of kind Utc
    bool isReliable = false; // a time server said it
};

// The clock that everything in the game trusts, whatever the device's own one is set to.
class INtpTimer {
public:
    virtual ~INtpTimer() = default;

    virtual NtpTime GetTime() const = 0;
    int32_t GetCurrentUnixTimeInt() const { return int32_t(GetTime().dateTime.ToUnixSeconds()); }
};

}
