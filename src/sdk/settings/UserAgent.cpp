#include "sdk/settings/UserAgent.h"

#include "engine/platform/App.h"
#include "engine/platform/Device.h"

namespace ZandorraSDK {

std::string GetDefaultUserAgentString()
{
    const BuildInfo& build = App::Build();
    const std::string& system = Device::Facts().system;
    return fmt::format("ZandorraSDK/{} {}/{} Version/{}{}{}", kitVersion, build.engineName,
        build.engineVersion, build.version, system.empty() ? "" : " ", system);
}

}
