/*
 * Fades everything below an object, locks it or lets touches through it. Alpha and touches are
 * applied to canvas parts on the way down the scene, while IsInteractable asks the groups from an
 * object upwards. A disabled group has no say in either.
 */
#include "engine/ui/CanvasGroup.h"

#include "base/Numbers.h"
#include "engine/scene/Property.h"

namespace Engine {

void CanvasGroup::SetVisible(bool visible)
{
    alpha = visible ? 1 : 0;
    blocksTouches = visible;
}

bool CanvasGroup::IsInteractable(const SceneObject& object)
{
    // Starts at the object itself, so its own group counts too.
    for (const SceneObject* above = &object; above; above = above->Parent().Get()) {
        Ref<CanvasGroup> group = above->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !group->interactable)
            return false;
    }
    return true;
}

void CanvasGroup::Affect(CanvasPart& part)
{
    if (!IsEnabled())
        return;
    // Nested groups multiply: 0.5 inside 0.5 gives 0.25. The clamp keeps an alpha above 1 from
    // undoing the fading of a group further up, and no inner group can take back that touches fall
    // through.
    part.alpha *= Clamp01(alpha);
    part.letsTouchesFall |= !blocksTouches;
}

const std::vector<Property>& CanvasGroup::Properties() const
{
    static const auto properties =
        JoinProperties(Component::Properties(), {
                                                    {"alpha", &CanvasGroup::alpha},
                                                    {"interactable", &CanvasGroup::interactable},
                                                    {"blocksTouches", &CanvasGroup::blocksTouches},
                                                });
    return properties;
}

}
