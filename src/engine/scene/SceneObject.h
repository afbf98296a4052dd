#pragma once

#include "base/TypeName.h"
#include "base/Vector.h"
#include "engine/scene/Component.h"

#include <unordered_map>

namespace Engine {

// What the scene knows about a class of components beyond its virtual functions.
struct ComponentClass {
    const std::type_info& type;
    Component* (*make)();
    Component* (*copy)(const Component&);
    void (*addNeeds)(SceneObject&); // what must be on the object first
    bool updates, updatesLate;      // whether it overrides the hook
};

// Made by itself for each class that is added somewhere.
template <class T> const ComponentClass& ClassOf();

// A thing in the scene: a name, a place in the tree, and components. Scenes own their objects, objects their
// components; everybody else holds a `Ref`.
class SceneObject final : public Tracked {
public:
    // Without a parent it is a root of the scene.
    static Ref<SceneObject> Create(std::string name, Ref<SceneObject> parent = nullptr);
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    int32_t Layer() const { return _layer; }
    void SetLayer(int32_t layer) { _layer = layer; }

    // The object's own switch. The hooks of all components below run inside the call.
    bool IsActive() const { return _isActive; }
    void SetActive(bool active);
    // Whether it and all above it are active and awake.
    bool IsActiveInScene() const { return _isActiveInScene; }

    // Marked for removal, which follows within the frame. Layout leaves it out from now on.
    bool IsDestroyed() const { return _isDestroyed; }

    // --- The tree

    Ref<SceneObject> Parent() const { return _parent; }
    // The new child comes last. It keeps its place in the parent, or with `keepWorld` that in the world.
    void SetParent(Ref<SceneObject> parent, bool keepWorld = false);
    bool IsBelow(const SceneObject& other) const; // itself included

    // The children in their order. Copy the list before a loop that changes the tree.
    std::span<SceneObject* const> Children() const { return _children; }
    int32_t ChildCount() const { return static_cast<int32_t>(_children.size()); }
    Ref<SceneObject> ChildAt(int32_t index) const;
    int32_t SiblingIndex() const;
    void SetSiblingIndex(int32_t index); // beyond the end: last

    // --- Components

    Ref<Transform> GetTransform() const;

    // Runs OnCreate, and OnEnable on an active object, before it returns. A second kind of Transform takes
    // the place of the first.
    template <class T> Ref<T> Add() { return static_cast<T*>(&Add(ClassOf<T>())); }
    Component& Add(const ComponentClass& componentClass);

    // The first component of this type, which may be a base class or an interface.
    template <class T> Ref<T> Get() const
    {
        for (Component* component : _components) {
            if (T* found = dynamic_cast<T*>(component))
                return found;
        }
        return nullptr;
    }

    template <class T> Ref<T> GetOrAdd()
    {
        Ref<T> found = Get<T>();
        return found ? found : Add<T>();
    }

    // The components in order of adding.
    std::span<Component* const> Components() const { return _components; }
    template <class T> std::vector<Ref<T>> GetAll() const
    {
        std::vector<Ref<T>> found;
        for (Component* component : _components) {
            if (T* match = dynamic_cast<T*>(component))
                found.push_back(match);
        }
        return found;
    }

    // Looks for a component from this object upwards.
    template <class T> Ref<T> FindAbove() const
    {
        for (const SceneObject* object = this; object; object = object->_parent) {
            if (Ref<T> found = object->Get<T>())
                return found;
        }
        return nullptr;
    }

    // Itself first, then each child with all that is below it.
    template <class T> Ref<T> FindBelow() const
    {
        Ref<T> found = Get<T>();
        for (size_t i = 0; !found && i < _children.size(); ++i)
            found = _children[i]->FindBelow<T>();
        return found;
    }

    template <class T> std::vector<Ref<T>> FindAllBelow(bool activeOnly = false)
    {
        std::vector<Ref<T>> found;
        VisitBelow([&](SceneObject& object) {
            if (activeOnly && !object._isActiveInScene)
                return;
            for (Component* component : object._components) {
                if (T* match = dynamic_cast<T*>(component))
                    found.push_back(match);
            }
        });
        return found;
    }

    // --- Sleep: for trees under construction and for templates of rows

    // A sleeping object and all below it count as inactive, and none of their hooks run.
    void Sleep();
    // Runs OnCreate of all components below, parents first, then OnEnable of the active ones.
    void WakeUp();

private:
    friend class Component;
    friend class SceneLoop;
    friend class Transform;
    friend Ref<SceneObject> Clone(
        const Ref<SceneObject>&, const Ref<SceneObject>&, const Vec3&, std::optional<bool>);
    friend void DestroyNow(const Ref<SceneObject>&);
    friend void Destroy(const Ref<SceneObject>&, float);

