#pragma once

#include "base/NumberFormat.h"

namespace Engine {

// How the player's country writes dates and numbers. The patterns are those of `DateTime::ToString`.
struct Culture {
    std::string language = "en"; // ISO 639-1
    std::string shortDate = "M/d/yyyy";
    std::string shortTime = "h:mm tt";
    NumberSigns numbers;

    // The country that the device is set to. What it does not tell stays as above.
    static Culture OfDevice();
};

}
