#pragma once

#include "base/Enum.h"

namespace ZandorraSDK {

// The numbers by which the kit's servers know these things.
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
