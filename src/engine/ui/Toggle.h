#pragma once

#include "engine/ui/Widget.h"

namespace Engine {

// A switch that a tap turns over.
class Toggle : public Widget, public ClickHandler {
public:
    Event<bool> CHANGED;
    OPTIONAL(Graphic, mark); // seen only while it is on

    bool IsOn() const { return _isOn; }
    void SetOn(bool isOn); // tells when that changes it
    void SetSilently(bool isOn);
    void Click(); // also for what lies around it

    void OnPointerClick(PointerEvent&) override { Click(); }
    const std::vector<Property>& Properties() const override;

protected:
    void ShowState() override;

private:
    bool _isOn = false;
};

}
