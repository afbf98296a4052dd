/*
 * Drives an audio manager through its interface on a manual runtime, so time passes only when a
 * test calls Step. Each test builds its own context, starts clips by id and channel, then asks
 * whether they are playing. Between them the tests cover how many sounds fit at once, priority,
 * delay, volume, position, scene components and muting. Order matters throughout, since most
 * checks depend on what was started, muted or stepped just before.
 */
#include "app/audio/AudioManager.h"

#include "app/audio/AudioComponentBase.h"
#include "engine/Runtime.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "framework/GameContext.h"

using namespace Game;

namespace {

class AudioManagerTest : public testing::Test {
protected:
    void SetUp() override
    {
        context.Install<IAudioManager, AudioManager>();
        context.Initialize();
        audio = context.Get<IAudioManager>();
    }

    bool Hears(const std::string& id, AudioClipChannel channel = AudioClipChannel::Sound)
    {
        return audio->IsPlayed(id, channel);
    }

    Runtime runtime{{.manual = true}};
    GameContext context;
    IAudioManager* audio = nullptr;
};

}

TEST_F(AudioManagerTest, PlaysTenSoundsAtATime)
{
    // Eleven sounds start with no step between them. sound9 is the tenth and gets in, while
    // sound10 is the eleventh and is refused.
    for (int i = 0; i < 11; ++i)
        audio->Play(fmt::format("sound{}", i), AudioClipChannel::Sound);
    EXPECT_TRUE(Hears("sound9"));
    EXPECT_FALSE(Hears("sound10"));

    // After 0.6 seconds sound9 is over, which leaves room for a delayed sound. Its delay is 0.3,
    // so a step of 0.31 just passes it.
    runtime.Step(0.6f);
    EXPECT_FALSE(Hears("sound9"));
    audio->PlayWithDelay("late", AudioClipChannel::Sound, 0.3);
    EXPECT_FALSE(Hears("late"));
    runtime.Step(0.31f);
    EXPECT_TRUE(Hears("late"));
}

TEST_F(AudioManagerTest, TheMostImportantSoundsOfAFrameAreHeard)
{
    auto play = [&](const char* id, int32_t priority) { audio->Play(SoundTrackInfo{id}, priority); };
    // The lower number wins. bell (1) pushes out coin (2), star (2) cannot push out bell, and
    // click (-1) replaces bell. No step is taken, so these requests compete within the same frame.
    play("coin", 2);
    play("bell", 1);
    play("star", 2);
    EXPECT_FALSE(Hears("coin"));
    EXPECT_TRUE(Hears("bell"));
    EXPECT_FALSE(Hears("star"));
    play("click", -1);
    EXPECT_FALSE(Hears("bell"));
    EXPECT_TRUE(Hears("click"));
}

TEST_F(AudioManagerTest, WhatIsHeardCanChange)
{
    auto& mixer = *dynamic_cast<AudioManager*>(audio);
    auto radio = SceneObject::Create("radio")->Add<SoundSource>();
    mixer.InitAudioSourceMixerToMaster(*radio);
    mixer.ChangeMixerSnapshot(MixerSnapshot::QuarterVolume, 0.2f);
    audio->Play("mus_main", AudioClipChannel::Music, 1, true);
    audio->AdjustVolume("mus_main", AudioClipChannel::Music, 0.5f);
    audio->AdjustTime(AudioClipChannel::Music, 130);
    // Four steps of 0.1 go past the 0.2 given to the snapshot change, so the radio has settled at
    // exactly a quarter.
    for (int i = 0; i < 4; ++i)
        runtime.Step(0.1f);
    EXPECT_EQ(radio->HeardVolume(), 0.25f);
    audio->Play("coin", AudioClipChannel::Sound);
    audio->AdjustTime(AudioClipChannel::Sound, 0.45f);
    runtime.Step(0.1f);
    EXPECT_FALSE(Hears("coin")) << "it had nearly ended";
}

TEST_F(AudioManagerTest, ThingsInASceneMakeTheirOwnSounds)
{
    auto door = SceneObject::Create("door")->Add<ClipPlayer>();
    auto sounds = door->Object()->Add<AudioComponentBase>();
    sounds->options = {{"creak"}, {"creak", 0.5f, false, AudioClipChannel::Effect}, {"slam"}};
    // The component is made by Add and not by the context, so its dependencies have to be injected
    // before the door plays.
    context.GetInjector().Inject(*sounds);
    door->clips = ClipSet("open 1 creak@0.1");
    door->Play("open");
    runtime.Step(0);
    runtime.Step(0.2f);
    EXPECT_TRUE(Hears("creak"));
    EXPECT_FALSE(Hears("slam"));
}

TEST_F(AudioManagerTest, MusicComesBackWhenItIsNoLongerMuted)
{
    audio->Play("mus_main", AudioClipChannel::Music, 1, true);
    audio->MuteMusic(true);
    EXPECT_FALSE(Hears("mus_main", AudioClipChannel::Music));
    // Stopping while muted must also forget mus_main, or unmuting would bring it back. mus_police
    // is requested during the mute and is heard once it ends.
    audio->Stop(AudioClipChannel::Music);
    audio->Play("mus_police", AudioClipChannel::Music, 1, true);
    audio->MuteMusic(false);
    EXPECT_FALSE(Hears("mus_main", AudioClipChannel::Music));
    EXPECT_TRUE(Hears("mus_police", AudioClipChannel::Music));

    // Sounds differ from music here: steps was playing before the mute and coins was requested
    // during it, yet neither is heard afterwards.
    audio->Play("steps", AudioClipChannel::Sound, 1, true);
    audio->MuteSound(true);
    audio->Play("coins", AudioClipChannel::Effect);
    audio->MuteSound(false);
    EXPECT_FALSE(Hears("steps"));
    EXPECT_FALSE(Hears("coins", AudioClipChannel::Effect));
    EXPECT_TRUE(Hears("mus_police", AudioClipChannel::Music));
}
