#pragma once

#include "base/Enum.h"

namespace Game {

ENUM(AudioClipChannel, (Music, 100), (Sound, 200), (FX, 300), (Effect, 400));

struct SoundTrackInfo {
    std::string ID;
    float Volume = 1;
    bool Loop = false;
    AudioClipChannel Channel = AudioClipChannel::Sound;
};

// Plays sounds by name. What finds no free source, or is muted when it should start, is not heard.
class IAudioManager {
public:
    virtual ~IAudioManager() = default;

    void Play(const std::string& id, AudioClipChannel channel, float volume = 1, bool isLoop = false)
    {
        Play({id, volume, isLoop, channel});
    }
    // Of the sounds that begin in one frame and have a priority, only those with the smallest one are heard.
    // Below 0 there is none: such a sound always plays, and silences all that have one. All sounds of this
    // game do.
    virtual void Play(const SoundTrackInfo& sound, int32_t backupPriority = -1) = 0;
    // Plays the sound unless it is playing already.
    virtual void PlaySingle(const std::string& id, AudioClipChannel channel) = 0;
    virtual void PlayWithDelay(
        const std::string& id, AudioClipChannel channel, double delay, bool isLoop = false) = 0;

    // What plays on the channel FX always plays to its end and isn't told of.
    virtual bool IsPlayed(const std::string& id, AudioClipChannel channel) const = 0;
    virtual void Stop(const std::string& id, AudioClipChannel channel) = 0;
    virtual void Stop(AudioClipChannel channel) = 0;

    // For a screen that changes what is already heard: a fading melody, or one that goes on where another one
    // was. The first warns if nothing of this name plays.
    virtual void AdjustVolume(const std::string& id, AudioClipChannel channel, float volume) = 0;
    virtual void AdjustTime(AudioClipChannel channel, float seconds) = 0;

    // Music begins anew when it is heard again, the other channels with their next sound.
    virtual void MuteMusic(bool isMuted) = 0;
    virtual void MuteSound(bool isMuted) = 0;
};

}
