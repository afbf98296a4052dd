#pragma once

#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"

namespace Game {

// Swings while it is active.
class UIShaker : public Component {
public:
    float angle = 10; // degrees
    float duration = 0.5f;

    void OnEnable() override
    {
        _swing = Tween::Rotate(this, {0, 0, angle}, duration).With(Ease::InOutSine).BackAndForth();
    }
    void OnDisable() override { _swing.Kill(); }

private:
    Tween _swing;
};

// Fades its object as a slot of a skeleton fades. No feature uses it; use `Tween::Fade`.
class AlphaSkeleton : public Component {
public:
    using Needs = CanvasGroup;

    OPTIONAL(Skeleton, skeleton);
    std::string slot;

    void OnLateUpdate() override
    {
        if (skeleton)
            Object()->Get<CanvasGroup>()->SetAlpha(skeleton->SlotAlpha(slot));
    }
};

}
