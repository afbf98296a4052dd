#pragma once

#include "app/audio/IAudioManager.h"
#include "engine/scene/Component.h"
#include "framework/context/Inject.h"

namespace Game {

// Gives a thing in a scene its own sounds. A clip on the same object plays them by events of their names; no
// scene has such clips so far.
class AudioComponentBase : public Component, public Injectable {
public:
    std::vector<SoundTrackInfo> options;

    void Play(std::string_view id) const; // each sound of this name in its options

    void OnStart() override;

private:
    Inject<IAudioManager> _audio{this};
};

}
