#pragma once

#include "engine/scene/Component.h"
#include "framework/Manager.h"
#include "ui/core/UILinkKey.h"

namespace Game {

// Finds things on the screen. A mediator links the parts of its view that others look for; a link ends with
// its part, or when a newer one takes its place.
class UILinkStorageManager : public Manager {
public:
    void Link(UILinkKey key, Ref<Component> component) { _links[key] = component; }

    bool HasKey(UILinkKey key) const { return bool(GetComponent(key)); }

    // None until it is linked, and for a component of another class.
    template <class T = Component> Ref<T> GetComponent(UILinkKey key) const
    {
        auto found = _links.find(key);
        return found == _links.end() ? nullptr : dynamic_cast<T*>(found->second.Get());
    }

private:
    std::map<UILinkKey, Ref<Component>> _links;
};

}
