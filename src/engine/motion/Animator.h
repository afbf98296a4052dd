#pragma once

#include "engine/motion/ClipTracks.h"
#include "engine/scene/Component.h"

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

    // From a part of its length, 0 to 1.
    Ref<ClipEntry> Play(std::string_view state, int32_t layer = 0, float from = 0);

    // Moves on at once and raises the events on the way.
    void Update(float seconds);

    void OnDestroy() override { ClearTracks(); }

private:
    void PlayFrame(float seconds) override;
    void PullTriggers();

    std::vector<std::string> _triggers;
};

}
