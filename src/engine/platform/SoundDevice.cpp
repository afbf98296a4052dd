#include "engine/platform/SoundDevice.h"

#include "base/Console.h"
#include "base/Waits.h"
#include "base/Workers.h"
#include "engine/assets/StandIns.h"

#include <set>
#include <unordered_map>

#include <SDL.h>
#include <SDL_mixer.h>

namespace Engine::SoundDevice {

namespace {

constexpr int rate = 44100;
constexpr int channelCount = 16;

struct Sound {
    std::vector<int16_t> samples; // of a tune; SDL keeps those of files
    std::unique_ptr<Mix_Chunk, decltype(&Mix_FreeChunk)> chunk{nullptr, &Mix_FreeChunk};
    bool isComposed = true; // else it is silence for now
};

struct Device {
    Device() : isOpen(Open())
    {
        if (isOpen)
            Mix_AllocateChannels(channelCount);
        else
            Console::Warn(fmt::format("the game is silent: {}", SDL_GetError()));
    }
    ~Device()
    {
        if (!isOpen)
            return;
        Mix_HaltChannel(-1);
        sounds.clear();
        for (Sound& sound : moved)
            sound = {};
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    static bool Open()
    {
        return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(rate, AUDIO_S16SYS, 1, 1024) == 0;
    }

    bool isOpen;
    std::unordered_map<std::string, Sound> sounds;
    int32_t voices[channelCount] = {}; // what each channel played last
    std::string names[channelCount];   // of its clip
    int loops[channelCount] = {};      // how often that is repeated; below 0 for ever
    Sound moved[channelCount];         // a clip that goes on there from another place than its start
    int32_t voiceCount = 0;
};
std::unique_ptr<Device> device;

bool IsOpen()
{
    if (!device && SDL_WasInit(SDL_INIT_VIDEO))
        device = std::make_unique<Device>();
    return device && device->isOpen;
}

Sound FromSamples(std::vector<int16_t> samples)
{
    Sound sound{std::move(samples)};
    sound.chunk.reset(Mix_QuickLoad_RAW(
        reinterpret_cast<Uint8*>(sound.samples.data()), Uint32(sound.samples.size() * sizeof(int16_t))));
    return sound;
}

// Music takes some megabytes. What is short stays, to be heard at once when it is played again.
Task<> LetGoOfMusic()
{
    constexpr size_t mostBytes = 10 * rate * sizeof(int16_t);
    co_await RealSeconds(1); // it fades out
    if (!device)
        co_return;
    std::set<std::string_view> playing;
    for (int channel = 0; channel < channelCount; ++channel) {
        if (Mix_Playing(channel))
            playing.insert(device->names[channel]);
        else
            device->moved[channel] = {};
    }
    std::erase_if(device->sounds, [&](const auto& entry) {
        return entry.second.chunk->alen > mostBytes && !playing.contains(entry.first);
    });
}

// A worker computes a tune, since music takes longer than a frame. Whoever plays it hears silence up to then.
Task<> Compose(std::string name)
{
    Sound tune =
        co_await Workers::Run([tune = StandIns::Get().TuneOf(name)] { return FromSamples(tune.Play(rate)); });
    if (!device)
        co_return;
    Sound& silence = device->sounds[name];
    for (int channel = 0; channel < channelCount; ++channel) {
        bool isStopped = !Mix_Playing(channel) || Mix_FadingChannel(channel) == MIX_FADING_OUT;
        if (isStopped || Mix_GetChunk(channel) != silence.chunk.get())
            continue;
        bool isPaused = Mix_Paused(channel);
        Mix_PlayChannel(channel, tune.chunk.get(), device->loops[channel]);
        if (isPaused)
            Mix_Pause(channel);
    }
    silence = std::move(tune);
    LetGoOfMusic(); // it may have been stopped by now
}

Sound MakeSound(const SoundClip& clip)
{
    Sound sound;
    if (!clip.File().empty())
        sound.chunk.reset(Mix_LoadWAV(clip.File().c_str()));
    if (!sound.chunk) {
        sound = FromSamples(std::vector<int16_t>(rate));
        sound.isComposed = false;
        Compose(clip.Name());
    }
    return sound;
}

// The voice's channel; -1 when another sound has it by now.
int FindChannel(int32_t voice)
{
    if (!device || voice <= 0)
        return -1;
    auto found = std::ranges::find(device->voices, voice);
    return found == std::end(device->voices) ? -1 : int(found - device->voices);
}

}

int32_t Play(const SoundClip& clip, float volume, bool isLoop)
{
    if (isLoop && clip.File().empty() && !StandIns::Get().TuneOf(clip.Name()).IsRound())
        return -1; // a repeated tone would only annoy
    if (!IsOpen())
        return -1;

    auto [sound, isNew] = device->sounds.try_emplace(clip.Name());
    if (isNew)
        sound->second = MakeSound(clip);
    int loops = isLoop ? -1 : 0, channel = Mix_PlayChannel(-1, sound->second.chunk.get(), loops);
    if (channel < 0)
        return -1;

    device->loops[channel] = loops;
    device->names[channel] = clip.Name();
    int32_t voice = device->voices[channel] = ++device->voiceCount;
    SetVolume(voice, volume);
    return voice;
}

void SetVolume(int32_t voice, float volume)
{
    if (int channel = FindChannel(voice); channel >= 0)
        Mix_Volume(channel, int(volume * MIX_MAX_VOLUME));
}

// The rest of the clip comes first. In a loop its beginning follows.
void SetTime(int32_t voice, const SoundClip& clip, float seconds)
{
    int channel = FindChannel(voice);
    if (channel < 0 || !device->sounds[clip.Name()].isComposed)
        return;
    const Mix_Chunk& whole = *device->sounds[clip.Name()].chunk;
    std::span all(reinterpret_cast<const int16_t*>(whole.abuf), whole.alen / sizeof(int16_t));
    size_t start = std::min(size_t(seconds * rate), all.size());
    std::vector<int16_t> samples(all.begin() + ptrdiff_t(start), all.end());
    if (device->loops[channel])
        samples.insert(samples.end(), all.begin(), all.begin() + ptrdiff_t(start));

    bool isPaused = Mix_Paused(channel);
    Mix_HaltChannel(channel);
    Sound& moved = device->moved[channel] = FromSamples(std::move(samples));
    Mix_PlayChannel(channel, moved.chunk.get(), device->loops[channel]);
    if (isPaused)
        Mix_Pause(channel);
}

void SetPaused(int32_t voice, bool isPaused)
{
    if (int channel = FindChannel(voice); channel >= 0)
        isPaused ? Mix_Pause(channel) : Mix_Resume(channel);
}

void Stop(int32_t voice)
{
    constexpr int milliseconds = 60; // what is cut off at once clicks
    int channel = FindChannel(voice);
    bool canFade = channel >= 0 && device->loops[channel] && !Mix_Paused(channel);
    if (channel >= 0 && !(canFade && Mix_FadeOutChannel(channel, milliseconds)))
        Mix_HaltChannel(channel);
    if (channel >= 0 && device->loops[channel])
        LetGoOfMusic();
}

void Close()
{
    device.reset();
}

}
