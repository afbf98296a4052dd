#include "engine/Runtime.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/SoundDevice.h"
#include "engine/platform/SoundSource.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/platform/Tune.h"
#include "engine/scene/SceneObject.h"

#include <SDL.h>
#include <sanitizer/allocator_interface.h>

#include <cmath>

namespace Engine {

struct SoundTest : testing::Test {
    SoundTest() { source->SetClip(&clip); }

    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path}};
    SoundClip clip{"sfx_dice", 0.8f};
    Ref<SoundSource> source = SceneObject::Create("sounds")->Add<SoundSource>();
};

TEST_F(SoundTest, EndsAfterItsLengthWithoutADevice)
{
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    runtime.Step(0.5f);
    EXPECT_NEAR(source->GetTime(), 0.5f, 1e-4f);
    runtime.Step(0.5f);
    EXPECT_FALSE(source->IsPlaying());

    source->SetLoop(true);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    runtime.Step(2);
    EXPECT_NEAR(source->GetTime(), 0.4f, 1e-4f);
    source->SetLoop(false);
    runtime.Step(0.5f);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, StopsWithItsObjectAndIsNotCopiedPlaying)
{
    source->Play();
    EXPECT_FALSE(Clone(source)->IsPlaying());
    SetActive(source->Object(), false);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, StandsStillWithTheApplication)
{
    source->Play();
    runtime.Step(0.5f);
    Ref<Component> told = source; // no frame runs while the application itself is paused
    told->OnPause(true);
    runtime.Step(9);
    told->OnPause(false);
    EXPECT_NEAR(source->GetTime(), 0.5f, 1e-4f);
    source->SetTime(0.2f);
    EXPECT_NEAR(source->GetTime(), 0.2f, 1e-4f) << "the pause is over";

    told->OnPause(true);
    source->Play(); // a listener may do that, if it hears of the end of the pause before the source does
    told->OnPause(false);
    runtime.Step(1);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, VolumeStaysWithinItsBounds)
{
    for (auto [given, kept] : {std::pair(0.5f, 0.5f), {-1.f, 0.f}, {7.f, 1.f}, {std::nanf(""), 0.f}}) {
        source->SetVolume(given);
        EXPECT_EQ(source->Volume(), kept);
    }
}

TEST_F(SoundTest, GoesOnAtAnotherPlace)
{
    source->SetLoop(true);
    source->Play();
    source->SetTime(2); // in its third round
    runtime.Step(0.1f);
    EXPECT_NEAR(source->GetTime(), 0.5f, 1e-4f);
}

TEST_F(SoundTest, FileOfItsNameGivesTheLength)
{
    std::string usualFolder = ContentFolder();
    SetContentFolder(root.path);
    Files::CreateFolder(root.path + "/sounds");
    // One second of silence: 8 bits, 8000 samples, one channel.
    std::string header(
        "RIFF\x64\x1f\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x40\x1f\0\0\1\0\x8\0data\x40\x1f\0\0", 44);
    Files::Write(root.path + "/sounds/second.wav", header + std::string(8000, '\x80'));
    Files::Write(root.path + "/sounds/damaged.wav", "RIFF");
    Files::Write(root.path + "/outside.wav", header + std::string(8000, '\x80'));

    EXPECT_EQ(SoundClip("second").Length(), 1);
    EXPECT_EQ(SoundClip("damaged", 0.3f).Length(), 0.3f);
    EXPECT_EQ(SoundClip("../outside", 0.3f).Length(), 0.3f);
    SetContentFolder(usualFolder);
}

TEST_F(SoundTest, DevicePlaysManySoundsAtOnce)
{
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    int32_t first = SoundDevice::Play(clip, 1, false);
    EXPECT_GT(first, 0);
    SoundDevice::Stop(first);
    EXPECT_NE(SoundDevice::Play(SoundClip("other"), 1, false), first);
    for (int i = 0; i < 40; ++i)
        source->Play();
    EXPECT_EQ(SoundDevice::Play(clip, 1, true), -1);

    auto megabytes = [] { return double(__sanitizer_get_current_allocated_bytes()) / 1e6; };
    double before = megabytes();
    std::vector<int32_t> voices;
    for (const char* lasting : {"mus_main", "mus_police", "mus_thimbles_theme", "sfx_dynamite_idle",
             "sfx_gun_range_amb", "sfx_thimbles_cups_shuffle", "sfx_thimbles_elevator_move"}) {
        voices.push_back(SoundDevice::Play(SoundClip(lasting), 1, true));
        EXPECT_GT(voices.back(), 0) << lasting;
    }
    runtime.Step(0); // computes the samples of the sounds
    SoundDevice::SetTime(voices[0], SoundClip("mus_main"), 3);
    runtime.Step(2);
    SoundDevice::SetTime(voices[0], SoundClip("mus_main"), 5);
    EXPECT_GT(megabytes(), before + 5);
    for (int32_t voice : voices) {
        SoundDevice::SetPaused(voice, true); // so that it needs no time to fade out
        SoundDevice::Stop(voice);
    }
    runtime.Step(2);
    EXPECT_LT(megabytes(), before + 3) << "music that is over was kept";

    SoundDevice::Close();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
}

TEST(Tune, PlaysItsNotesInTurn)
{
    auto samples = Tune("bell 0.8 A4 - A5").Play(44100);
    auto risesWithin = [&](double from, double to) {
        int count = 0;
        for (auto i = size_t(from * 44100); i < size_t(to * 44100); ++i)
            count += samples[i] < 0 && samples[i + 1] >= 0;
        return count;
    };
    EXPECT_NEAR(risesWithin(0.1, 0.2), 44, 1);
    EXPECT_EQ(risesWithin(0.9, 1), 0);
    EXPECT_NEAR(risesWithin(1.7, 1.8), 88, 1);
}

TEST(Tune, GoesRoundWithoutAGap)
{
    auto samples = Tune("harp round 0.5 C4 - C5 A4").Play(44100);
    EXPECT_EQ(samples.size(), 2 * 44100);
    auto loudest = [&](size_t from) { return std::ranges::max(std::span(samples).subspan(from, 400)); };
    EXPECT_GT(loudest(0), loudest(44100 - 400)); // the last note still sounds
}

TEST(Tune, RepeatsAVoiceThatIsShorterThanTheOthers)
{
    auto samples = Tune("round 0.25 harp c3 -7 | wood C6 -").Play(44100);
    EXPECT_EQ(samples.size(), 2 * 44100);
    auto loudest = [&](size_t from) { return std::ranges::max(std::span(samples).subspan(from, 4410)); };
    EXPECT_GT(loudest(3 * 44100 / 2), 2 * loudest(7 * 44100 / 4));
}

}
