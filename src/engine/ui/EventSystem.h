#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvent.h"

namespace Engine {

// Brings touches to the widgets; a scene has one. While it is disabled, nothing can be pressed, and whatever
// was held is let go. `GraphicsAt` in Canvas.h tells what a touch would meet.
class EventSystem : public Component {
public:
    // The scene's, also a disabled one; missing without a scene.
    static Ref<EventSystem> Current();

    // The object that gets typed text. A touch anywhere else takes that away.
    Ref<SceneObject> Selected() const { return _selected; }
    void Select(const Ref<SceneObject>& object) { _selected = object; }

    void OnEnable() override;
    void OnDisable() override;

    // Called once a frame, before anything else in the game.
    static void Update();

private:
    struct Press {
        PointerEvent event;
        Ref<SceneObject> pressed, clickable, draggable; // the objects that hear of the finger
        bool isDragged = false;
    };

    void HandleTouches();
    void HandleMouse();
    void Begin(Press& press);
    void Move(Press& press);
    void End(Press& press, bool isClick);
    void LetGo(Press& press);

    std::vector<Press> _presses;
    Ref<SceneObject> _selected;
    Vec2 _mouse{};
};

// The nearest object from here upwards that takes such events.
template <class Handler> Ref<SceneObject> FindHandler(Ref<SceneObject> object)
{
    auto takes = [](Component* component) {
        return component->IsActiveAndEnabled() && dynamic_cast<Handler*>(component);
    };
    while (object && std::ranges::none_of(object->Components(), takes))
        object = object->Parent();
    return object;
}

}
