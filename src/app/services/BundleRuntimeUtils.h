#pragma once

#include "base/Enum.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/platform/Screen.h"

namespace Game {

// As manifests of texture bundles name them.
ENUM(BuildTarget, (iOS, 9), (Android, 13), (StandaloneLinux, 17));
ENUM(MobileTextureSubtarget, (Generic, 0), (DXT, 1), (PVRTC, 2), (ETC2, 5), (ASTC, 6));

// Which textures suit a device, and how fast it is. `BundleSpriteTextureProvider` asks.
struct BundleRuntimeUtils {
    DevicePlatform platform = App::platform;
    std::vector<MobileTextureSubtarget> formats = ReadableFormats();
    std::string graphics = Device::Facts().graphics;
    int32_t width = Screen::Width(), height = Screen::Height();
    int32_t processors = Device::Facts().processors, megahertz = Device::Facts().processorMegahertz;

    static std::vector<MobileTextureSubtarget> ReadableFormats(); // by the graphics driver

    BuildTarget GetBuildTarget() const;
    MobileTextureSubtarget TextureTarget() const;
    bool IsMobile() const { return platform != DevicePlatform::Other; }
    bool IsSlowProcessor() const { return megahertz <= 1600; }
    bool IsSuperSlowProcessor() const { return megahertz * processors <= 2600; }
};

}
