#pragma once

#include "base/Enum.h"

namespace ZandorraSDK {

// The servers of the kit know these things by their numbers, and configurations by their names, as spelled
// here.
ENUM_OF(uint8_t, OsPlatform, (None), (Android), (Ios), (Pc, 5));
ENUM(Store, (Unknown), (GooglePlay), (AppStore), (Amazon), (HuaweiAppGalery), (SamsungGalaxy),
    (GooglePlayGames), (FacebookCloudGame), (Playgama), (Xsolla));
ENUM(PaymentProvider, (Unknown), (GooglePlay), (AppStore), (Amazon), (HuaweiAppGalery), (PayProGlobal),
    (SamsungGalaxy), (FacebookCloudGame), (Playgama), (Xsolla));

struct PlatformSettings {
    OsPlatform platform;
    Store store = Store::Unknown;
    PaymentProvider paymentProvider = PaymentProvider::Unknown;

    bool operator==(const PlatformSettings&) const = default;
};

}
