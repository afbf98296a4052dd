#pragma once

#include "base/Enum.h"

namespace Game {

ENUM(AudioClipChannel, (Music, 100), (Sound, 200), (FX, 300), (Effect, 400));

// Plays sounds by name. What finds no free source, or is muted when it should start, is not heard.
class IAudioManager {
public:
    virtual ~IAudioManager() = default;

    virtual void Play(
        const std::string& id, AudioClipChannel channel, float volume = 1, bool isLoop = false) = 0;
    // Unless it is playing already.
    virtual void PlaySingle(const std::string& id, AudioClipChannel channel) = 0;
    virtual void PlayWithDelay(
        const std::string& id, AudioClipChannel channel, double delay, bool isLoop = false) = 0;

    // What plays on the channel FX always plays to its end and isn't told of.
    virtual bool IsPlayed(const std::string& id, AudioClipChannel channel) const = 0;
    virtual void Stop(const std::string& id, AudioClipChannel channel) = 0;
    virtual void Stop(AudioClipChannel channel) = 0;

    // Music begins anew when it is heard again, the other channels with their next sound.
    virtual void MuteMusic(bool isMuted) = 0;
    virtual void MuteSound(bool isMuted) = 0;
};

}
