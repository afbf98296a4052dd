#pragma once

#include "engine/ui/PointerEvent.h"
#include "engine/ui/Text.h"

namespace ZandorraSDK {

// A text that [calls] a function where it is touched between [brackets].
class ActionText : public Text, public ClickHandler {
public:
    // For the first pair of brackets, the second one and so on.
    std::vector<std::function<void()>> actions;

    void SetText(std::string_view text) override;

    void OnEnable() override;
    void OnPointerClick(PointerEvent& event) override;
};

}
