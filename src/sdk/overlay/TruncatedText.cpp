/*
 * Shows as much of a text as its rectangle holds and ends it with the tail. The full text is kept,
 * so each new size cuts afresh from it and a wider field brings words back.
 */
#include "sdk/overlay/TruncatedText.h"

#include "base/Text.h"

namespace ZandorraSDK {

void TruncatedText::SetText(std::string_view text)
{
    _fullText = text;
    Shorten();
}

void TruncatedText::OnSizeChanged()
{
    Text::OnSizeChanged();
    Shorten();
}

void TruncatedText::Shorten()
{
    TextFormat& format = EditFormat();
    format.hasMarkup = format.isFitted = false;
    format.wraps = maxLines > 1 || checkHeight;
    if (Fits(_fullText))
        return Text::SetText(_fullText);

    auto beginning = [&](const auto& next) {
        return std::string(Trim(std::string_view(_fullText).substr(0, next.byte))) + tail;
    };
    const auto characters = TextLayout(_fullText, format, {}).Characters();
    // A binary search, which needs shorter beginnings to fit whenever longer ones do. If "Alex…"
    // of "Alexander" fits and "Alexa…" doesn't, `end` is the n, and the cut goes before the a in
    // front of it.
    auto end =
        std::ranges::partition_point(characters, [&](const auto& next) { return Fits(beginning(next)); });
    Text::SetText(end == characters.begin() ? tail : beginning(end[-1]));
}

bool TruncatedText::Fits(std::string_view text) const
{
    Vec2 room = RectOf(*this)->Size();
    TextLayout layout(text, Format(), {0, 0, room.x, room.y});
    const auto& lines = layout.Lines();
    bool hasRoom =
        checkHeight ? TextLayout::Measure(text, Format(), room.x).y <= room.y : std::ssize(lines) <= maxLines;
    return hasRoom && std::ranges::all_of(lines, [&](const auto& line) { return line.width <= room.x; });
}

}
