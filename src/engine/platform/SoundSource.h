#pragma once

#include "engine/platform/SoundClip.h"
#include "engine/platform/SoundGroup.h"
#include "engine/scene/Component.h"

namespace Engine {

// The ear of the scene.
class SoundListener : public Component {};

// Plays one clip at a time. Time passes whether or not there is a device to hear it with.
class SoundSource : public Component {
public:
    ~SoundSource() override { Stop(); }

    Ref<SoundClip> Clip() const { return _clip; }
    void SetClip(Ref<SoundClip> clip); // a playing one stops

    float Volume() const { return _volume; }
    void SetVolume(float volume); // kept within 0 and 1
    void SetGroup(const Ref<SoundGroup>& group);
    float HeardVolume() const { return _volume * (_group ? _group->HeardVolume() : 1); }

    void SetLoop(bool isLoop); // before `Play`: a sound on its way stays as it is heard

    // Plays the clip from the beginning. Without a clip, or disabled, it stays silent.
    void Play();
    void Stop();
    bool IsPlaying() const;

    // The place within the clip, in seconds; 0 when nothing plays.
    float GetTime() const;
    // Goes on there. Beyond the end a new round begins.
    void SetTime(float seconds);

protected:
    void OnDisable() override { Stop(); }
    void OnPause(bool isPaused) override; // what plays stands still meanwhile

private:
    // A copy of a playing source is silent.
    struct Playing {
        Playing() = default;
        Playing(const Playing&) {}
        Playing& operator=(const Playing&) = default;

        bool isOn = false;
        double start = 0;
        std::optional<double> pausedAt;
        int32_t voice = -1; // of the device; below 0 without one
    };

    double Elapsed() const;
    void ShowVolume();

    Ref<SoundClip> _clip;
    Ref<SoundGroup> _group;
    float _volume = 1;
    bool _isLoop = false;
    Playing _playing;
};

}
