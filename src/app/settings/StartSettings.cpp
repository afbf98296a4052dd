/*
 * Reads the settings in two layers, first the file in the content folder and then the app's own,
 * if it names one, so the later values win.
 */
#include "app/settings/StartSettings.h"

#include "engine/assets/ContentFolder.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"

namespace Game {

StartSettings ReadStartSettings()
{
    StartSettings settings;
    for (const std::string& file : {ContentFolder() + "/start/settings.json", App::SettingsFile()}) {
        if (!file.empty())
            ReadJson(
                Files::Read(file), &settings, valueType<StartSettings>); // keeps what the file leaves out
    }
    return settings;
}

}
