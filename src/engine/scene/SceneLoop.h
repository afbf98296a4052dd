#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

// In each frame, the loop calls the components of the scene. It keeps the lists that this needs.
class SceneLoop {
public:
    static SceneLoop& Get();

    // Updates run in the order in which components were first enabled.
    void RunUpdates();     // OnStart of new components, then every OnUpdate
    void RunLateUpdates(); // OnStart of components made since, then every OnLateUpdate
    void RemoveDestroyed();

    void Pause(bool isPaused);
    void Focus(bool hasFocus);
    void Quit();
    void SizeChanged(const SceneObject& object);

    // Destroys every object with its hooks.
    void Clear();

    std::span<SceneObject* const> Roots() const { return _roots; }

private:
    friend class Component;
    friend class SceneObject;
    friend Ref<SceneObject> Clone(
        const Ref<SceneObject>&, const Ref<SceneObject>&, const Vec3&, std::optional<bool>);
    friend void Destroy(const Ref<SceneObject>& object, float afterSeconds);
    friend void Destroy(const Ref<Component>& component);

    void Enlist(Component& component);
    void RunStarts();
    static void Run(const std::vector<Component*>& components, void (Component::*hook)());
    std::vector<Ref<Component>> AllComponents() const;
    void FreeMemory();

    std::vector<SceneObject*> _roots;
    std::vector<Component*> _starting;
    std::vector<Component*> _updating;
    std::vector<Component*> _updatingLate;

    std::vector<Ref<SceneObject>> _markedObjects;
    std::vector<Ref<Component>> _markedComponents;

    // Destroyed, but perhaps still in use further up the stack.
    std::vector<std::unique_ptr<SceneObject>> _deadObjects;
    std::vector<std::unique_ptr<Component>> _deadComponents;
};

}
