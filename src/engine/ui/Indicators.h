#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Fields.h"

namespace Engine {

class Image;
class Text;

using WriteNumber = std::function<std::string(int64_t value)>;
std::string WriteInFull(int64_t value); // 1,234,567

// Counts up or down in a text. A new text or count ends the running one.
Tween CountIn(const Ref<Text>& text, int64_t from, int64_t to, float seconds, WriteNumber write);

// A number that counts up or down to its new value.
class Counter : public Component {
public:
    OPTIONAL(Image, icon);
    SLOT(Text, number);
    WriteNumber write = WriteInFull;

    int64_t Value() const { return _value; }
    void SetValue(int64_t value); // at once
    void CountTo(int64_t value);

private:
    int64_t _value = 0;
};

// How far something has come, with the numbers on it. Whatever has begun can be seen, and nothing looks
// complete before it is.
class ProgressBar : public Component {
public:
    SLOT(Image, fill);
    SLOT(Text, number);

    void Show(int64_t value, int64_t goal); // "37 / 60"
    void ShowPart(float part, std::string_view words);
    // The words stay as they are.
    void SetPart(float part);
    Tween MoveTo(float part, float seconds);

    void OnSizeChanged() override;

private:
    void ShowFill();

    float _part = 0;
};

// Tells how many things wait behind a button, and is only seen when there are some.
class Badge : public Component {
public:
    SLOT(Text, number);

    void Show(int32_t count); // below 0 there are some, but nobody knows how many
};

}
