/*
 * Plays named clips on track 0 alone: Play replaces what stands there, Queue waits behind it.
 * Names that aren't listed get a short silent clip, so callers always receive an entry.
 */
#include "engine/motion/ClipPlayer.h"

#include "engine/scene/SceneObject.h"

namespace Engine {

void ClipPlayer::SetClip(std::string name, Clip clip)
{
    // The given name wins over the one inside the clip.
    clip.name = std::move(name);
    clips.Set(std::move(clip));
}

Ref<ClipEntry> ClipPlayer::Play(std::string_view name)
{
    auto clip = clips.FindOrMake(name);
    return Set(0, clip, clip->isLooping);
}

Ref<ClipEntry> ClipPlayer::Queue(std::string_view name)
{
    auto clip = clips.FindOrMake(name);
    return ClipTracks::Queue(0, clip, clip->isLooping);
}

bool ClipPlayer::IsPlaying() const
{
    Ref<ClipEntry> current = Current();
    return current && current->IsPlaying();
}

bool ClipPlayer::IsPlaying(std::string_view name) const
{
    return IsPlaying() && Current()->Name() == name;
}

void ClipPlayer::PlayFrame(float seconds)
{
    // While inactive, time stands still for the clips; they aren't cleared.
    if (IsActiveAndEnabled())
        PlayTracks(*Object(), seconds);
}

}
