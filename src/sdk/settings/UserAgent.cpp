/*
 * Builds the text by which the kit introduces itself, from its own version, the engine, the game's
 * version and the system. Both public functions fill the same pattern and differ only in how the
 * system is spelled.
 */
#include "sdk/settings/UserAgent.h"

#include "base/Text.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"

namespace ZandorraSDK {

static std::string UserAgentOn(const std::string& system)
{
    const BuildInfo& build = App::Build();
    return fmt::format("ZandorraSDK/{} {}/{} Version/{}{}{}", kitVersion, build.engineName,
        build.engineVersion, build.version, system.empty() ? "" : " ", system);
}

std::string GetDefaultUserAgentString()
{
    return UserAgentOn(Device::Facts().system);
}

std::string GetCoreUserAgentString()
{
    // A system called "Android 14" becomes "Android/14" here.
    return UserAgentOn(Replace(Device::Facts().system, " ", "/"));
}

}
