#pragma once

#include "engine/ui/PointerEvent.h"
#include "engine/ui/Text.h"

namespace ZandorraSDK {

// A text that [calls] a function where it is touched between [brackets]. It also <u>underlines</u> words and
// <s>strikes them through</s>.
class ActionText : public Text, public ClickHandler {
public:
    // The functions for the first pair of brackets, the second one and so on.
    std::vector<std::function<void()>> actions;

    void SetText(std::string_view text) override;

    // Sets a text in which brackets are only brackets. Words from `Mark` call one of the actions.
    void SetMarkedText(std::string_view text);
    static std::string Mark(size_t action, std::string_view words);

    void OnEnable() override;
    void OnPointerClick(PointerEvent& event) override;

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    struct Line {
        float height;       // above the baseline, in letters
        int32_t first, end; // characters, as the player sees them
    };
    void Draw(Mesh& mesh, const Line& line);

    std::vector<Line> _lines;
};

}
