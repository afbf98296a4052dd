#pragma once

#include "engine/motion/ClipTracks.h"
#include "engine/scene/Component.h"

#include <set>

namespace Engine {

// Plays what the game asks for by triggers: for each the clip that the clips' text names, else the one of its
// own name. Clips on different layers play at the same time.
class Animator : public Component, public ClipTracks {
public:
    ClipSet clips;
    float speed = 1;

    // Its clip begins with the next step. Until then it can be taken back.
    void SetTrigger(std::string_view name);
    void ResetTrigger(std::string_view name);

    // Flags that only the game itself reads.
    void SetBool(std::string_view name, bool value);
    bool GetBool(std::string_view name) const { return _flags.contains(name); }

    bool HasClip(std::string_view name) const { return clips.Find(name) != nullptr; }
    // From a part of its length, 0 to 1.
    Ref<ClipEntry> Play(std::string_view state, int32_t layer = 0, float from = 0);

    // Moves on at once and raises the events on the way.
    void Update(float seconds);
    // Forgets all that plays, flags and triggers.
    void Rebind();

    void OnDestroy() override { ClearTracks(); }

private:
    void PlayFrame(float seconds) override;
    void PullTriggers();

    std::vector<std::string> _triggers;
    std::set<std::string, std::less<>> _flags; // those that are set
};

}
