/*
 * Joins the shared text layout to a canvas: it answers layouts with the size the text wants,
 * enlists the text for the frame's update and hands the finished glyphs to the mesh.
 */
#include "engine/ui/Text.h"

#include "engine/scene/Property.h"
#include "engine/ui/Canvas.h"

namespace Engine {

void Text::OnEnable()
{
    Enlist();
}

void Text::OnSizeChanged()
{
    // The text isn't marked as outdated here; Layout notices the new size by comparing boxes.
    Enlist();
}

void Text::OnTextChanged()
{
    // The default room is NaN, which equals nothing, so the next question measures anew.
    _wishes[0] = _wishes[1] = {};
    if (Object())
        MarkForRebuild(RectOf(*this));
}

LayoutSize Text::WishedSize(Axis axis) const
{
    int i = static_cast<int>(axis);
    // The width is asked for as if there were endless room, the height for the width that the
    // rectangle has now. A new width therefore makes the kept height invalid.
    float room = axis == Axis::X ? std::numeric_limits<float>::infinity() : TextRect().width;
    if (_wishes[i].room != room)
        _wishes[i] = {room, PreferredSize(GetText(), room)[i]};
    return {0, _wishes[i].size};
}

void Text::SetShadow(float distance)
{
    _shadow = distance;
    MarkDirty();
}

std::optional<std::string_view> Text::FindLink(const Vec2& screenPoint)
{
    return Layout().FindLink(RectOf(*this)->ScreenToLocal(screenPoint));
}

float Text::PixelsPerUnit() const
{
    return UiCamera()->PixelsPerUnit(1) * GetTransform()->WorldScale().y;
}

void Text::BuildMesh(Mesh& mesh)
{
    // Brings the glyphs up to date before they are taken. The color is set apart from that, as it
    // can change without a new layout.
    Layout();
    RefreshColor();
    mesh.glyphs = ShownGlyphs();
    mesh.outline = Outline();
    mesh.shadow = _shadow;
}

const std::vector<Property>& Text::Properties() const
{
    static const auto properties =
        JoinProperties(Graphic::Properties(), {
                                                  {"text", &Text::GetText, &Text::SetText},
                                                  {"fontSize", &Text::FontSize, &Text::SetFontSize},
                                                  {"fitted", &Text::IsFitted, &Text::SetFitted},
                                                  {"margins", &Text::Margins, &Text::SetMargins},
                                              });
    return properties;
}

}
