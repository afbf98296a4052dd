/*
 * Listens to the lobby's music and sound actions while a minimal window opens and closes above
 * them. Each test adds its action first, then moves the window and asks IAudioManager what was
 * played. The window names music of its own, which replaces the lobby's as long as it is open.
 */
#include "game/lobby/LobbySounds.h"

#include "app/audio/AudioManager.h"
#include "framework/actions/ActionManager.h"
#include "ui/UITest.h"
#include "ui/core/PreloaderManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowMediator.h"

using namespace Game;

namespace {

struct PoliceData : WindowData<"PoliceWindow"> {
    // The music is part of the window's static traits, so the action can learn it without the view
    // or the mediator doing anything.
    static constexpr WindowTraits Traits{.Music = "mus_police"};
};
class PoliceView : public Component {};
class PoliceMediator : public WindowMediator<PoliceView, PoliceData> {
    void Bind() override {}
};

struct LobbySoundsTest : UITest {
    void SetUp() override
    {
        UITest::SetUp();
        // The window has to be registered before a test can open it by its data.
        Get<ModuleManager>().AddWindow<PoliceMediator>();
    }

    bool Hears(const char* id, AudioClipChannel channel = AudioClipChannel::Sound)
    {
        return Get<IAudioManager>().IsPlayed(id, channel);
    }
};

}

TEST_F(LobbySoundsTest, MusicChangesWithTheWindow)
{
    auto& actions = Get<ActionManager>();
    actions.AddAction<LobbyMusicAction>();
    EXPECT_TRUE(Hears("mus_main", AudioClipChannel::Music));
    Get<WindowsManager>().Open(PoliceData{});
    EXPECT_TRUE(Hears("mus_police", AudioClipChannel::Music));
    EXPECT_FALSE(Hears("mus_main", AudioClipChannel::Music));
    Get<WindowsManager>().Close(WindowId::PoliceWindow);
    EXPECT_TRUE(Hears("mus_main", AudioClipChannel::Music));
    // Ending the actions must also end the music, or it would play on outside the lobby.
    actions.Dispose();
    EXPECT_FALSE(Hears("mus_main", AudioClipChannel::Music));
}

TEST_F(LobbySoundsTest, MoneyIsCountedAloudWhereItCanBeSeen)
{
    Get<ActionManager>().AddAction<LobbySoundAction>();
    Get<WindowsManager>().Open(PoliceData{});
    AudioHelper::TriggerPlay(AudioTrigger::MoneyCounterHud);
    AudioHelper::TriggerPlay(AudioTrigger::MoneyCounter);
    // The open window hides the HUD, so its counter is silent, while the counter that belongs to
    // no HUD still sounds.
    EXPECT_FALSE(Hears("sfx_money_counter_multy_hud"));
    EXPECT_TRUE(Hears("sfx_money_counter_multy"));

    Get<WindowsManager>().Close(WindowId::PoliceWindow);
    AudioHelper::TriggerPlay(AudioTrigger::MoneyCounterHud);
    EXPECT_TRUE(Hears("sfx_money_counter_multy_hud"));
}
