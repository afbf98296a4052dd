/*
 * Works out how large objects want to be and carries out the layout of a tree. A change climbs in
 * MarkForRebuild to the outermost object whose layout depends on it, and LayoutLoop keeps that one
 * until it calls RebuildNow. For each axis this goes through the tree twice, measuring from the
 * children up and then applying from the parents down. X is finished before Y begins, so that
 * heights can follow from widths.
 */
#include "engine/ui/Layout.h"

#include "base/Console.h"
#include "engine/scene/Property.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LayoutLoop.h"

namespace Engine {

// --- What an element wants

void LayoutElement::Set(float& value, float wish)
{
    // The same wish written again marks nothing, so repeating it costs no layout.
    if (value == wish)
        return;
    value = wish;
    MarkForRebuild(RectOf(*this));
}
void LayoutElement::SetMinimum(Axis axis, float size)
{
    Set(_wishes[static_cast<int>(axis)].minimum, size);
}
void LayoutElement::SetPreferred(Axis axis, float size)
{
    Set(_wishes[static_cast<int>(axis)].preferred, size);
}
void LayoutElement::SetFlexible(Axis axis, float share)
{
    Set(_wishes[static_cast<int>(axis)].flexible, share);
}
void LayoutElement::SetIgnoresLayout(bool ignores)
{
    _ignores = ignores;
    MarkForRebuild(RectOf(*this));
}

void LayoutElement::OnEnable()
{
    MarkForRebuild(RectOf(*this));
}
void LayoutElement::OnDisable()
{
    MarkForRebuild(RectOf(*this));
}

const std::vector<Property>& LayoutElement::Properties() const
{
    static const auto properties = JoinProperties(Component::Properties(),
        {{"ignoresLayout", &LayoutElement::IgnoresLayout, &LayoutElement::SetIgnoresLayout}});
    return properties;
}

namespace {

// One part of a size, on which the sources of an object agree.
struct Decision {
    float size = 0;
    int32_t priority = std::numeric_limits<int32_t>::min();

    // A higher priority replaces what was heard, an equal one can only enlarge it, and a negative
    // wish isn't heard at all. After 30 at priority 0, a -1 at priority 1 leaves 30 standing,
    // while a 20 at priority 1 makes it 20.
    void Hear(float wish, int32_t wishPriority)
    {
        if (wish < 0 || wishPriority < priority)
            return;
        size = wishPriority > priority ? wish : std::max(size, wish);
        priority = wishPriority;
    }
};

}

LayoutSize WishedSizeOf(const SceneObject& object, Axis axis)
{
    // The three parts are decided separately, so a source that gives only a minimum leaves the
    // preferred size to the others.
    Decision minimum, preferred, flexible;
    for (Component* component : object.Components()) {
        auto* source = dynamic_cast<LayoutSource*>(component);
        if (!source || !component->IsEnabled())
            continue;
        LayoutSize wish = source->WishedSize(axis);
        minimum.Hear(wish.minimum, source->LayoutPriority());
        preferred.Hear(wish.preferred, source->LayoutPriority());
        flexible.Hear(wish.flexible, source->LayoutPriority());
    }
    return {minimum.size, std::max(preferred.size, minimum.size), flexible.size};
}

// --- The passes, in which the game's own layouts may add and remove things

// Visits the object's own parts of this kind that are at work.
template <class Part, class Visitor> static void ForEachPart(const SceneObject& object, Visitor visit)
{
    // Counts by index and asks for the size each time, because a visit may add or remove
    // components, which would break an iterator. What one part throws is reported and the next
    // part still gets its turn.
    for (size_t i = 0; i < object.Components().size(); ++i) {
        Component* component = object.Components()[i];
        try {
            auto* part = component->IsActiveAndEnabled() ? dynamic_cast<Part*>(component) : nullptr;
            if (part)
                visit(*part);
        } catch (...) {
            Console::CaughtException(component->ToString());
        }
    }
}

static bool TakesPart(const SceneObject& object)
{
    return object.IsActiveInScene() && !object.IsDestroyed();
}

static void MeasureBelow(const SceneObject& object, Axis axis)
{
    if (!TakesPart(object))
        return;
    for (size_t i = 0; i < object.Children().size(); ++i)
        MeasureBelow(*object.Children()[i], axis);
    ForEachPart<LayoutSource>(object, [&](LayoutSource& source) { source.Measure(axis); });
}

static void ApplyBelow(const SceneObject& object, Axis axis)
{
    if (!TakesPart(object))
        return;
    for (bool ownSize : {true, false}) {
        ForEachPart<LayoutController>(object, [&](LayoutController& controller) {
            if (controller.SetsOwnSize() == ownSize)
                controller.ApplyLayout(axis);
        });
    }
    for (size_t i = 0; i < object.Children().size(); ++i)
        ApplyBelow(*object.Children()[i], axis);
}

void RebuildNow(const Ref<LayoutRect>& rect)
{
    if (!rect)
        return;
    for (Axis axis : {Axis::X, Axis::Y}) {
        MeasureBelow(*rect->Object(), axis);
        ApplyBelow(*rect->Object(), axis);
    }
}

static bool HasController(const SceneObject& object)
{
    bool has = false;
    ForEachPart<LayoutController>(object, [&](LayoutController&) { has = true; });
    return has;
}

static bool PlacesChildren(const SceneObject& object)
{
    bool places = false;
    ForEachPart<LayoutController>(
        object, [&](LayoutController& controller) { places |= !controller.SetsOwnSize(); });
    return places;
}

void MarkForRebuild(const Ref<LayoutRect>& rect)
{
    if (!rect || !rect->Object())
        return;
    // If a text stands in a row and the row in a column, the column is marked, since the text's
    // new size can move everything in both. The climb ends at the first parent without an active
    // controller that places children.
    SceneObject* root = rect->Object().Get();
    while (root->Parent() && PlacesChildren(*root->Parent()))
        root = root->Parent().Get();
    if (HasController(*root))
        LayoutLoop::Get().Mark(RectOf(*root));
}

}
