#pragma once

#include "engine/ui/Widget.h"

namespace Engine {

enum class SliderDirection : uint8_t { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// A value between two ends. The fill covers the way up to it, the handle stands at its place; both follow by
// their anchors.
class Slider : public Widget, public DragHandler {
public:
    Event<float> CHANGED;
    OPTIONAL(LayoutRect, fill);
    OPTIONAL(LayoutRect, handle);

    float Value() const { return _value; }
    void SetValue(float value) { Set(value, true); }
    void SetSilently(float value) { Set(value, false); }

    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max);
    SliderDirection Direction() const { return _direction; }
    void SetDirection(SliderDirection direction);

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

    void OnEnable() override;
    const std::vector<Property>& Properties() const override;

protected:
    // All changes come through here, also the player's. What is no number counts as the minimum.
    virtual void Set(float value, bool tells);
    // How much of the way the handle covers.
    virtual float HandleSize() const { return 0; }
    void PlaceParts();

private:
    float HandleStart() const; // in parts of the way
    float PartAt(const Vec2& screenPoint) const;
    void Place(const Ref<LayoutRect>& rect, float from, float to) const;

    float _value = 0;
    float _min = 0, _max = 1;
    SliderDirection _direction = SliderDirection::LeftToRight;
    float _grip = 0; // from the handle's beginning to the finger, in parts of the way
};

// Shows which part of something long is seen: the handle is as large as that part.
class Scrollbar : public Slider {
public:
    float Size() const { return _size; }
    void SetSize(float size);

protected:
    float HandleSize() const override { return _size; }

private:
    float _size = 0.2f;
};

}
