/*
 * Turns the screen to portrait on request and back afterwards. LockPortraitMode remembers the
 * present orientation when it locks and returns to it when it unlocks, unless the settings, read
 * once in the constructor, name another.
 */
#include "sdk/overlay/OrientationLocker.h"

#include "base/Record.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

RECORD(PreBuildSettings, Record, (std::optional<int32_t>) defaultOrientation);

static std::optional<ScreenOrientation> ReadDefault()
{
    using enum ScreenOrientation;
    constexpr ScreenOrientation orientations[] = {
        Portrait, PortraitUpsideDown, LandscapeRight, LandscapeLeft, AutoRotation};
    Ref<TextAsset> text = Assets::Load<TextAsset>("PreBuildSettings");
    if (!text)
        return {};
    try {
        // The number is a place in the list above, so 2 means LandscapeRight, while 5 or -1 counts
        // as no default.
        auto number = FromJson<PreBuildSettings>(text->text).defaultOrientation;
        if (number && *number >= 0 && *number < int32_t(std::size(orientations)))
            return orientations[*number];
    } catch (const JsonError& error) {
        ZandorraDebug::LogError("SUPPORT", "PreBuildSettings can't be read: {}", error.what());
    }
    return {};
}

OrientationLocker::OrientationLocker() : _default(ReadDefault()) {}

bool OrientationLocker::LockPortraitMode(bool isLocked)
{
    // Before the first call this is empty and equals neither value, so even a first unlock goes
    // through.
    if (std::exchange(_isLocked, isLocked) == isLocked)
        return false;
    if (isLocked) {
        _before = Screen::Orientation();
        Screen::SetOrientation(ScreenOrientation::Portrait);
        return true;
    }
    Screen::SetOrientation(_before);
    if (_default)
        Screen::SetOrientation(*_default);
    return true;
}

Task<> OrientationLocker::RepeatPortrait()
{
    co_await Seconds(0.5);
    if (_isLocked == true)
        Screen::SetOrientation(ScreenOrientation::Portrait);
}

}
