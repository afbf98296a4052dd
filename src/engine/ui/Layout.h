#pragma once

#include "engine/ui/LayoutRect.h"

namespace Engine {

// The size that a part of a layout wants along one axis. Below 0, any size will do.
struct LayoutSize {
    float minimum = 0;
    float preferred = 0;
    float flexible = 0; // its share of what is left over
};

// Anything on an object that tells how large the object wants to be. Where several do, the one with the
// highest priority decides, and among equals the largest wish.
class LayoutSource {
public:
    virtual ~LayoutSource() = default;

    // Reckons what is needed for the answer below. Children come before their parents.
    virtual void Measure(Axis axis) {}
    // X is asked first. When Y is asked, the width has been set.
    virtual LayoutSize WishedSize(Axis axis) const = 0;
    virtual int32_t LayoutPriority() const { return 0; }
    // Whether groups pass over the object.
    virtual bool IgnoresLayout() const { return false; }
};

// Anything that sets sizes or places, of its own object or of the children.
class LayoutController {
public:
    virtual ~LayoutController() = default;

    // Parents come before their children. X is done for all before Y begins.
    virtual void ApplyLayout(Axis axis) = 0;
    // Whether it sets its own size. Those who do come before those who place children.
    virtual bool SetsOwnSize() const { return false; }
};

// A wish written down. What is below 0 is left to the others on the object.
class LayoutElement : public Component, public LayoutSource {
public:
    using Needs = LayoutRect;

    void SetMinimum(Axis axis, float size);
    void SetPreferred(Axis axis, float size);
    void SetFlexible(Axis axis, float share);
    void SetIgnoresLayout(bool ignores);

    LayoutSize WishedSize(Axis axis) const override { return _wishes[static_cast<int>(axis)]; }
    int32_t LayoutPriority() const override { return 1; }
    bool IgnoresLayout() const override { return _ignores; }

    void OnEnable() override;
    void OnDisable() override;
    const std::vector<Property>& Properties() const override;

private:
    void Set(float& value, float wish);

    LayoutSize _wishes[2]{{-1, -1, -1}, {-1, -1, -1}};
    bool _ignores = false;
};

// The wishes of all sources on the object together; none is below 0, and the preferred size is at least the
// minimum.
LayoutSize WishedSizeOf(const SceneObject& object, Axis axis);

// Lays out the rectangle and all below it, within the call.
void RebuildNow(const Ref<LayoutRect>& rect);
// The same later in the frame, together with the groups above that depend on it.
void MarkForRebuild(const Ref<LayoutRect>& rect);

}
