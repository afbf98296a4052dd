#pragma once

#include "engine/motion/ClipTracks.h"
#include "engine/scene/Component.h"

namespace Engine {

// Plays one clip after the other.
class ClipPlayer : public Component, public ClipTracks {
public:
    ClipSet clips;

    // Whether the clip is listed. Callers leave out a step that isn't.
    bool Has(std::string_view name) const { return clips.Find(name) != nullptr; }
    void SetClip(std::string name, Clip clip);

    Ref<ClipEntry> Play(std::string_view name);
    Ref<ClipEntry> Queue(std::string_view name); // after all others
    void Stop() { ClearTracks(); }

    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;

    void OnDestroy() override { ClearTracks(); }

private:
    void PlayFrame(float seconds) override;
};

}
