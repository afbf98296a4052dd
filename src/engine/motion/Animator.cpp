/*
 * Turns triggers and state names into clips on the tracks. Triggers gather in a list until the
 * next step, which starts their clips on layer 0 before time moves on. In PlayFrame they wait
 * while the component is inactive; Update doesn't ask.
 */
#include "engine/motion/Animator.h"

#include "engine/scene/SceneObject.h"

namespace Engine {

void Animator::SetTrigger(std::string_view name)
{
    // Set twice before a step, a trigger still counts once.
    if (std::ranges::find(_triggers, name) == _triggers.end())
        _triggers.emplace_back(name);
}

void Animator::ResetTrigger(std::string_view name)
{
    std::erase(_triggers, name);
}

Ref<ClipEntry> Animator::Play(std::string_view state, int32_t layer, float from)
{
    auto clip = clips.FindOrMake(state);
    return Set(layer, clip, clip->isLooping, from);
}

void Animator::Update(float seconds)
{
    PullTriggers();
    Advance(*Object(), seconds * speed);
}

void Animator::PlayFrame(float seconds)
{
    if (!IsActiveAndEnabled())
        return;
    PullTriggers();
    PlayTracks(*Object(), seconds * speed);
}

void Animator::PullTriggers()
{
    // The list is emptied first, so a trigger set by a handler in this loop waits for the next
    // step.
    for (const std::string& trigger : std::exchange(_triggers, {})) {
        if (auto clip = clips.FindTriggered(trigger))
            Set(0, clip, clip->isLooping);
        else
            MotionLoop::Get().WarnOnce(fmt::format("{} has no clip for the trigger {}", ToString(), trigger));
    }
}

}
