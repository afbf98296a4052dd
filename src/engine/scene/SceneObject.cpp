/*
 * Builds, moves, copies and destroys the tree of scene objects and decides when component hooks
 * run. Each object has a phase; a sleeping or dying one makes everything below it inactive, and
 * sleep puts off OnCreate until CreateAwake. Changes to flags, phase or parent end in
 * RefreshActivity, which first updates the whole subtree and then lets the affected components
 * react. Clone copies a tree asleep, redirects its fields and wakes it last. Destroy only marks;
 * Die takes the tree down and hands its top object to SceneLoop, which frees it later, so pointers
 * further up the stack stay valid.
 */
#include "engine/scene/SceneObject.h"

#include "base/Console.h"
#include "base/Delay.h"
#include "engine/scene/Fields.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/Transform.h"

namespace Engine {

Ref<SceneObject> SceneObject::Create(std::string name, Ref<SceneObject> parent)
{
    // Checked before anything is made, so a throw leaves no stray object.
    if (parent)
        parent->ExpectToLast();
    auto* object = new SceneObject(std::move(name));
    SceneLoop::Get()._roots.push_back(object);
    object->_isActiveInScene = true;
    object->Add<Transform>();
    if (parent)
        object->SetParent(parent);
    return object;
}

// Children go with their parent, because Die puts just the top object of a tree on the dead list.
SceneObject::~SceneObject()
{
    for (Component* component : _components)
        delete component;
    for (SceneObject* child : _children)
        delete child;
}

Ref<Transform> SceneObject::GetTransform() const
{
    return _transform;
}

// --- The tree

std::vector<SceneObject*>& SceneObject::Siblings() const
{
    return _parent ? _parent->_children : SceneLoop::Get()._roots;
}

void SceneObject::SetParent(Ref<SceneObject> parent, bool keepWorld)
{
    if (parent && parent->IsBelow(*this))
        throw std::logic_error(fmt::format("{} can't be put below itself", _name));
    ExpectToLast();
    if (parent)
        parent->ExpectToLast();

    // Read while the old parent is still in place; afterwards these would give the values under
    // the new one.
    bool wasAsleep = IsAsleep();
    Vec3 position = _transform->Position();
    Quat rotation = _transform->Rotation();
    Vec3 scale = _transform->WorldScale();

    std::erase(Siblings(), this);
    _parent = parent.Get();
    Siblings().push_back(this);
    _transform->MarkChanged();

    if (keepWorld) {
        _transform->SetPosition(position);
        _transform->SetRotation(rotation);
        Vec3 above = parent ? parent->_transform->WorldScale() : Vec3(1);
        // For example, a world scale of 4 under a parent scaled 2 becomes a local 2. On an axis
        // where the parent's scale is 0, the world value is kept, which avoids a division by zero.
        for (int axis = 0; axis < 3; ++axis)
            scale[axis] = above[axis] == 0 ? scale[axis] : scale[axis] / above[axis];
        _transform->SetLocalScale(scale);
    }
    // Leaving a sleeping tree runs the OnCreate hooks that were put off there. An object that was
    // itself put to sleep stays so until WakeUp.
    if (wasAsleep && _phase != Phase::Asleep)
        CreateAwake();
    RefreshActivity();
}

void SceneObject::ExpectToLast() const
{
    if (_phase == Phase::Dying)
        throw std::logic_error(fmt::format("{} is being destroyed", _name));
}

bool SceneObject::IsBelow(const SceneObject& other) const
{
    const SceneObject* object = this;
    while (object && object != &other)
        object = object->_parent;
    return object;
}

Ref<SceneObject> SceneObject::ChildAt(int32_t index) const
{
    return index >= 0 && index < ChildCount() ? _children[index] : nullptr;
}

int32_t SceneObject::SiblingIndex() const
{
    return static_cast<int32_t>(std::ranges::find(Siblings(), this) - Siblings().begin());
}

// The object is taken out first, so the index counts among the others: in A, B, C, moving A to 1
// gives B, A, C. Negative values mean first.
void SceneObject::SetSiblingIndex(int32_t index)
{
    auto& siblings = Siblings();
    std::erase(siblings, this);
    siblings.insert(
        siblings.begin() + std::clamp<int32_t>(index, 0, static_cast<int32_t>(siblings.size())), this);
}

// --- Components

Component& SceneObject::Add(const ComponentClass& componentClass)
{
    componentClass.addNeeds(*this);
    Component* component = componentClass.make();
    Attach(std::unique_ptr<Component>(component), componentClass);
    // On a sleeping or dying object Create is left out; for a sleeping one, CreateAwake makes up
    // for it.
    if (!IsAsleep())
        component->Create();
    return *component;
}

// Takes ownership of the component. A second Transform takes over the local values and the list
// position of the first, which is destroyed and moves to the dead list; everything else is
// appended.
void SceneObject::Attach(std::unique_ptr<Component> component, const ComponentClass& componentClass)
{
    component->_object = this;
    component->_class = &componentClass;

    auto* transform = dynamic_cast<Transform*>(component.get());
    Transform* old = transform ? std::exchange(_transform, transform) : nullptr;
    if (!old) {
        _components.push_back(component.release());
        return;
    }
    old->MarkChanged(); // for what lies below
    transform->_localPosition = old->_localPosition;
    transform->_localRotation = old->_localRotation;
    transform->_localScale = old->_localScale;
    std::ranges::replace(_components, static_cast<Component*>(old), component.release());
    old->Die();
    old->Vanish();
    SceneLoop::Get()._deadComponents.emplace_back(old);
}

void SceneObject::Remove(Component& component)
{
    component.Die();
    component.Vanish();
    std::erase(_components, &component);
    SceneLoop::Get()._deadComponents.emplace_back(&component);
}

// --- Activity

void SceneObject::SetActive(bool active)
{
    _isActive = active;
    RefreshActivity();
}

// The flags of the whole subtree are settled before the first hook runs, so hooks see a consistent
// tree.
void SceneObject::RefreshActivity()
{
    std::vector<Component*> changed;
    SpreadActivity(changed);
    for (Component* component : changed) { // each looks again, because hooks may change the tree
        component->FollowActivity();
        if (!component->MayRun())
            component->StopAll();
    }
}

void SceneObject::SpreadActivity(std::vector<Component*>& changed)
{
    bool isActive = _isActive && _phase == Phase::Awake && (!_parent || _parent->_isActiveInScene);
    // Nothing below can differ when this stays the same, so the walk ends here: switching a child
    // of an inactive parent calls no hooks.
    if (isActive == _isActiveInScene)
        return;
    _isActiveInScene = isActive;
    changed.insert(changed.end(), _components.begin(), _components.end());
    for (SceneObject* child : _children)
        child->SpreadActivity(changed);
}

// Looks upwards, itself included. Dying counts as asleep, so components added to a dying object
// are not created; Waking does not, so those added by an OnCreate are created at once.
bool SceneObject::IsAsleep() const
{
    const SceneObject* object = this;
    while (object && object->_phase != Phase::Asleep && object->_phase != Phase::Dying)
        object = object->_parent;
    return object;
}

void SceneObject::Sleep()
{
    if (_phase == Phase::Dying)
        return;
    _phase = Phase::Asleep;
    RefreshActivity();
}

void SceneObject::WakeUp()
{
    if (_phase != Phase::Asleep)
        return;
    CreateAwake();
    RefreshActivity();
}

// Runs each OnCreate that sleep has put off. Until the last one is done, nothing here is active.
void SceneObject::CreateAwake()
{
    _phase = Phase::Waking;
    // Below a sleeping ancestor no hook runs yet; that ancestor collects these components when it
    // wakes.
    if (!IsAsleep()) {
        std::vector<Component*> waking;
        CollectAwake(waking);
        for (Component* component : waking)
            component->Create();
    }
    if (_phase == Phase::Waking) // no hook has put it to sleep again, or destroyed it
        _phase = Phase::Awake;
}

void SceneObject::CollectAwake(std::vector<Component*>& components) const
{
    if (_phase == Phase::Asleep || _phase == Phase::Dying)
        return;
    components.insert(components.end(), _components.begin(), _components.end());
    for (const SceneObject* child : _children)
        child->CollectAwake(components);
}

// --- Copies

SceneObject* SceneObject::Copy(CopyMap& copies) const
{
    std::unique_ptr<SceneObject> copy(new SceneObject(_name));
    copies[this] = copy.get();
    copy->_layer = _layer;
    copy->_isActive = _isActive;
    // Waking and Dying are passing states of the source, so its copy starts as Awake; a nested
    // sleeper stays asleep.
    copy->_phase = _phase == Phase::Asleep ? Phase::Asleep : Phase::Awake;
    for (const Component* component : _components) {
        std::unique_ptr<Component> copied(component->_class->copy(*component));
        copies[component] = copied.get();
        copy->Attach(std::move(copied), *component->_class);
    }
    for (const SceneObject* child : _children) {
        if (child->_isDestroyed)
            continue;
        SceneObject* copiedChild = child->Copy(copies);
        copiedChild->_parent = copy.get();
        copy->_children.push_back(copiedChild);
    }
    return copy.release();
}

Ref<SceneObject> Clone(const Ref<SceneObject>& source, const Ref<SceneObject>& parent,
    const Vec3& localPosition, std::optional<bool> active)
{
    if (parent)
        parent->ExpectToLast();
    SceneObject::CopyMap copies;
    SceneObject* copy = source->Copy(copies);
    // Asleep until the end, so no hook sees the copy while its fields or position are unfinished.
    copy->_phase = SceneObject::Phase::Asleep;
    copy->_isActive = active.value_or(copy->_isActive);
    SceneLoop::Get()._roots.push_back(copy);

    // Answers null for a target outside the tree, so such a reference keeps pointing to the
    // original.
    auto counterpart = [&](Tracked* target) {
        auto found = copies.find(target);
        return found == copies.end() ? nullptr : found->second;
    };
    copy->VisitBelow([&](SceneObject& object) {
        for (Component* component : object.Components()) {
            for (ViewField& field : component->Fields())
                field.Redirect(counterpart);
        }
    });

    copy->SetParent(parent);
    copy->GetTransform()->SetLocalPosition(localPosition);
    copy->GetTransform()->SetLocalRotation({1, 0, 0, 0});
    copy->WakeUp();
    return copy;
}

Ref<Component> Clone(const Ref<Component>& source, const Ref<SceneObject>& parent, const Vec3& localPosition,
    std::optional<bool> active)
{
    Ref<SceneObject> object = source->Object();
    // Copy attaches components in the same order, so the position in the source finds the copied
    // one.
    auto place = std::ranges::find(object->Components(), source.Get()) - object->Components().begin();
    Ref<SceneObject> copy = Clone(object, parent, localPosition, active);
    return copy ? copy->Components()[place] : nullptr; // its own hooks may have destroyed it
}

Ref<SceneObject> CloneAt(
    const Ref<SceneObject>& source, const Vec3& worldPosition, const Ref<SceneObject>& parent)
{
    return Clone(source, parent, parent ? parent->GetTransform()->ToLocal(worldPosition) : worldPosition);
}

// --- Destruction

void SceneObject::Die()
{
    _isDestroyed = true;
    _phase = Phase::Dying;
    // With the phase set to Dying, this turns the whole tree inactive, so components are disabled
    // before they are collected for destruction.
    RefreshActivity();

    // Whatever a hook moved elsewhere by now lives on.
    std::vector<SceneObject*> objects;
    std::vector<Component*> components;
    VisitBelow([&](SceneObject& object) {
        objects.push_back(&object);
        components.insert(components.end(), object._components.begin(), object._components.end());
    });
    for (SceneObject* object : objects) {
        object->_phase = Phase::Dying;
        object->RenewLife();
    }
    for (Component* component : components)
        component->Die();
    for (Component* component : components) // they may look at each other in their last hooks
        component->Vanish();
    for (SceneObject* object : objects)
        object->Vanish();

    std::erase(Siblings(), this);
    _parent = nullptr;
    SceneLoop::Get()._deadObjects.emplace_back(this);
}

void Destroy(const Ref<SceneObject>& object, float afterSeconds)
{
    if (!object || object->_isDestroyed)
        return;
    // The mark is set only when the time is up, so until then the object can still be destroyed
    // earlier.
    if (afterSeconds > 0) {
        Delay(object.Get(), afterSeconds, [object] { Destroy(object); });
        return;
    }
    object->_isDestroyed = true;
    SceneLoop::Get()._markedObjects.push_back(object);
}

void Destroy(const Ref<Component>& component)
{
    if (!component)
        return;
    if (component == component->GetTransform())
        throw std::logic_error(fmt::format("{} can't be without a transform", component->Object()->Name()));
    SceneLoop::Get()._markedComponents.push_back(component);
}

void DestroyNow(const Ref<SceneObject>& object)
{
    // Checks the phase and not _isDestroyed, because RemoveDestroyed passes objects that are
    // already marked. It also stops a second Die from within the last hooks.
    if (object && object->_phase != SceneObject::Phase::Dying)
        object->Die();
}

void DestroyChildren(const Ref<SceneObject>& object)
{
    if (!object)
        return;
    // Destroy without a delay only marks, so the child list does not change during the loop.
    for (SceneObject* child : object->Children())
        Destroy(child);
}

void SetActive(const Ref<SceneObject>& object, bool active)
{
    if (object)
        object->SetActive(active);
}

void SetActive(const Ref<Component>& component, bool active)
{
    if (component)
        component->Object()->SetActive(active);
}

// --- Search

std::vector<SceneObject*> SceneRoots()
{
    auto roots = SceneLoop::Get().Roots();
    return {roots.begin(), roots.end()};
}

// Depth first: an object comes before its children, and a whole branch before the next sibling.
// Objects marked by Destroy are still found until they are removed.
static SceneObject* FindByName(std::span<SceneObject* const> objects, std::string_view name)
{
    for (SceneObject* object : objects) {
        if (!object->IsActiveInScene()) // nor is anything below
            continue;
        SceneObject* found = object->Name() == name ? object : FindByName(object->Children(), name);
        if (found)
            return found;
    }
    return nullptr;
}

Ref<SceneObject> FindByName(std::string_view name)
{
    return FindByName(SceneLoop::Get().Roots(), name);
}

void Send(std::string_view objectName, std::string_view function, std::string_view text)
{
    Ref<SceneObject> object = FindByName(objectName);
    if (!object)
        return;
    // Held as handles, because one function may destroy the components after it.
    for (const Ref<Component>& component : object->GetAll<Component>()) {
        if (component)
            component->CallExposed(function, text);
    }
}

}
