#pragma once

#include "sdk/shop/offers/Offer.h"

namespace ZandorraSDK {

ENUM(OfferStatus, (Available), (NotAvaialble), (Cooldown), (Expired)); // spelled as analytics know it

// Whether an offer can be had now, and how long or from when on. Times are Unix seconds.
struct OfferState {
    OfferStatus status = OfferStatus::NotAvaialble;
    bool isTimeless = false;  // at any time
    bool isCountless = false; // any number of times
    int32_t countLeft = 0;
    int32_t countMax = 0;
    std::optional<int64_t> endTime;   // while it is available
    std::optional<int64_t> startTime; // of the next time, during a cooldown

    OfferState() = default;
    // `purchases`: when the player has bought it.
    OfferState(const Offer& offer, const std::vector<int64_t>& purchases, DateTime now);
};

}
