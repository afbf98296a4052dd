/*
 * Gives tests a canvas that can be touched, a manual runtime and a driver that passes frames and
 * taps the screen. Add puts an object with a placed rect on the canvas or under another parent,
 * and ScreenPointOf tells where to tap it. Derived fixtures can call Add in their member
 * initialisers, as the members here are ready by then.
 */
#pragma once

#include "engine/Runtime.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"

namespace Engine {

// A canvas to put widgets on, and a finger to press them.
class UiTest : public testing::Test {
protected:
    // Placed from the middle of its parent.
    Ref<Graphic> AddGraphic(
        const std::string& name, Vec2 position, Vec2 size, const Ref<SceneObject>& parent = nullptr)
    {
        return Add<Graphic>(name, position, size, parent);
    }

    // The rect is added and placed first, so GetOrAdd returns that same rect when T is LayoutRect
    // instead of adding a second.
    template <class T>
    Ref<T> Add(const std::string& name, Vec2 position, Vec2 size, const Ref<SceneObject>& parent = nullptr)
    {
        Ref<SceneObject> object = SceneObject::Create(name, parent ? parent : canvas->Object());
        Ref<LayoutRect> rect = object->Add<LayoutRect>();
        rect->SetAnchoredPosition(position);
        rect->SetSizeDelta(size);
        return object->GetOrAdd<T>();
    }

    static Vec2 ScreenPointOf(const Component& component)
    {
        return UiToScreen(component.GetTransform()->Position());
    }

    // Declared first, so it exists before the objects below are created and is destroyed after
    // them.
    Runtime runtime{{.manual = true}};
    TestDriver driver{runtime};
    Ref<Canvas> canvas = MakeCanvas();
    Ref<EventSystem> events = SceneObject::Create("events")->Add<EventSystem>();

private:
    static Ref<Canvas> MakeCanvas()
    {
        // Adding a Toucher brings a Canvas along on the same object.
        auto toucher = SceneObject::Create("canvas")->Add<Toucher>();
        return toucher->Object()->Get<Canvas>();
    }
};

}