    enum class Phase : uint8_t { Asleep, Waking, Awake, Dying };
    using CopyMap = std::unordered_map<const Tracked*, Tracked*>;

    explicit SceneObject(std::string name) : _name(std::move(name)) {}

    std::vector<SceneObject*>& Siblings() const;
    void Attach(std::unique_ptr<Component> component, const ComponentClass& componentClass);
    void Remove(Component& component);
    bool IsAsleep() const;
    void ExpectToLast() const;
    void RefreshActivity();
    void SpreadActivity(std::vector<Component*>& changed);
    void CreateAwake();
    void CollectAwake(std::vector<Component*>& components) const;
    SceneObject* Copy(CopyMap& copies) const;
    void Die();

    template <class Visitor> void VisitBelow(Visitor&& visit)
    {
        visit(*this);
        for (size_t i = 0; i < _children.size(); ++i)
            _children[i]->VisitBelow(visit);
    }

    std::string _name;
    SceneObject* _parent = nullptr;
    Transform* _transform = nullptr; // one of the components
    std::vector<SceneObject*> _children;
    std::vector<Component*> _components;
    int32_t _layer = 0;
    Phase _phase = Phase::Awake;
    bool _isActive = true;
    bool _isActiveInScene = false;
    bool _isDestroyed = false;
};

// Copies the whole tree with its present content and active flags; the rotation is reset. Fields that point
// into the tree point into the copy. `active` overrides the flag of the copy: an inactive one does not start
// yet. A missing source throws.
Ref<SceneObject> Clone(const Ref<SceneObject>& source, const Ref<SceneObject>& parent = nullptr,
    const Vec3& localPosition = {}, std::optional<bool> active = {});
Ref<SceneObject> CloneAt(
    const Ref<SceneObject>& source, const Vec3& worldPosition, const Ref<SceneObject>& parent = nullptr);

// Copies the object of a component and answers the copy of that component.
Ref<Component> Clone(const Ref<Component>& source, const Ref<SceneObject>& parent = nullptr,
    const Vec3& localPosition = {}, std::optional<bool> active = {});
template <std::derived_from<Component> T>
Ref<T> Clone(const Ref<T>& source, const Ref<SceneObject>& parent = nullptr, const Vec3& localPosition = {},
    std::optional<bool> active = {})
{
    return static_cast<T*>(Clone(Ref<Component>(source), parent, localPosition, active).Get());
}

// These do nothing when the object is missing.

// Marks it, and all below it goes within the frame: OnDisable, OnReleaseResources and OnDestroy run, routines
// and tweens end, handles read as missing.
void Destroy(const Ref<SceneObject>& object, float afterSeconds = 0);
void Destroy(const Ref<Component>& component);
// The same within the call.
void DestroyNow(const Ref<SceneObject>& object);
void DestroyChildren(const Ref<SceneObject>& object);
void SetActive(const Ref<SceneObject>& object, bool active);
void SetActive(const Ref<Component>& component, bool active); // the object that it belongs to

// Looks among the active objects of the scene, by name or type.
Ref<SceneObject> FindByName(std::string_view name);
std::vector<SceneObject*> SceneRoots();
template <class T> Ref<T> FindAnywhere()
{
    for (SceneObject* root : SceneRoots()) {
        auto found = root->FindAllBelow<T>(true);
        if (!found.empty())
            return found.front();
    }
    return nullptr;
}

// Calls an exposed function of the named object's components; nothing happens when there is none.
void Send(std::string_view objectName, std::string_view function, std::string_view text = {});

namespace Detail {

template <class T> Component* CopyComponent(const Component& source)
{
    if constexpr (std::copy_constructible<T>)
        return new T(static_cast<const T&>(source));
    else
        throw std::logic_error(TypeName<T>() + " holds something that can't be copied");
}

template <class T> void AddNeeds(SceneObject& object)
{
    if constexpr (requires { typename T::Needs; })
        object.GetOrAdd<typename T::Needs>();
}

// A hook that can't be named from outside counts as overridden.
template <class T>
constexpr bool overridesUpdate = !requires {
    { &T::OnUpdate } -> std::same_as<void (Component::*)()>;
};
template <class T>
constexpr bool overridesLateUpdate = !requires {
    { &T::OnLateUpdate } -> std::same_as<void (Component::*)()>;
};

}

template <class T> const ComponentClass& ClassOf()
{
    static const ComponentClass componentClass{
        .type = typeid(T),
        .make = []() -> Component* { return new T; },
        .copy = &Detail::CopyComponent<T>,
        .addNeeds = &Detail::AddNeeds<T>,
        .updates = Detail::overridesUpdate<T>,
        .updatesLate = Detail::overridesLateUpdate<T>,
    };
    return componentClass;
}

}
