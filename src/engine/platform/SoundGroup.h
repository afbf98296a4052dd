#pragma once

#include "base/Event.h"

namespace Engine {

// Sounds that grow louder and softer together. Those of a group within this one follow it, too.
class SoundGroup : public Tracked {
public:
    SoundGroup() = default;
    explicit SoundGroup(SoundGroup* around) : _around(around)
    {
        around->CHANGED.Add(this, [this] { CHANGED.Invoke(); });
    }

    Event<> CHANGED; // how loud its sounds are heard

    float Volume() const { return _volume; }
    void SetVolume(float volume)
    {
        _volume = volume;
        CHANGED.Invoke();
    }
    float HeardVolume() const { return _volume * (_around ? _around->HeardVolume() : 1); }

private:
    Ref<SoundGroup> _around;
    float _volume = 1;
};

}
