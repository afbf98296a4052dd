/*
 * Fires named audio and vibration triggers in the full app fixture and observes them as playing
 * clips or as a count of device vibrations. Vibration triggers have an effect only once the lobby
 * action has been added, and the setting is consulted when a delayed vibration falls due.
 */
#include "app/AppTest.h"
#include "app/audio/AudioConfig.h"
#include "app/audio/IAudioManager.h"
#include "app/audio/LobbyVibrationAction.h"
#include "app/settings/SettingsManager.h"
#include "engine/platform/Haptics.h"
#include "framework/actions/ActionManager.h"

using namespace Game;

struct TriggersTest : AppTest {
    // The vibration count is reached through static calls and so outlives a test. It is cleared
    // here because the tests compare absolute numbers.
    TriggersTest() { Haptics::Reset(); }

    // How often the device has vibrated by now, and after each of these steps.
    std::vector<int32_t> CallsAfter(std::initializer_list<float> steps)
    {
        // The first entry is the count before any step, so an empty list gives one number and two
        // steps give three.
        std::vector<int32_t> calls{Haptics::CallCount()};
        for (float seconds : steps) {
            runtime.Step(seconds);
            calls.push_back(Haptics::CallCount());
        }
        return calls;
    }
};

TEST_F(TriggersTest, AMomentHasItsOwnDelayUnlessALongerOneIsWished)
{
    auto& audio = Get<IAudioManager>();
    auto isHeard = [&](const char* id) { return audio.IsPlayed(id, AudioClipChannel::Sound); };
    AudioConfig::Do(audio, AudioTrigger::BoardPlayClick);
    EXPECT_TRUE(isHeard("sfx_board_dice_throw_01"));

    // The wished 0.3 is shorter than the trigger's own delay, so the star is still silent at 0.31.
    // It is heard by 0.81.
    AudioConfig::Do(audio, AudioTrigger::CityStarAdded, 0.3);
    runtime.Step(0.31f);
    EXPECT_FALSE(isHeard("sfx_get_star"));
    runtime.Step(0.3f);
    runtime.Step(0.2f);
    EXPECT_TRUE(isHeard("sfx_get_star"));

    AudioConfig::Do(audio, AudioTrigger::DynamiteIdle);
    EXPECT_TRUE(isHeard("sfx_dynamite_idle"));
    AudioConfig::Stop(audio, AudioTrigger::DynamiteIdle);
    EXPECT_FALSE(isHeard("sfx_dynamite_idle"));
}

TEST_F(TriggersTest, MomentsAreFeltInTheLobby)
{
    VibrationHelper::TriggerPlay(VibrationTrigger::BoardDiceFall1);
    EXPECT_EQ(Haptics::CallCount(), 0);

    Get<ActionManager>().AddAction<LobbyVibrationAction>();
    VibrationHelper::TriggerPlay(VibrationTrigger::BoardDiceFall1);
    EXPECT_EQ(CallsAfter({}), std::vector{1});
    VibrationHelper::TriggerPlay(VibrationTrigger::LawCardAppearing);
    // The 1 is left from the dice. Nothing is added at 0.1, and the card is felt by 0.25.
    EXPECT_EQ(CallsAfter({0.1f, 0.15f}), (std::vector{1, 1, 2}));

    VibrationHelper::TriggerPlay(VibrationTrigger::LawCardAppearing);
    // Switched off while the vibration is still waiting, so it is dropped and the count stays at
    // 2.
    Get<SettingsManager>().SetOn(Setting::Vibration, false);
    EXPECT_EQ(CallsAfter({0.3f}), (std::vector{2, 2}));

    Get<ActionManager>().Dispose();
    Get<SettingsManager>().SetOn(Setting::Vibration, true);
    EXPECT_EQ(CallsAfter({0.3f}), (std::vector{2, 2}));
}

TEST_F(TriggersTest, DesignersDecideHowItFeels)
{
    // The same trigger is listed twice. The log names the pop of the first entry, so the second,
    // with type 99, does not replace it.
    SetConfig("vibration", R"({"DefaultValue":false,"OverrideData":[{"Trigger":"BoardPlayClick","Type":"Pop"},
        {"Trigger":"BoardPlayClick","Type":99}]})");
    EXPECT_FALSE(Get<SettingsManager>().IsOn(Setting::Vibration));
    Get<SettingsManager>().SetOn(Setting::Vibration, true);
    Log::SetLoggerDebugType(LoggerDebugType::SandboxThread);
    Get<VibrationManager>().Play(VibrationTrigger::BoardPlayClick);
    EXPECT_THAT(Log::Record(Log::CountLogs() - 1).Data, testing::HasSubstr("pop"));
}
