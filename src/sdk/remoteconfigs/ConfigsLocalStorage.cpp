#include "sdk/remoteconfigs/ConfigsLocalStorage.h"

#include "engine/platform/Preferences.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

static const KitFile file{"zandorra/config-v2.data", "zandorra/config-v2-test.data", &KitPasswords::Configs};

// The file of earlier versions. Only the player's A/B group is taken from there: the rest comes with the next
// answer.
static const KitFile oldFile{"zandorra/config.data", "zandorra/config-test.data", &KitPasswords::Configs};
RECORD(ConfigsLocalDataV1, Record, (Nested<AbConfig>) ab);

static constexpr const char* oldAbPreference = "remote_configs_ab";
static constexpr const char* oldPreferences[] = {oldAbPreference, "remote_configs_sync", "remote_configs"};

static Nested<AbConfig> ReadOldAb(KitFiles& files)
{
    if (auto data = files.Read<ConfigsLocalDataV1>(oldFile))
        return data->ab;
    std::string text = Preferences::GetText(oldAbPreference);
    try {
        return text.empty() ? Nested<AbConfig>() : FromJson<Nested<AbConfig>>(text);
    } catch (const JsonError& error) {
        ZandorraDebug::LogError(
            "CONFIGS", "the preference {} can't be read: {}", oldAbPreference, error.what());
        return {};
    }
}

ConfigsLocalData ConfigsLocalStorage::Load(KitFiles& files)
{
    if (auto data = files.Read<ConfigsLocalData>(file)) {
        // The old ones go only now that the new file is safe.
        for (const char* key : oldPreferences)
            Preferences::Remove(key);
        return *data;
    }
    ConfigsLocalData data{.ab = ReadOldAb(files)};
    Save(files, data);
    files.Delete(oldFile);
    return data;
}

void ConfigsLocalStorage::Save(KitFiles& files, const ConfigsLocalData& data)
{
    files.Write(file, data);
}

}
