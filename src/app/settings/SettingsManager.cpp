/*
 * Keeps the player's switches and language in memory and applies them to the audio and the texts.
 * Initialize has to run first, since it fills the map that IsOn and SetOn look into. SetOn and
 * SetLanguage also store the choice in the preferences, whereas SetDefault changes memory alone,
 * so a default is never taken for a choice later.
 */
#include "app/settings/SettingsManager.h"

#include "app/audio/IAudioManager.h"
#include "app/audio/VibrationHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "engine/platform/App.h"
#include "framework/preferences/PlayerPrefsFile.h"

namespace Game {

namespace {

constexpr std::string_view languageKey = "language";

struct Switch {
    Setting setting;
    std::string_view key;
    bool isOnAtFirst;
    bool storesMuted; // the file says whether it is off
};
constexpr Switch switches[] = {
    {Setting::Music, "music", true, true},
    {Setting::Sound, "sounds", true, true},
    {Setting::Vibration, "vibration", true, false},
    {Setting::Notifications, "notifications", true, false},
    {Setting::NightNotifications, "night_notifications", false, false},
};

const Switch& SwitchOf(Setting setting)
{
    return RowOf(switches, setting, &Switch::setting);
}

}

void SettingsManager::Initialize()
{
    Manager::Initialize();
    // Comparing with storesMuted flips the value for keys that store "off", once for the default
    // and once for the result. For music, a stored true gives true != true, so it is off; without
    // an entry the default becomes false, and false != true means on.
    for (const Switch& known : switches)
        _isOn[known.setting] =
            _prefs->Get(known.key, known.isOnAtFirst != known.storesMuted) != known.storesMuted;
    Mute();

    String deviceLanguage = NameOf(Iso6391ToLanguage(App::GetCulture().language));
    // The device's language serves until one is stored; a name that can't be parsed gives English.
    auto language = ParseEnum<SystemLanguage>(_prefs->Get(languageKey, deviceLanguage));
    _language = language.value_or(SystemLanguage::English);
    _texts->Begin(_language);
}

void SettingsManager::SetOn(Setting setting, bool isOn)
{
    // Setting the same value again stores and announces nothing. A setting without a switch, such
    // as Language, throws here.
    if (std::exchange(_isOn.at(setting), isOn) == isOn)
        return;
    const Switch& known = SwitchOf(setting);
    // The same flip as in Initialize, in the other direction: music switched on is stored as
    // false.
    _prefs->SetAsync(known.key, isOn != known.storesMuted);
    Mute();
    if (setting == Setting::Vibration && isOn)
        VibrationHelper::TriggerPlay(VibrationTrigger::VibrationOn); // shows what it is like
    CHANGED.Invoke(setting);
}

void SettingsManager::Mute()
{
    _audio->MuteMusic(!IsOn(Setting::Music));
    _audio->MuteSound(!IsOn(Setting::Sound));
}

bool SettingsManager::SetDefault(Setting setting, bool isOn)
{
    // An entry in the file is what marks a choice, whatever its value.
    if (_prefs->Has(SwitchOf(setting).key))
        return false;
    _isOn[setting] = isOn;
    return true;
}

void SettingsManager::SetLanguage(SystemLanguage language)
{
    _texts->SetLanguage(language);
    _prefs->SetAsync(languageKey, String(NameOf(language)));
    if (std::exchange(_language, language) != language)
        CHANGED.Invoke(Setting::Language);
}

}
