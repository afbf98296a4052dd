/*
 * Hands the glyphs of a text in space to the painter, with its world matrix and outline, and
 * offers its text, colour and size as properties.
 */
#include "engine/ui/WorldText.h"

#include "engine/render/SolidPainter.h"
#include "engine/scene/Property.h"

namespace Engine {

void WorldText::SetColor(const Color& color)
{
    // TextColor returns this field, so it is set before the refresh.
    _color = color;
    RefreshColor();
}

void WorldText::AddTo(SolidPainter& painter) const
{
    painter.Add(ShownGlyphs(), GetTransform()->ToWorldMatrix(), Outline());
}

const std::vector<Property>& WorldText::Properties() const
{
    static const auto properties =
        JoinProperties(Visual::Properties(), {
                                                 {"text", &WorldText::GetText, &WorldText::SetText},
                                                 {"color", &WorldText::GetColor, &WorldText::SetColor},
                                                 {"fontSize", &WorldText::FontSize, &WorldText::SetFontSize},
                                             });
    return properties;
}

}
