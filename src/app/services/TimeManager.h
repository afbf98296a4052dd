#pragma once

#include "base/DateTime.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class LocalizationManager;

// Writes lengths of time as texts. What time it is, `INtpTimer` knows.
class TimeManager : public Manager {
public:
    // With the two largest units that are not 0: "1d 5h". A timer doesn't jump as it runs: "1m 05s".
    std::string Format(double seconds, bool isTimer = false) const;
    // With the largest alone: "1d".
    std::string FormatShort(double seconds) const;

    // "5h", by the clock that the game trusts.
    std::string GetTimeAgo(DateTime date) const;

private:
    Inject<INtpTimer> _clock{this};
    Inject<LocalizationManager> _texts{this};
};

}
