/*
 * Looks an app up on the device by its platform id, and opens it there or else on its store page
 * in Google Play.
 */
#include "sdk/account/UserApps.h"

#include "engine/net/Url.h"
#include "engine/platform/App.h"
#include "sdk/core/NativeCalls.h"

namespace ZandorraSDK {

bool IsAppInstalled(const UserApplicationData& app)
{
    return DeviceServices::IsInstalled(app.platformId);
}

void OpenApp(const UserApplicationData& app)
{
    if (IsAppInstalled(app))
        return Native::OpenInstalledApp(app.platformId);
    App::OpenUrl("https://play.google.com/store/apps/details?id=" + EscapeUrlData(app.platformId));
}

}
