/*
 * Works the settings window through its visible captions and checks the effect behind each: a
 * setting, an opened page, another window or a message. SetUp prepares the English texts and the
 * settings but no kit. Without the kit the window behaves as offline; a test that needs an
 * account, help or notifications sets "game_params" before opening it.
 */
#include "game/settings/SettingsWindow.h"
#include "app/settings/LocalizationManager.h"
#include "app/settings/SettingsManager.h"
#include "engine/platform/Haptics.h"
#include "game/settings/Settings.h"
#include "sdk/account/IZandorraIdService.h"
#include "ui/UITest.h"
#include "ui/windows/WindowId.h"

using namespace Game;
using testing::Contains, testing::Not;

namespace {

class SettingsWindowTest : public UITest {
protected:
    void SetUp() override
    {
        UITest::SetUp();
        // The tests find buttons by their English captions, so the language must not depend on the
        // device.
        Get<LocalizationManager>().Begin(SystemLanguage::English);
        InstallSettings(*game);
    }

    void Open()
    {
        Get<WindowsManager>().Open(SettingsWindowData{});
        // Lets the window finish opening before anything is pressed.
        player.Steps(30);
    }
};

}

TEST_F(SettingsWindowTest, EverySwitchDoesWhatItSays)
{
    // The vibration switch is offered only on a device that can vibrate, so this has to be set
    // before the window opens.
    Haptics::HasVibrator() = true;
    SetConfig("game_params", "{}"); // starts the kit, which the notifications need
    Open();
    const std::pair<const char*, Setting> switches[] = {{"Music", Setting::Music}, {"Sounds", Setting::Sound},
        {"Vibration", Setting::Vibration}, {"Notifications", Setting::Notifications}};
    for (auto [caption, setting] : switches) {
        // Every switch starts on, so the first press has to turn it off and the second on again.
        for (bool isOn : {false, true}) {
            ASSERT_TRUE(player.Press(caption));
            EXPECT_EQ(Get<SettingsManager>().IsOn(setting), isOn) << caption;
        }
    }
}

TEST_F(SettingsWindowTest, OffersOnlyWhatThereIs)
{
    Open();
    // Neither a vibrator nor the kit has been set up here, and each of them would bring its own
    // switch.
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("Vibration")));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("Notifications"))) << "offline";
}

TEST_F(SettingsWindowTest, LeadsToTheLanguagesAndTheLegalPages)
{
    Open();
    ASSERT_TRUE(player.Press("Privacy"));
    ASSERT_TRUE(player.Press("Terms"));
    EXPECT_THAT(
        App::OpenedUrls(), testing::ElementsAre("content://pages/privacypolicy", "content://pages/terms"));
    ASSERT_TRUE(player.Press("English"));
    EXPECT_TRUE(Get<WindowsManager>().IsOpened(WindowId::LanguagePopup));
}

TEST_F(SettingsWindowTest, SaysWhatWaitsOnline)
{
    Open();
    for (auto [button, words] :
        {std::pair("MY ACCOUNT", "You're playing offline. Your account waits online."),
            {"HELP", "You're playing offline. Help waits online."}}) {
        ASSERT_TRUE(player.Press(button));
        // The message comes with an animation and leaves again, so the test watches for it instead
        // of looking once.
        EXPECT_TRUE(player.Until([&] { return std::ranges::count(player.VisibleTexts(), words); })) << button;
    }
}

TEST_F(SettingsWindowTest, LeadsBackFromAHelpThatCannotBeReached)
{
    SetConfig("game_params", "{}"); // brings the kit
    Open();
    ASSERT_TRUE(player.Press("HELP"));
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("We can't be reached right now. Please try again later."));
    // "OK" closes the message and "back" leaves the help. That "Music" can be pressed afterwards
    // shows that the settings are usable again.
    for (const char* button : {"OK", "back", "Music"}) // between them the player could write
        EXPECT_TRUE(player.Until([&] { return player.Press(button); })) << button;
}

TEST_F(SettingsWindowTest, KnowsNoIdOfSomebodyWithoutAnAccount)
{
    Open();
    EXPECT_THAT(player.VisibleTexts(), Contains("Version 1.0.0"));
    // Without an account the line holds only the version, and a tap on it explains why instead of
    // copying anything.
    ASSERT_TRUE(player.Press("userId"));
    player.Steps(10);
    EXPECT_THAT(player.VisibleTexts(), Contains("You're playing offline. Your account waits online."));
}

TEST_F(SettingsWindowTest, CopiesTheIdOfThePlayer)
{
    SetConfig("game_params", "{}"); // brings an account
    Open();
    std::string id = std::to_string(Get<IZandorraIdService>().GetAccountInternalUserId());
    // Zero is the id of nobody, so the checks below would prove little with it.
    EXPECT_NE(id, "0");
    EXPECT_THAT(player.VisibleTexts(), Contains("ID " + id + " - Version 1.0.0"));
    ASSERT_TRUE(player.Press("userId"));
    player.Steps(10);
    // The clipboard gets the bare number, without the "ID" and the version shown around it.
    EXPECT_EQ(App::Clipboard(), id);
    EXPECT_THAT(player.VisibleTexts(), Contains("Your ID is copied."));
}
