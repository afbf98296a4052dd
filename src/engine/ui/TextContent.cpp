/*
 * Holds a text with its format and lays it out late. Setters mark it as outdated and put it on a
 * shared list, which UpdateAll works off; whoever needs the result earlier calls Layout, which
 * does the work at once if text or box have changed. A new layout gets its icons and color, then
 * goes to OnLaidOut and at last to TEXT_CHANGED.
 */
#include "engine/ui/TextContent.h"

namespace Engine {

static std::vector<Ref<TextContent>> outdatedTexts;

// A tag lies on one line.
static std::string WithoutTags(std::string_view text)
{
    std::string words;
    for (size_t begin = text.find('<'); begin != text.npos; begin = text.find('<')) {
        size_t end = std::min(text.find_first_of(">\n", begin), text.size());
        // "a<b>c" becomes "ac", while "1 < 2" stays whole, since no bracket closes on that line.
        bool isTag = end < text.size() && text[end] == '>';
        words += text.substr(0, isTag ? begin : end);
        text.remove_prefix(isTag ? end + 1 : end);
    }
    return words.append(text);
}

void TextContent::SetText(std::string_view text)
{
    // Counted before the comparison, so that setting the same text shows too.
    ++_timesSet;
    // Declared out here because the view points into it until the end of the method.
    std::string words;
    if (removeTags)
        text = words = WithoutTags(text);
    if (text == _text)
        return;
    _text = text;
    Invalidate();
    OnTextChanged();
}

TextFormat& TextContent::EditFormat()
{
    // Marked before the caller writes, which works because the layout comes later. A write after
    // that layout would go unnoticed.
    Invalidate();
    OnTextChanged();
    return _format;
}

void TextContent::SetFontSize(float size)
{
    if (size != _format.size)
        EditFormat().size = size;
}

void TextContent::SetFitted(bool isFitted)
{
    if (isFitted == _format.isFitted)
        return;
    if (isFitted) {
        EditFormat().isFitted = true;
        return;
    }
    // Asked while the text is still fitted, as this may have to find the size first.
    _format.size = Layout().FontSize(); // which looks the same
    _format.isFitted = false;
    OnTextChanged();
}

void TextContent::SetMargins(const Vec4& margins)
{
    if (margins == _margins)
        return;
    _margins = margins;
    Invalidate();
    OnTextChanged();
}

void TextContent::SetOutline(const TextOutline& outline)
{
    _outline = outline;
    OnLookChanged();
}

void TextContent::SetIcons(const Ref<IconTable>& icons)
{
    _icons = icons;
    Invalidate();
}

void TextContent::Invalidate()
{
    // Only the first change enlists. A hidden text drops off the list but stays outdated, so it
    // has to be enlisted again when it is shown.
    if (!std::exchange(_isOutdated, true))
        Enlist();
    OnLookChanged();
}

void TextContent::Enlist()
{
    outdatedTexts.push_back(this);
}

void TextContent::UpdateAll()
{
    // The list is taken out first: texts that handlers enlist meanwhile wait for the next call and
    // don't disturb the loop. One that is listed twice costs little, as its second Layout returns
    // at once.
    for (const Ref<TextContent>& text : std::exchange(outdatedTexts, {})) {
        if (text && text->IsShown())
            text->Layout();
    }
}

void TextContent::Reset()
{
    TEXT_CHANGED.Clear();
    sharedIcons = nullptr;
    outdatedTexts.clear();
}

Rect TextContent::Box() const
{
    Rect rect = TextRect();
    // The origin is at the bottom, so the lower margin raises y. From 200 by 100, margins of 10,
    // 5, 20, 15 leave 170 by 80.
    return {rect.x + _margins.x, rect.y + _margins.w, rect.width - _margins.x - _margins.z,
        rect.height - _margins.y - _margins.w};
}

const TextLayout& TextContent::Layout()
{
    Rect box = Box();
    if (!_isOutdated && box == _box)
        return _layout;
    // Cleared before the handlers run, so that a call of Layout from them returns this layout, and
    // a change by them counts as a new one.
    _isOutdated = false;
    _box = box;
    _layout = TextLayout(_text, _format, box);
    AddIcons();
    RefreshColor();
    // An error in an override is reported, and the listeners are still told.
    try {
        OnLaidOut(_layout.EditGlyphs());
    } catch (...) {
        Console::CaughtException("text layout");
    }
    TEXT_CHANGED.Invoke(*this);
    return _layout;
}

void TextContent::AddIcons()
{
    const Ref<IconTable>& table = _icons ? _icons : sharedIcons;
    const auto& characters = _layout.Characters();
    for (size_t i = 0; table && i < characters.size(); ++i) {
        auto number = static_cast<size_t>(characters[i].sprite); // most have none, which is beyond all icons
        if (number >= table->icons.size() || !table->icons[number])
            continue;
        Glyph& glyph = _layout.EditGlyphs()[i];
        glyph.font = nullptr;
        glyph.icon = table->icons[number];
    }
}

Vec2 TextContent::PreferredSize(std::string_view text, float width) const
{
    Vec2 margins(_margins.x + _margins.z, _margins.y + _margins.w);
    // The margins narrow the room for the lines and are added to the result again.
    return TextLayout::Measure(text, _format, width - margins.x) + margins;
}

}
