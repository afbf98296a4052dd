#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"

namespace Engine {
class Build;
}

namespace ZandorraSDK {

// Six digits, each in a box of its own.
class CodeInputField : public InputField {
public:
    SLOTS(Image, boxes, 6);
    SLOTS(Text, digits, 6);

    bool IsCodeValid() const;
    uint32_t GetCode() const; // of a valid one

    // Typing goes on at the end. In a code that is complete it begins anew.
    void TakeDigits();

    void OnCreate() override;
    void OnEnable() override;
    void RefreshLabel() override;
    void OnPointerClick(PointerEvent& event) override;
    void OnPause(bool isPaused) override;
};

// Builds the boxes for the digits.
void BuildCodeBoxes(Build& b);

}
