/*
 * Exposes each sound in the options under its ID, so that an event of that name plays it.
 */
#include "app/audio/AudioComponentBase.h"

namespace Game {

void AudioComponentBase::OnStart()
{
    // The lambda keeps its own copy of the ID.
    for (const SoundTrackInfo& sound : options)
        Expose(sound.ID, [this, id = sound.ID](std::string_view) { Play(id); });
}

void AudioComponentBase::Play(std::string_view id) const
{
    for (const SoundTrackInfo& sound : options) {
        if (_audio && sound.ID == id)
            _audio->Play(sound);
    }
}

}
