#pragma once

#include "base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {

// A text box of the phone itself, laid over an input field. Here that field does the typing, so the box only
// keeps what it is told, and its keyboard takes no room.
class NativeTextBox : public Component {
public:
    static constexpr float keyboardHeight = 0;

    std::string text;
    bool isFocused = false;
    Event<bool> FOCUS_CHANGED;
};

}
