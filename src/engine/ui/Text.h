#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/TextContent.h"

namespace Engine {

// A text on a canvas.
class Text : public Graphic, public LayoutSource, public TextContent {
public:
    // Falls below the letters, so that white ones can be read on colours.
    void SetShadow(float distance);

    // The target of the link at this place of the screen.
    std::optional<std::string_view> FindLink(const Vec2& screenPoint);
    // How many pixels of the screen one of the text's own units has.
    float PixelsPerUnit() const;

    void OnEnable() override;
    void OnSizeChanged() override;
    LayoutSize WishedSize(Axis axis) const override;
    const std::vector<Property>& Properties() const override;

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    Rect TextRect() const override { return RectOf(*this)->GetRect(); }
    Color TextColor() const override { return GetColor().WithAlpha(1); }
    bool IsShown() const override { return IsActiveAndEnabled(); }
    void OnTextChanged() override;
    void OnLookChanged() override { MarkDirty(); }

    float _shadow = 0;

    // The room that the text wants, kept until the text changes, because layouts ask often.
    struct Wish {
        float room = std::numeric_limits<float>::quiet_NaN(); // the width for which it holds
        float size = 0;
    };
    mutable Wish _wishes[2];
};

}
