#pragma once

#include "base/FieldList.h"
#include "base/Ref.h"
#include "base/Routine.h"

namespace Engine {

class Property;
class SceneLoop;
class SceneObject;
class Transform;
class ViewField;
struct ComponentClass;

// Part of a scene object: what it does, shows or holds. Derive, override hooks, and add it with
// `object->Add<T>()`.
//
//     class RewardPopupView : public Component {
//     public:
//         using Needs = LayoutRect;     // optional: a component that must be there first
//
//     protected:
//         SLOT(Text, _title);           // see Fields.h
//     };
//
// `Start(routine)` runs a coroutine that ends with the object's deactivation, also through a parent, or with
// its destruction; `SetEnabled` does not touch it.
//
// A copy of an object copies its components with their copy constructors. Event handlers, routines and the
// state of the hooks are not copied.
class Component : public Tracked, public RoutineHost {
public:
    // The hooks, called by the scene in this order and each under guard: an error is logged, and the next
    // callee still runs. OnCreate runs once, when the object or the whole template that it belongs to is
    // complete, also while it is inactive.
    virtual void OnCreate() {}
    virtual void OnEnable() {} // at each activation
    virtual void OnStart() {}  // once, before the first update
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnReleaseResources() {} // once, just before OnDestroy
    virtual void OnDestroy() {}

    virtual void OnSizeChanged() {}
    virtual void OnPause(bool isPaused) {}
    virtual void OnFocus(bool hasFocus) {}
    virtual void OnQuit() {}

    // The object that it belongs to. It is missing in the constructor and after the destruction, and there in
    // all hooks.
    Ref<SceneObject> Object() const;
    Ref<Transform> GetTransform() const;

    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return _isRunning; }

    // Makes a function known to clip events and `Send`. Call it in OnCreate.
    void Expose(std::string name, std::function<void(std::string_view text)> function);
    template <class Class> void Expose(std::string name, void (Class::*method)())
    {
        Expose(std::move(name), [this, method](std::string_view) { (static_cast<Class*>(this)->*method)(); });
    }
    // False when no function of this name was exposed.
    bool CallExposed(std::string_view name, std::string_view text = {});

    // The component's SLOTs and the like in order of declaration, inherited ones first.
    const FieldList<ViewField>& Fields() const { return _fields; }

    // Plain values that snapshots and dumps read and write by name.
    virtual const std::vector<Property>& Properties() const;

    // "object name (class)"
    std::string ToString() const;

protected:
    Component() = default;
    Component(const Component& other)
        : Tracked(other),
          RoutineHost(other),
          _fields(other._fields),
          _isEnabled(other._isEnabled)
    {}
    Component& operator=(const Component&) = delete;

private:
    bool MayRun() const override; // whether its routines may run

    friend class SceneLoop;
    friend class SceneObject;
    friend class Transform;
    friend class ViewField;

    void Call(void (Component::*hook)());
    void Create();         // once, with OnEnable if that is due
    void FollowActivity(); // runs OnEnable or OnDisable if that is due
    void Die();            // ends everything but its handles

    SceneObject* _object = nullptr;
    const ComponentClass* _class = nullptr;
    std::vector<std::pair<std::string, std::function<void(std::string_view)>>> _exposed;
    FieldList<ViewField> _fields;

    bool _isEnabled = true;
    bool _isCreated = false; // OnCreate has run
    bool _isRunning = false; // OnEnable has run, OnDisable has not
    bool _isStarted = false; // OnStart has run
    bool _isListed = false;  // for updates, from the first OnEnable on
    bool _isGone = false;
};

}
