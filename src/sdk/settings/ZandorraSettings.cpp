#include "sdk/settings/ZandorraSettings.h"

#include "engine/assets/ContentFolder.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"

namespace ZandorraSDK {

ZandorraSettings::ZandorraSettings()
{
    SettingsData& data = *this;
    for (const std::string& file : {ContentFolder() + "/sdk/settings.json", App::SettingsFile()}) {
        if (!file.empty())
            ReadJson(Files::Read(file), &data, valueType<SettingsData>); // keeps what the file leaves out
    }
}

const KitHosts& ZandorraSettings::Hosts(GameServerType type) const
{
    return type == GameServerType::Dev ? Dev : type == GameServerType::Test ? Test : Prod;
}

}
