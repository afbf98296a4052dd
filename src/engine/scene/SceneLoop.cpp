/*
 * Drives the components of the scene frame by frame and frees what was destroyed. Enabled
 * components enter raw pointer lists through Enlist; both update passes first run pending OnStart
 * hooks, then walk their own list. Destruction takes two stages: RemoveDestroyed takes marked
 * items out of the scene and onto the dead lists, and FreeMemory deletes them once the update
 * lists no longer point to them. Hooks may add or destroy components during a pass, so the loops
 * that call them on growing lists go by index.
 */
#include "engine/scene/SceneLoop.h"

#include "base/Console.h"

namespace Engine {

SceneLoop& SceneLoop::Get()
{
    // Allocated with new and not deleted, so no static destructor runs for it at exit.
    static auto& loop = *new SceneLoop;
    return loop;
}

void SceneLoop::RunUpdates()
{
    RunStarts();
    Run(_updating, &Component::OnUpdate);
}

void SceneLoop::RunLateUpdates()
{
    RunStarts();
    Run(_updatingLate, &Component::OnLateUpdate);
}

// Called at each OnEnable.
void SceneLoop::Enlist(Component& component)
{
    // A component enabled twice before its first pass is listed twice; RunStarts skips the second
    // entry by _isStarted.
    if (!component._isStarted)
        _starting.push_back(&component);
    if (std::exchange(component._isListed, true))
        return;
    if (component._class->updates)
        _updating.push_back(&component);
    if (component._class->updatesLate)
        _updatingLate.push_back(&component);
}

// Components that an OnStart brings to life start in the same pass.
void SceneLoop::RunStarts()
{
    for (size_t i = 0; i < _starting.size(); ++i) {
        Component& component = *_starting[i];
        // One that stopped running before its start is dropped here and listed again at its next
        // OnEnable.
        if (!component._isRunning || component._isStarted)
            continue;
        component._isStarted = true;
        component.Call(&Component::OnStart);
    }
    _starting.clear();
}

void SceneLoop::Run(const std::vector<Component*>& components, void (Component::*hook)())
{
    // The size is taken up front, so components enlisted by a hook wait for the next pass.
    for (size_t i = 0, size = components.size(); i < size; ++i) {
        if (components[i]->_isRunning && components[i]->_isStarted)
            components[i]->Call(hook);
    }
}

void SceneLoop::RemoveDestroyed()
{
    // Marks that hooks add during the loop are handled in the same pass.
    for (size_t i = 0; i < _markedComponents.size(); ++i) {
        if (Component* component = _markedComponents[i].Get())
            component->_object->Remove(*component);
    }
    _markedComponents.clear();

    for (size_t i = 0; i < _markedObjects.size(); ++i)
        DestroyNow(_markedObjects[i]);
    _markedObjects.clear();
    FreeMemory();
}

void SceneLoop::FreeMemory()
{
    if (_deadObjects.empty() && _deadComponents.empty())
        return;
    // These lists hold raw pointers, so the entries must go before the memory does.
    for (auto* list : {&_starting, &_updating, &_updatingLate})
        std::erase_if(*list, [](const Component* component) { return component->_isGone; });
    auto objects = std::move(_deadObjects); // what they hold may destroy more
    auto components = std::move(_deadComponents);
}

std::vector<Ref<Component>> SceneLoop::AllComponents() const
{
    std::vector<Ref<Component>> all;
    for (SceneObject* root : _roots) {
        for (const Ref<Component>& component : root->FindAllBelow<Component>()) {
            if (component->_isCreated)
                all.push_back(component);
        }
    }
    return all;
}

template <class Hook> static void Tell(const std::vector<Ref<Component>>& components, Hook hook)
{
    for (const Ref<Component>& told : components) {
        Component* component = told.Get(); // outlives the call, even if that destroys it
        try {
            if (component)
                hook(*component);
        } catch (...) {
            Console::CaughtException(component->ToString());
        }
    }
}

void SceneLoop::Pause(bool isPaused)
{
    Tell(AllComponents(), [=](Component& component) { component.OnPause(isPaused); });
}
void SceneLoop::Focus(bool hasFocus)
{
    Tell(AllComponents(), [=](Component& component) { component.OnFocus(hasFocus); });
}
void SceneLoop::Quit()
{
    Tell(AllComponents(), [](Component& component) { component.OnQuit(); });
}

void SceneLoop::SizeChanged(const SceneObject& object)
{
    Tell(object.GetAll<Component>(), [](Component& component) { component.OnSizeChanged(); });
}

void SceneLoop::Clear()
{
    while (!_roots.empty() || !_deadObjects.empty() || !_deadComponents.empty()) {
        while (!_roots.empty())
            DestroyNow(_roots.back());
        FreeMemory(); // what is freed may hold more objects, and destroy or make some
    }
    _markedComponents.clear();
    _markedObjects.clear();
}

}
