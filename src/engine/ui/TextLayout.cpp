/*
 * Turns a text into placed glyphs. The constructor reads the characters, breaks them into lines,
 * balances and aligns the lines and places the glyphs, in this order, because each step works on
 * what the one before left in the shared lists. BreakLines starts anew on every call, so Fit and
 * Balance use it to try sizes and widths; the last call decides what stays. Align shifts the
 * characters by their line's offset and so may run only once, after the last break. The questions
 * about cursors and links read these final places.
 */
#include "engine/ui/TextLayout.h"

#include "base/Utf8.h"

namespace Engine {

// Icons are squares, as large as emoji.
static constexpr char32_t iconRoom = U'🎲';

static bool IsBlank(char32_t character)
{
    // These three spaces forbid a break, so they count as part of the word: a number and its unit
    // joined by 00A0 move to the next line together.
    constexpr std::u32string_view joining = U"\u00A0\u2007\u202F";
    return character == '\t' ||
           (KindOf(character) == CharacterKind::Space && joining.find(character) == joining.npos);
}

static bool IsInvisible(char32_t character)
{
    // Printable ASCII is answered here, without a walk through the ranges.
    if (character >= ' ' && character < 0x7F)
        return false;
    // Control characters, and marks that choose a direction, a look or a place to break.
    static constexpr std::pair<char32_t, char32_t> ranges[] = {{0, 0x1F}, {0x7F, 0x9F}, {0xAD, 0xAD},
        {0x61C, 0x61C}, {0x180B, 0x180E}, {0x200B, 0x200F}, {0x2028, 0x202E}, {0x2060, 0x206F},
        {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xE0000, 0xE0FFF}};
    return std::ranges::any_of(
        ranges, [&](auto range) { return character >= range.first && character <= range.second; });
}

// Chinese and Japanese are written without spaces.
static bool HasNoSpaces(char32_t character)
{
    static constexpr std::pair<char32_t, char32_t> ranges[] = {
        {0x3001, 0x30FF}, {0x3400, 0x9FFF}, {0xFF01, 0xFF9F}, {0x20000, 0x3FFFF}};
    // Everything up to the wide space 3000 lies below the ranges, so Latin text is answered by one
    // comparison.
    return character > 0x3000 && std::ranges::any_of(ranges, [&](auto range) {
        return character >= range.first && character <= range.second;
    });
}

// Whether a line may break within a word. Some signs never begin a line, others never end one.
static bool MayBreakBetween(char32_t character, char32_t next)
{
    constexpr std::u32string_view neverFirst =
        U"、。，．・：；？！ー々」』】〉》）ぁぃぅぇぉっゃゅょァィゥェォッャュョ.,!?)";
    constexpr std::u32string_view neverLast = U"「『【〈《（(";
    // Thai has no spaces either. There these vowels begin a syllable, and translators mark words with a 200B.
    bool isBetweenSyllables = (next >= 0xE40 && next <= 0xE44) || character == 0x200B;
    // The place must allow a break and both signs must agree: 日本 may part in the middle, but 本。
    // may not, as the full stop would begin a line. Two Latin letters already fail the first
    // condition.
    return (isBetweenSyllables || HasNoSpaces(character) || HasNoSpaces(next)) &&
           neverFirst.find(next) == neverFirst.npos && neverLast.find(character) == neverLast.npos;
}

static const Font& FontOf(const MarkedCharacter& character, const TextFormat& format)
{
    // The format's font is not null here: without one, Read leaves no characters to ask about.
    return character.isBold ? Font::Title() : *format.font;
}

static float SizeOf(const MarkedCharacter& character, float textSize)
{
    // A fixed size does not shrink while Fit tries smaller ones. A scale follows the text: 0.5 in
    // a text of 36 gives 18.
    return character.fixedSize > 0 ? character.fixedSize : character.scale * textSize;
}

static float WidthOf(const MarkedCharacter& character, const TextFormat& format, float size)
{
    // A tab is a control character and would get no width below, so it is first replaced by a
    // space.
    char32_t shown = character.character == '\t' ? U' ' : character.character;
    if (character.sprite >= 0)
        shown = iconRoom;
    if (IsInvisible(shown))
        return 0;
    return FontOf(character, format).Advance(shown) * size;
}

TextLayout::TextLayout(std::string_view text, const TextFormat& format, const Rect& box)
{
    Read(text, format);
    if (format.isFitted)
        Fit(format, box.Size());
    else
        BreakLines(format, format.size, box.width);
    Balance(format, box.width);
    Align(format, box);
    PlaceGlyphs(format);
}

Vec2 TextLayout::Measure(std::string_view text, const TextFormat& format, float width)
{
    // With the default, infinite width only the line breaks in the text end a line.
    TextLayout layout;
    layout.Read(text, format);
    layout.BreakLines(format, format.isFitted ? format.maxSize : format.size, width);
    return layout._extent;
}

void TextLayout::Read(std::string_view text, const TextFormat& format)
{
    // The list stays empty, and BreakLines still makes one empty line.
    if (!format.font)
        return;
    MarkedText marked = format.hasMarkup ? MarkedText::Read(text) : MarkedText::Plain(text);
    _links = std::move(marked.links);
    _characters.reserve(marked.characters.size());
    for (const MarkedCharacter& character : marked.characters)
        _characters.push_back({character});
}

void TextLayout::Fit(const TextFormat& format, Vec2 room)
{
    // Each try overwrites the lines, the size and the extent.
    auto fits = [&](float size) { return BreakLines(format, size, room.x) && _extent.y <= room.y; };
    if (fits(format.maxSize))
        return;

    // The smallest size is taken without a test, so a text too long even for that runs over its
    // box. Between 18 and 72 the first try is 45, and eight halvings leave a gap of 54 / 256,
    // about 0.2.
    float fitting = format.minSize, tooLarge = format.maxSize;
    for (int32_t halvings = 0; halvings < 8; ++halvings) {
        float middle = (fitting + tooLarge) / 2;
        (fits(middle) ? fitting : tooLarge) = middle;
    }
    // The last try may have been too large, so the lines are made once more at the size that fits.
    BreakLines(format, fitting, room.x);
}

// Leaves no word alone below a full line: a text in the middle of its room gets as narrow as it can without a
// further line.
void TextLayout::Balance(const TextFormat& format, float width)
{
    size_t lines = _lines.size();
    if (lines < 2 || (format.alignment.x != 0.5f && format.alignment.y != 0.5f))
        return;
    float tooNarrow = 0, room = std::min(_extent.x, width); // a last blank may lie outside
    // Looks for the narrowest width with the same number of lines and no further cut word. A text
    // 300 wide tries 150 first; if that takes another line, 225 comes next.
    for (int32_t halvings = 0; halvings < 8; ++halvings) {
        float middle = (tooNarrow + room) / 2;
        bool fits = BreakLines(format, _size, middle) && _lines.size() == lines;
        (fits ? room : tooNarrow) = middle;
    }
    BreakLines(format, _size, room);
}

bool TextLayout::BreakLines(const TextFormat& format, float size, float room)
{
    _size = size;
    _extent = {};
    _lines.clear();
    room += size / 1000; // a text fits into the width that was measured for it

    bool isEachWordWhole = true;
    float x = 0;
    int32_t count = static_cast<int32_t>(_characters.size());
    int32_t lineStart = 0, wordStart = 0;
    for (int32_t i = 0; i < count; ++i) {
        Character& character = _characters[i];
        bool isBlank = IsBlank(character.character);
        character.left = x;
        character.width = WidthOf(character, format, SizeOf(character, size));
        x += character.width;
        // The first character of a line has no neighbour there, so it is not compared with the one
        // before.
        if (i > lineStart && MayBreakBetween(_characters[i - 1].character, character.character))
            wordStart = i;

        if (character.character == '\n') {
            // The line break is counted into the line it ends, and has no width because it is
            // invisible.
            EndLine(format, i + 1, false);
        } else if (format.wraps && x > room && !isBlank && i > lineStart) {
            // Without a place to break since the line began, the word is cut at this character.
            // Otherwise the whole word moves down and is measured again from zero. With letters
            // and blanks 10 wide and a room of 45, "ab cd" overflows at d; i goes back to 2 and
            // the next line begins with c at 3. As i lies behind lineStart, a line keeps at least
            // one character and the loop ends even in a tiny room.
            bool cutsWord = wordStart == lineStart;
            isEachWordWhole &= !cutsWord;
            i = (cutsWord ? i : wordStart) - 1; // the next line begins behind it
            EndLine(format, i + 1, true);
        } else {
            // Blanks may hang over the edge without breaking the line; the next word starts behind
            // them.
            if (isBlank)
                wordStart = i + 1;
            continue;
        }
        x = 0;
        lineStart = wordStart = i + 1;
    }
    // Also makes the one line of an empty text, and the empty one behind a final line break.
    EndLine(format, count, false);
    return isEachWordWhole && _extent.x <= room;
}

void TextLayout::EndLine(const TextFormat& format, int32_t end, bool isBroken)
{
    Line line{.first = _lines.empty() ? 0 : _lines.back().end, .end = end};
    const Font& font = format.font ? *format.font : Font::Sentence();
    for (int32_t i = line.first; i < end; ++i) {
        // Bold characters count with the format's font here too, though they are drawn in another.
        float size = SizeOf(_characters[i], _size);
        line.ascent = std::max(line.ascent, font.Ascent() * size);
        line.descent = std::max(line.descent, font.Descent() * size);
        _characters[i].line = static_cast<int32_t>(_lines.size());
    }
    // An empty line gets the height of the text size, so that a cursor in it can be seen.
    if (line.first == end) {
        line.ascent = font.Ascent() * _size;
        line.descent = font.Descent() * _size;
    }

    int32_t last = end - 1; // blanks at which a line is broken take no room
    // Blanks before a line break or at the text's end keep their width, so the cursor moves on
    // while the player types them.
    while (isBroken && last > line.first && IsBlank(_characters[last].character))
        --last;
    if (last >= line.first)
        line.width = _characters[last].left + _characters[last].width;

    _extent = {std::max(_extent.x, line.width), _extent.y + line.Height()};
    _lines.push_back(line);
}

void TextLayout::Align(const TextFormat& format, const Rect& box)
{
    // With y pointing up, a box 100 high and a text of 40 leave 60: alignment 1 starts at the
    // upper edge, 0.5 lies 30 lower and 0 lies 60 lower.
    float top = box.Max().y - (box.height - _extent.y) * (1 - format.alignment.y);
    for (Line& line : _lines) {
        line.left = box.x + (box.width - line.width) * format.alignment.x;
        line.baseline = top - line.ascent;
        top -= line.Height();
        for (int32_t i = line.first; i < line.end; ++i)
            _characters[i].left += line.left;
    }
}

void TextLayout::PlaceGlyphs(const TextFormat& format)
{
    _glyphs.reserve(_characters.size());
    for (const Character& character : _characters) {
        float size = SizeOf(character, _size);
        Vec2 place{character.left, _lines[character.line].baseline};
        // Characters without ink still get the glyph of a space, so that glyph i belongs to
        // character i, as SetColor expects.
        bool hasInk = character.sprite < 0 && !IsInvisible(character.character);
        Glyph& glyph = _glyphs.emplace_back(
            FontOf(character, format).Place(hasInk ? character.character : U' ', size, place, {}));
        if (character.sprite >= 0)
            glyph.corners = FontOf(character, format).Place(iconRoom, size, place, {}).corners;
    }
}

void TextLayout::SetColor(Color color)
{
    for (size_t i = 0; i < _glyphs.size(); ++i) {
        Color own = _characters[i].color.value_or(color);
        // Fading the text fades coloured characters too: an own alpha of 0.5 under 0.5 gives 0.25.
        _glyphs[i].color = own.WithAlpha(_characters[i].color ? own.a * color.a : color.a).ToBytes();
    }
}

Rect TextLayout::CursorAt(int32_t character) const
{
    // A negative index also leads to the end of the text.
    bool isBeforeOne = character >= 0 && character < static_cast<int32_t>(_characters.size());
    const Line& line = isBeforeOne ? _lines[_characters[character].line] : _lines.back();
    float left = isBeforeOne ? _characters[character].left : line.left + line.width;
    return {left, line.baseline - line.descent, 0, line.Height()};
}

int32_t TextLayout::CharacterAt(Vec2 point) const
{
    // Lines run downwards, so the first one whose lower edge is not above the point is taken. A
    // point above the text gets the first line, one below it the last.
    auto isReached = [&](const Line& line) { return point.y >= line.baseline - line.descent; };
    auto line = std::ranges::find_if(_lines, isReached);
    if (line == _lines.end())
        --line;

    // The end of an earlier line is already the start of the next, so the search stops before its
    // last character.
    int32_t end = line + 1 == _lines.end() ? line->end : line->end - 1;
    for (int32_t i = line->first; i < end; ++i) {
        // The middle decides: for a character at 10 that is 8 wide, 13 gives this one and 15 the
        // next.
        if (point.x < _characters[i].left + _characters[i].width / 2)
            return i;
    }
    return end;
}

std::optional<std::string_view> TextLayout::FindLink(Vec2 point) const
{
    for (const Character& character : _characters) {
        const Line& line = _lines[character.line];
        Rect place{character.left, line.baseline - line.descent, character.width, line.Height()};
        // The result points into this layout's own list and must not outlive it.
        if (character.link >= 0 && place.Contains(point))
            return _links[character.link];
    }
    return {};
}

}
