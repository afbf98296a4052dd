/*
 * Follows settings and texts through changes, outside defaults and restarts of the app. Choices
 * are written to the device's preferences and read back after Restart, and the localization
 * manager uses the chosen language to look up texts, falling back when a table or an entry is
 * lacking.
 */
#include "app/AppTest.h"
#include "app/settings/LocalizationManager.h"
#include "app/settings/SettingsManager.h"
#include "engine/assets/Assets.h"
#include "framework/preferences/PlayerPrefsFile.h"

using namespace Game;
using testing::ElementsAre;

namespace {

struct SettingsTest : AppTest {
    SettingsTest()
    {
        // German is the one table added here, with NO left empty, so the tests can tell a
        // translation from a fallback.
        Assets::Add("Localization/localization_de",
            [] { return std::make_unique<TextAsset>(R"({"Localization":{"YES":"JA","NO":""}})"); });
    }

    SettingsManager& Settings() { return Get<SettingsManager>(); }
    LocalizationManager& Texts() { return Get<LocalizationManager>(); }
};

}

TEST_F(SettingsTest, AChoiceHoldsOnThisDevice)
{
    std::vector<Setting> changed;
    Settings().CHANGED.Add(&Settings(), [&](Setting setting) { changed.push_back(setting); });
    for (Setting setting : {Setting::Music, Setting::Vibration, Setting::Notifications}) {
        EXPECT_TRUE(Settings().IsOn(setting));
        Settings().SetOn(setting, false);
        // Setting the same value again must not raise CHANGED, so each setting appears once in the
        // list.
        Settings().SetOn(setting, false);
    }
    EXPECT_THAT(changed, ElementsAre(Setting::Music, Setting::Vibration, Setting::Notifications));

    Restart();
    EXPECT_FALSE(Settings().IsOn(Setting::Music));
    EXPECT_TRUE(Settings().IsOn(Setting::Sound));
    EXPECT_FALSE(Settings().IsOn(Setting::Notifications));
    // The stored value is the opposite of the setting: true under "music" means off.
    EXPECT_TRUE(Get<DevicePrefsFile>().Get("music", false)); // the file says that it is muted
}

TEST_F(SettingsTest, ADefaultFromOutsideYieldsToThePlayer)
{
    // The result tells whether the default was taken. After the player has chosen, it is refused
    // and the choice stays.
    EXPECT_TRUE(Settings().SetDefault(Setting::Vibration, false));
    EXPECT_FALSE(Settings().IsOn(Setting::Vibration));
    Settings().SetOn(Setting::Vibration, true);
    EXPECT_FALSE(Settings().SetDefault(Setting::Vibration, false));
    EXPECT_TRUE(Settings().IsOn(Setting::Vibration));
}

TEST_F(SettingsTest, SpeaksThePlayersLanguageWhereItIsOffered)
{
    EXPECT_EQ(Texts().Get("Yes"), "YES");
    // A key without a text is shown in capitals.
    EXPECT_EQ(Texts().Get("no such key"), "NO SUCH KEY");
    // German is not offered yet, so the current language stays English until the config below
    // lists it.
    Settings().SetLanguage(SystemLanguage::German);
    EXPECT_EQ(Texts().CurrentLanguage(), SystemLanguage::English);

    SetConfig("game_params", R"({"AvailableLanguages":["en","DE","en"]})");
    // Codes are read regardless of case, and order and repetitions are kept.
    EXPECT_THAT(Texts().GetAvailableLanguages(),
        ElementsAre(SystemLanguage::English, SystemLanguage::German, SystemLanguage::English));
    Settings().SetLanguage(SystemLanguage::German);
    EXPECT_EQ(Texts().Get("YES"), "JA");
    EXPECT_EQ(Texts().Get("NO"), "NO"); // an empty translation counts as missing

    Restart();
    EXPECT_EQ(Texts().Get("YES"), "JA");
}

TEST_F(SettingsTest, ALanguageWithoutATableIsNotForgotten)
{
    Settings().SetLanguage(SystemLanguage::French);
    Restart();
    // Texts fall back, but the saved choice remains French, even after a second restart.
    EXPECT_EQ(Texts().Get("YES"), "YES");
    Restart();
    EXPECT_EQ(Settings().Language(), SystemLanguage::French);

    // A stored name that is no known language is read as English.
    Get<DevicePrefsFile>().SetAsync("language", String("Klingon"));
    Restart();
    EXPECT_EQ(Settings().Language(), SystemLanguage::English);
}
