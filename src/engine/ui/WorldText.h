/*
 * Joins the content of a text with a visual in space: the private overrides answer with its
 * rectangle, its colour and whether it is shown, and AddTo passes the glyphs on to a painter.
 */
#pragma once

#include "engine/scene/Visual.h"
#include "engine/ui/LayoutRect.h"
#include "engine/ui/TextContent.h"

namespace Engine {

// A text that stands in space. Its sizes are units of the world.
class WorldText : public Visual, public TextContent {
public:
    using Needs = LayoutRect;

    Color GetColor() const { return _color; }
    void SetColor(const Color& color);
    float Alpha() const { return _color.a; }
    // Goes through SetColor, so a fade also refreshes the colour of the text.
    void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }

    void OnEnable() override { Enlist(); }
    void OnSizeChanged() override { Enlist(); }
    void AddTo(SolidPainter& painter) const override;
    const std::vector<Property>& Properties() const override;

private:
    Rect TextRect() const override { return RectOf(*this)->GetRect(); }
    Color TextColor() const override { return _color; }
    bool IsShown() const override { return IsActiveAndEnabled(); }
    void OnTextChanged() override {}
    void OnLookChanged() override {}

    Color _color;
};

}
