#pragma once

#include "engine/ui/Graphic.h"

namespace Engine {

class TextLayout;

// Shows where the player writes, and what is selected.
class TextCursor : public Graphic {
public:
    TextCursor();

    // Adds a cursor below the text, and as large, so that both count from the same place.
    static Ref<TextCursor> AddTo(const Ref<SceneObject>& text);
    // Both are bytes of the text.
    void Show(const TextLayout& layout, size_t anchor, size_t caret);
    void Blink();

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    std::vector<Rect> _areas;
    bool _isSelection = false;
    double _shownAt = 0;
};

}
