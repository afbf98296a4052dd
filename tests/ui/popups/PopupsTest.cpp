/*
 * Opens popups through WindowsManager, presses their buttons and checks what the caller gets back.
 * The system popup runs an action, the confirmation popup completes an awaited answer, and the
 * language popup changes the settings and restarts the game once the player has confirmed. Texts
 * and open windows are read from the screen and the manager, so no test looks inside a popup.
 */
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "engine/assets/Assets.h"
#include "ui/UITest.h"
#include "ui/popups/ConfirmationPopup.h"
#include "ui/popups/LanguagePopup.h"
#include "ui/popups/SystemPopup.h"

using namespace Game;
using testing::Contains, testing::Not;

using SystemPopupTest = UITest;

TEST_F(SystemPopupTest, CountsDownBeforeItCanBeLeft)
{
    // The text getter counts this down by one at each call: it gives 3 s, 2 s, 1 s and then an
    // empty text, which ends the wait.
    int32_t seconds = 3;
    bool isConfirmed = false;
    Get<WindowsManager>().Open(SystemPopupData{
        .TitleText = "Maintenance",
        .ConfirmText = "OK",
        .ConfirmAction = [&] { isConfirmed = true; },
        .TimerTextGetter = [&] { return seconds > 0 ? fmt::format("{} s", seconds--) : ""; },
    });
    EXPECT_THAT(player.VisibleTexts(), Contains("3 s"));
    EXPECT_FALSE(player.Press("OK"));
    ASSERT_TRUE(player.Until([&] { return seconds == 0; }));
    // The count is 0 as soon as 1 s has been handed out. The button may need one more call, with
    // the empty text, before it can be pressed.
    ASSERT_TRUE(player.Until([&] { return player.Press("confirm"); }));
    EXPECT_TRUE(isConfirmed);
    Get<WindowsManager>().SendEscapeClick();
    // Stays open, because only its action may close it.
    EXPECT_TRUE(Get<WindowsManager>().IsOpened(SystemPopupData::Id()));
}

using ConfirmationPopupTest = UITest;

TEST_F(ConfirmationPopupTest, BringsTheAnswerHome)
{
    ConfirmationPopupData question{.TitleText = "Leave?", .ConfirmText = "LEAVE", .CancelText = "STAY"};
    auto& windows = Get<WindowsManager>();
    for (auto [button, isConfirmed] : {std::pair("LEAVE", true), std::pair("STAY", false)}) {
        auto answer = windows.Ask(question);
        player.Steps(30);
        EXPECT_FALSE(player.Press("close")); // which this question lacks
        ASSERT_TRUE(player.Press(button));
        // The answer is there with the press itself, without waiting for the popup to leave.
        ASSERT_TRUE(answer.IsDone());
        EXPECT_EQ(answer.Result().IsConfirmed, isConfirmed);
        // Gives the first popup time to go before the same question is asked again.
        player.Steps(30);
    }
}

using LanguagePopupTest = UITest;

TEST_F(LanguagePopupTest, StartsTheGameAnewInAnotherLanguage)
{
    // English is listed twice and must still be offered once.
    SetConfig("game_params", R"({"AvailableLanguages":["en","de","en"]})");
    Get<WindowsManager>().Open(LanguagePopupData{});
    player.Steps(30);
    EXPECT_EQ(std::ranges::count(player.VisibleTexts(), "English"), 1);

    ASSERT_TRUE(player.Press("English")); // it is that already
    // Choosing the current language asks nothing, so no second window opens.
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 1);
    ASSERT_TRUE(player.Press("German"));
    player.Steps(30);
    ASSERT_TRUE(player.Press("CANCEL"));
    player.Steps(30);
    // Cancelling must leave the setting alone. It changes only with the confirmation further down.
    EXPECT_EQ(Get<SettingsManager>().Language(), SystemLanguage::English);

    ASSERT_TRUE(player.Press("German"));
    player.Steps(30);
    ASSERT_TRUE(player.Press("CHANGE"));
    EXPECT_EQ(Get<SettingsManager>().Language(), SystemLanguage::German);
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Restart);
    // The restart closes the language popup along with the question above it.
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
}

TEST_F(LanguagePopupTest, WhatIsOnTheScreenFollowsTheLanguage)
{
    // Has to be there before the switch to German. It holds just the one text that is checked.
    Assets::Add("Localization/localization_de",
        [] { return std::make_unique<TextAsset>(R"({"Localization":{"SETTINGS_LANGUAGE":"Sprache"}})"); });
    SetConfig("game_params", R"({"AvailableLanguages":["en","de"]})");
    Get<WindowsManager>().Open(LanguagePopupData{});
    EXPECT_THAT(player.VisibleTexts(), Contains("Language"));
    Get<SettingsManager>().SetLanguage(SystemLanguage::German);
    // No steps in between: the text changes with the call, in the window that is already open.
    EXPECT_THAT(player.VisibleTexts(), Contains("Sprache"));
    Get<SettingsManager>().SetLanguage(SystemLanguage::English);
    EXPECT_THAT(player.VisibleTexts(), Contains("Language"));
}
