/*
 * Gathers what analytics is told about the device from two sources. Init reads the native
 * library's JSON into `_native` and stores the device id and the graphics name in CoreStorage.
 * CreateAnalyticsSystemData then builds a new record on each call, from `_native`, the stored
 * values, the platform settings and the clock, and fills gaps from the engine. Init has to run
 * first, or the stored id and graphics name may still be missing.
 */
#include "sdk/core/SystemDataManager.h"

#include "base/ByteText.h"
#include "base/Hash.h"
#include "engine/platform/Device.h"
#include "engine/platform/Screen.h"
#include "sdk/core/NativeCalls.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"

#include <cmath>

namespace ZandorraSDK {

// A hashed id reaches exactly this length: 32 bytes of SHA-256 and 16 of MD5 are 48, and Base64
// makes 64 characters of them.
static constexpr size_t longestDeviceId = 64;

// Ids of up to 64 characters pass unchanged. A longer one is replaced by its hashes, so the same
// device still gets the same id each time.
static std::string ShortDeviceId()
{
    const std::string& id = Device::Facts().id;
    if (id.size() <= longestDeviceId)
        return id;
    std::vector<uint8_t> hashes;
    std::ranges::copy(Sha256(id), std::back_inserter(hashes));
    std::ranges::copy(Md5(id), std::back_inserter(hashes));
    return ToBase64(hashes);
}

void SystemDataManager::Init()
{
    try {
        std::string text = Native::GetFullSystemJsonString();
        // With empty or unreadable text `_native` stays null, which CreateAnalyticsSystemData
        // takes as the sign to ask the engine.
        if (!text.empty())
            _native = FromJson<NativeSystemData>(text);
    } catch (const JsonError& error) {
        ZandorraDebug::LogError("CORE", "the native system data can't be read: {}", error.what());
    }
    _core->Change([](CoreLocalData& data) {
        // An id that is already stored wins, even if the device now reports another. The graphics
        // name below is taken anew at each Init.
        if (data.deviceId.empty())
            data.deviceId = ShortDeviceId();
        data.gpuType = Device::Facts().graphics;
    });
}

AnalyticsSystemData SystemDataManager::CreateAnalyticsSystemData() const
{
    const DeviceFacts& device = Device::Facts();
    const NativeSystemData& native = *_native;
    PlatformSettings platform = _settings->GetPlatformSettings();
    DateTime now = DateTime::UtcNow();
    // The id and the graphics name come from CoreStorage, store and payment provider from the
    // settings, not from the native fields of the same names. The time zone is local time minus
    // UTC in minutes: 120 for UTC+2, -300 for UTC-5.
    AnalyticsSystemData data{
        .deviceId = _core->Data().deviceId,
        .deviceModel = native.deviceModel,
        .deviceManufacturer = native.deviceManufacturer,
        .deviceCategory = native.deviceCategory,
        .osVersion = native.osVersion,
        .openglVersion = native.openglVersion,
        .batteryLevel = native.batteryLevel,
        .spaceTotal = native.spaceTotal,
        .spaceFree = native.spaceFree,
        .screenWidth = native.screenWidth,
        .screenHeight = native.screenHeight,
        .screenDpi = native.screenDpi,
        .cpuModel = native.cpuModel,
        .cpuMake = native.cpuMake,
        .gpuType = _core->Data().gpuType,
        .deviceRam = native.deviceRam,
        .osPlatfrom = native.osPlatfrom,
        .store = int32_t(platform.store),
        .paymentProvider = int32_t(platform.paymentProvider),
        .network = native.network,
        .networkCarrier = native.networkCarrier,
        .networkOperator = native.networkOperator,
        .macAdress = native.macAdress,
        .isWifi = native.isWifi,
        .timeZone = int32_t((now.ToLocal() - now).TotalMinutes()),
    };
    // These fields are plain numbers without a null of their own, so only the absence of the whole
    // native record shows that they are missing. The strings further down are tested one by one.
    if (_native.IsNull()) {
        data.screenWidth = Screen::Width();
        data.screenHeight = Screen::Height();
        data.deviceRam = device.memoryMegabytes;
        data.osPlatfrom = uint8_t(OsPlatform::Pc);
    }
    if (data.osVersion.IsNull())
        data.osVersion = device.system;
    // Rounded, not cut: a charge of 0.876 becomes "88".
    if (data.batteryLevel.IsNull())
        data.batteryLevel = fmt::format("{}", std::lrint(Device::Battery() * 100));
    if (data.screenDpi.IsNull())
        data.screenDpi = fmt::format("{}", Screen::Dpi());
    if (data.cpuMake.IsNull())
        data.cpuMake = device.processor;
    // Where the engine has no address either, the field stays null instead of becoming an empty
    // text.
    if (data.macAdress.IsNull() && !device.networkAddress.empty())
        data.macAdress = device.networkAddress;
    return data;
}

}
