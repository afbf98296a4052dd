/*
 * Chooses the build target and the texture format from a device's platform, readable formats,
 * graphics name and screen. TextureTarget returns at the first rule that fits, so the order of its
 * checks is the order of preference.
 */
#include "app/services/BundleRuntimeUtils.h"

#include "engine/render/TextureFormatSupports.h"

namespace Game {

std::vector<MobileTextureSubtarget> BundleRuntimeUtils::ReadableFormats()
{
    using enum MobileTextureSubtarget;
    std::vector<MobileTextureSubtarget> formats;
    for (auto [format, isReadable] :
        {std::pair(ASTC, &TextureFormatSupports::ASTC), {DXT, &TextureFormatSupports::DXT},
            {PVRTC, &TextureFormatSupports::PVRTC}, {ETC2, &TextureFormatSupports::ETC2}}) {
        if (isReadable())
            formats.push_back(format);
    }
    return formats;
}

BuildTarget BundleRuntimeUtils::GetBuildTarget() const
{
    return platform == DevicePlatform::Android ? BuildTarget::Android
           : platform == DevicePlatform::Ios   ? BuildTarget::iOS
                                               : BuildTarget::StandaloneLinux;
}

MobileTextureSubtarget BundleRuntimeUtils::TextureTarget() const
{
    using enum MobileTextureSubtarget;
    auto reads = [&](MobileTextureSubtarget format) { return std::ranges::count(formats, format) > 0; };

    if (!IsMobile())
        return Generic;
    if (reads(ASTC))
        return ASTC;
    if (platform == DevicePlatform::Android) {
        if (reads(DXT))
            return DXT;
        // An Android device that neither reads PVRTC nor names PowerVR is settled here. The others
        // go on to the screen test, together with mobile devices of other platforms that lack
        // ASTC.
        if (!reads(PVRTC) && graphics.find("PowerVR") == std::string::npos)
            return reads(ETC2) ? ETC2 : Generic;
    }
    constexpr int32_t smallScreen = 640;
    // The shorter side decides, however the device is held: 1136 by 640 gives Generic, 1334 by 750
    // gives PVRTC.
    return std::min(width, height) > smallScreen ? PVRTC : Generic;
}

}
