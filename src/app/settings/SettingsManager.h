#pragma once

#include "app/helpers/SystemLanguage.h"
#include "base/Event.h"
#include "framework/Manager.h"

#include <map>

namespace ZandorraSDK {
class DevicePrefsFile;
}

namespace Game {

class IAudioManager;
class LocalizationManager;

ENUM(Setting, (Vibration, 1), (Sound), (Music), (Language), (Notifications), (NightNotifications));

// What the player has chosen for this device.
class SettingsManager final : public Manager {
public:
    Event<Setting> CHANGED;

    bool IsOn(Setting setting) const { return _isOn.at(setting); } // any but the language
    void SetOn(Setting setting, bool isOn);

    // Sets the value for a player who hasn't chosen one. False: there is a choice already.
    bool SetDefault(Setting setting, bool isOn);

    SystemLanguage Language() const { return _language; }
    void SetLanguage(SystemLanguage language);

protected:
    void Initialize() override;

private:
    void Mute();

    Inject<DevicePrefsFile> _prefs{this};
    Inject<LocalizationManager> _texts{this};
    Inject<IAudioManager> _audio{this};

    std::map<Setting, bool> _isOn;
    SystemLanguage _language = SystemLanguage::English;
};

}
