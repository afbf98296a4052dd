#pragma once

#include "sdk/settings/PlatformSettings.h"
#include "sdk/shop/offers/OfferCatalogue.h"

namespace ZandorraSDK {

// Reads the catalogue from the SQLite file that the shop publishes. Rows may be meant for some versions of
// the game only; one that can't be read is left out and logged. Throws std::runtime_error when it is no such
// file.
OfferCatalogue ReadOffersDatabase(const std::string& path, int64_t nonce, PaymentProvider provider);

}
