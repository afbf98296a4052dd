#include "engine/ui/Text.h"

#include "base/Utf8.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/Property.h"
#include "engine/ui/Canvas.h"

namespace Engine {

void Text::OnEnable()
{
    Enlist();
}

void Text::OnSizeChanged()
{
    Enlist();
}

void Text::OnTextChanged()
{
    _wishes[0] = _wishes[1] = {};
    if (Object())
        MarkForRebuild(RectOf(*this));
}

LayoutSize Text::WishedSize(Axis axis) const
{
    int i = static_cast<int>(axis);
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
    Layout();
    RefreshColor();
    mesh.glyphs = ShownGlyphs();
    mesh.outline = Outline();
    mesh.shadow = _shadow;
    AddIcons(mesh);
}

// An icon without a picture is a coloured dot with its symbol.
static void AddIcon(Mesh& mesh, const Rect& rect, const Sprite& icon)
{
    if (icon.texture) {
        Vec2 size(icon.texture->Width(), icon.texture->Height());
        Paint paint;
        paint.source = Rect::Between(icon.rect.Min() / size, icon.rect.Max() / size);
        mesh.areas.push_back({{.rect = rect}, paint, icon.texture});
        return;
    }

    mesh.areas.push_back({{.rect = rect, .radius = rect.width / 2}, icon.tileColor.WithAlpha(1)});
    if (Utf16Length(icon.caption) > 2)
        return;
    const Font& font = Font::Title();
    float size = rect.width * 0.7f;
    Vec2 start = rect.Center() - Vec2(font.Width(icon.caption), font.Ascent() - font.Descent()) * size / 2.f;
    for (const Glyph& glyph : font.Line(icon.caption, size, start, {}))
        mesh.glyphs.push_back(glyph);
}

void Text::AddIcons(Mesh& mesh)
{
    const auto& characters = Layout().Characters();
    const Ref<IconTable>& table = icons ? icons : sharedIcons;
    for (size_t i = 0; table && i < characters.size(); ++i) {
        auto number = static_cast<size_t>(characters[i].sprite);
        if (characters[i].sprite < 0 || number >= table->icons.size() || !table->icons[number])
            continue;
        const Glyph& place = mesh.glyphs[i];
        AddIcon(mesh, Rect::Between(place.corners[0], place.corners[2]), *table->icons[number]);
    }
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
