/*
 * Runs a component's life: Create, then OnEnable and OnDisable as its state changes, then Die.
 * FollowActivity alone decides on those two hooks, and whatever changes one of its conditions has
 * to call it afterwards. Hooks and exposed functions run under guard, so what they throw is logged
 * and goes no further.
 */
#include "engine/scene/Component.h"

#include "base/Console.h"
#include "engine/scene/Property.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/Transform.h"

namespace Engine {

Ref<SceneObject> Component::Object() const
{
    return _object;
}

Ref<Transform> Component::GetTransform() const
{
    return Object()->GetTransform();
}

void Component::SetEnabled(bool enabled)
{
    _isEnabled = enabled;
    FollowActivity();
}

void Component::Expose(std::string name, std::function<void(std::string_view)> function)
{
    _exposed.emplace_back(std::move(name), std::move(function));
}

bool Component::CallExposed(std::string_view name, std::string_view text)
{
    auto exposed = std::ranges::find(_exposed, name, [](const auto& entry) { return entry.first; });
    if (exposed == _exposed.end())
        return false;
    // A copy, because the function may call Expose, which can move the entries while it runs.
    auto function = exposed->second;
    try {
        function(text);
    } catch (...) {
        Console::CaughtException(ToString());
    }
    return true;
}

const std::vector<Property>& Component::Properties() const
{
    // Going through SetEnabled makes a value that is written by name run the hooks, too.
    static const std::vector<Property> properties{{"enabled", &Component::IsEnabled, &Component::SetEnabled}};
    return properties;
}

std::vector<Property> JoinProperties(const std::vector<Property>& inherited, std::vector<Property> own)
{
    own.insert(own.begin(), inherited.begin(), inherited.end());
    return own;
}

std::string Component::ToString() const
{
    return fmt::format("{} ({})", _object ? _object->Name() : "no object", ShortTypeNameOf(*this));
}

bool Component::MayRun() const
{
    return _object && _object->_isActiveInScene && !_isGone;
}

void Component::Call(void (Component::*hook)())
{
    try {
        (this->*hook)();
    } catch (...) {
        Console::CaughtException(ToString());
    }
}

void Component::Create()
{
    if (_isCreated || _isGone)
        return;
    _isCreated = true;
    Call(&Component::OnCreate);
    FollowActivity();
}

void Component::FollowActivity()
{
    // _object comes last because it is still missing when a constructor calls SetEnabled.
    bool shouldRun = _isCreated && _isEnabled && !_isGone && _object->_isActiveInScene;
    if (shouldRun == _isRunning)
        return;
    // Set before the hook runs, so that a hook which calls SetEnabled compares with the new state
    // and does not run itself again.
    _isRunning = shouldRun;
    if (shouldRun)
        SceneLoop::Get().Enlist(*this);
    Call(shouldRun ? &Component::OnEnable : &Component::OnDisable);
}

void Component::Die()
{
    if (_isGone)
        return;
    // This comes first: it makes FollowActivity run OnDisable if that is due, and a hook that
    // causes another Die returns at once. Components that were not created skip the last two
    // hooks.
    _isGone = true;
    FollowActivity();
    StopAll();
    RenewLife(); // ends everything else that waits on its behalf
    if (_isCreated) {
        Call(&Component::OnReleaseResources);
        Call(&Component::OnDestroy);
    }
}

}
