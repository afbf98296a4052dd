#pragma once

#include "base/Event.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvent.h"

namespace Engine {

class Image;

enum class WidgetLook : uint8_t { Plain, SwapSprites };

// What the target graphic shows in each state, if it is an image. For none it keeps its own. The first two
// belong to a mouse and a keyboard and are never shown on a phone.
struct StateSprites {
    Ref<Sprite> highlighted, selected, pressed, disabled;
};

// Something to press. When it is not interactable, by itself or by a group above it, it stays visible and
// tells nobody anything.
class Widget : public Component, public PressHandler {
public:
    using Needs = LayoutRect;

    OPTIONAL(Graphic, targetGraphic);

    bool IsInteractable() const; // together with all groups above
    bool Interactable() const { return _isInteractable; }
    void SetInteractable(bool interactable);

    WidgetLook Look() const { return _look; }
    void SetLook(WidgetLook look);
    void SetSprites(const StateSprites& sprites);

    bool IsPressed() const { return _isPressed; }
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

    void OnEnable() override;
    void OnDisable() override;
    const std::vector<Property>& Properties() const override;

protected:
    // After a change of state.
    virtual void ShowState();

    Ref<Image> TargetImage() const;

private:
    bool _isInteractable = true;
    bool _isPressed = false;
    WidgetLook _look = WidgetLook::Plain;
    StateSprites _sprites;
};

}
