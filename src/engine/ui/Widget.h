#pragma once

#include "base/Event.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvent.h"

namespace Engine {

class Image;

// Something to press. When it is not interactable, by itself or by a group above it, it stays visible and
// tells nobody anything.
class Widget : public Component, public PressHandler {
public:
    using Needs = LayoutRect;

    OPTIONAL(Graphic, targetGraphic);

    bool IsInteractable() const; // together with all groups above
    bool Interactable() const { return _isInteractable; }
    void SetInteractable(bool interactable);

    bool IsPressed() const { return _isPressed; }
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

    void OnEnable() override;
    void OnDisable() override;
    const std::vector<Property>& Properties() const override;

protected:
    // Called after a change of state.
    virtual void ShowState() {}

    Ref<Image> TargetImage() const;

private:
    bool _isInteractable = true;
    bool _isPressed = false;
};

}
