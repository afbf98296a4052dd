#pragma once

#include "sdk/analytics/EventRecords.h"
#include "sdk/core/CoreStorage.h"

namespace ZandorraSDK {

// What the native library says of the device. The keys are spelled as the library knows them.
RECORD(NativeSystemData, Record,
    (String) deviceId,
    (String) deviceModel,
    (String) deviceManufacturer,
    (String) deviceCategory,
    (String) osVersion,
    (String) openglVersion,
    (String) batteryLevel,
    (String) spaceTotal,
    (String) spaceFree,
    (int32_t) screenWidth,
    (int32_t) screenHeight,
    (String) screenDpi,
    (String) cpuModel,
    (String) cpuMake,
    (String) gpuType,
    (int32_t) deviceRam,
    (uint8_t) osPlatfrom,
    (int32_t) store,
    (int32_t) paymentProvider,
    (String) network,
    (String) networkCarrier,
    (String) networkOperator,
    (String) macAdress,
    (bool) isWifi,
    (int32_t) timeZone,
    (std::optional<int64_t>) bhash);

// Describes the device: as its native library does, and where that is silent as the engine sees it.
class SystemDataManager final : public Manager {
public:
    // Asks the library, once for the whole run.
    void Init();

    AnalyticsSystemData CreateAnalyticsSystemData() const;
    std::optional<int64_t> GetBhash() const { return _native->bhash; } // of the native build

    // As another system knows this device. The kit itself tells it to nobody.
    void SetExternalDeviceId(String id) { _externalDeviceId = std::move(id); }
    const String& ExternalDeviceId() const { return _externalDeviceId; }

private:
    Inject<ZandorraSettings> _settings{this};
    Inject<CoreStorage> _core{this};

    Nested<NativeSystemData> _native;
    String _externalDeviceId;
};

}
