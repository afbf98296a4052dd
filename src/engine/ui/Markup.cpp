/*
 * Turns a text into a flat list of characters, each with its own copy of the style that held where
 * it was put. A reader goes through the text once: at a '<' it tries to obey a tag, which changes
 * the current style or puts a character itself, and what can't be obeyed is taken as text. The
 * positions in bytes and in UTF-16 units advance together over tags and characters, so they count
 * in the tagged text. The result is moved out at the end, so a reader serves for one reading.
 */
#include "engine/ui/Markup.h"

#include "base/Text.h"
#include "base/Utf8.h"
#include "engine/render/Emoji.h"

namespace Engine {

namespace {

class MarkupReader {
public:
    explicit MarkupReader(std::string_view text) : _text(text) {}

    MarkedText Read(bool hasTags)
    {
        // There are at most as many characters as bytes, since even a tag that puts one is longer
        // than it.
        _result.characters.reserve(_text.size());
        while (_at < _text.size()) {
            // A refused tag leaves `_at` where it was, so the '<' is taken as a character and what
            // follows it is read as usual.
            if (!hasTags || _text[_at] != '<' || !SkipTag())
                TakeCharacter();
        }
        return std::move(_result);
    }

private:
    struct Tag {
        std::string_view name;
        bool (MarkupReader::*open)(std::string_view value); // false: this is no tag but text
        void (MarkupReader::*close)();
    };

    void TakeCharacter()
    {
        size_t next = _at;
        char32_t character = Emoji::ReadForward(_text, next);
        Put(_uppercase ? ToUpper(character) : character);
        // Measured on the source, not on what was put: a value above 0xFFFF may be an Emoji that
        // took several code points.
        _utf16 += character > 0xFFFF ? uint32_t(Utf16Length(_text.substr(_at, next - _at))) : 1;
        _at = next;
    }

    void Put(char32_t character, int32_t sprite = -1)
    {
        // Copies the whole style. The fields set below belong to the one character and not to the
        // style.
        MarkedCharacter& added = _result.characters.emplace_back(_style);
        added.character = character;
        added.byte = uint32_t(_at);
        added.utf16 = _utf16;
        added.sprite = sprite;
    }

    bool SkipTag()
    {
        // A second '<' before any '>' makes the first one text: in "2 < 3 <b>" only the last
        // begins a tag.
        size_t end = _text.find_first_of("<>", _at + 1);
        if (end == std::string_view::npos || _text[end] == '<')
            return false;

        std::string_view inside = _text.substr(_at + 1, end - _at - 1);
        if (!Obey(inside))
            return false;
        // Moves on only after the tag was obeyed, so what <br> and <sprite> put has the position
        // of their '<'.
        _at = end + 1;
        // The 2 stands for the brackets: "<b>" adds 1 + 2 = 3 units.
        _utf16 += uint32_t(Utf16Length(inside)) + 2;
        return true;
    }

    bool Obey(std::string_view inside)
    {
        bool closes = inside.starts_with('/');
        size_t sign = inside.find('=');
        // `closes` counts as 0 or 1 and so steps over the slash. Without a '=' the length is huge,
        // and substr cuts it at the end: "/size" gives "size".
        std::string_view name = inside.substr(closes, sign - closes);
        std::string_view value = sign < inside.size() ? inside.substr(sign + 1) : "";
        if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
            value = value.substr(1, value.size() - 2);

        static constexpr Tag tags[] = {
            {"b", &MarkupReader::OpenBold, &MarkupReader::CloseBold},
            {"color", &MarkupReader::OpenColor, &MarkupReader::CloseColor},
            {"size", &MarkupReader::OpenSize, &MarkupReader::CloseSize},
            {"uppercase", &MarkupReader::OpenUppercase, &MarkupReader::CloseUppercase},
            {"br", &MarkupReader::BreakLine},
            {"link", &MarkupReader::OpenLink, &MarkupReader::CloseLink},
            {"sprite", &MarkupReader::AddSprite},
        };
        for (const Tag& tag : tags) {
            if (!EqualsIgnoringCase(name, tag.name))
                continue;
            if (!closes)
                return (this->*tag.open)(value);
            // <br> and <sprite> have no closer, so their closing tags are swallowed without
            // effect.
            if (tag.close)
                (this->*tag.close)();
            return true;
        }
        return false;
    }

    bool OpenBold(std::string_view)
    {
        // Counted, so that in "<b><b>x</b>y</b>" the y is still bold.
        ++_bold;
        _style.isBold = true;
        return true;
    }
    void CloseBold()
    {
        _bold = std::max(0, _bold - 1);
        _style.isBold = _bold > 0;
    }

    bool OpenUppercase(std::string_view)
    {
        ++_uppercase;
        return true;
    }
    void CloseUppercase() { _uppercase = std::max(0, _uppercase - 1); }

    bool OpenColor(std::string_view value)
    {
        std::optional<Color> color = Color::Parse(value);
        if (!color)
            return false;
        // Keeps the colour from outside even if there was none, so that closing brings back just
        // that state.
        _outerColors.push_back(std::exchange(_style.color, color));
        return true;
    }
    void CloseColor()
    {
        if (_outerColors.empty())
            return;
        _style.color = _outerColors.back();
        _outerColors.pop_back();
    }

    bool OpenSize(std::string_view value)
    {
        constexpr float largest = 1000; // also in percent
        bool isPart = value.ends_with('%');
        if (isPart)
            value.remove_suffix(1);
        std::optional<float> size = ParseNumber<float>(value);
        // Asked this way round, it also refuses a NaN, for which every comparison is false.
        if (!size || !(*size > 0 && *size <= largest))
            return false;

        _outerSizes.push_back({_style.scale, _style.fixedSize});
        // A part refers to the text's own size, not to the tag around it: 50% within 50% gives a
        // scale of 0.5, not 0.25. A plain 40 gives a scale of 1 and a fixed size of 40.
        _style.scale = isPart ? *size / 100 : 1;
        _style.fixedSize = isPart ? 0 : *size;
        return true;
    }
    void CloseSize()
    {
        if (_outerSizes.empty())
            return;
        std::tie(_style.scale, _style.fixedSize) = _outerSizes.back();
        _outerSizes.pop_back();
    }

    bool BreakLine(std::string_view)
    {
        Put('\n');
        return true;
    }

    bool OpenLink(std::string_view id)
    {
        // The index is taken before the id is added, so it points at the new entry. Links have no
        // stack: a closing tag ends any link, also when it was opened within another.
        _style.link = static_cast<int32_t>(_result.links.size());
        _result.links.emplace_back(id);
        return true;
    }
    void CloseLink() { _style.link = -1; }

    bool AddSprite(std::string_view value)
    {
        std::optional<int32_t> number = ParseNumber<int32_t>(value);
        if (!number || *number < 0)
            return false;
        Put(U'\uFFFC', *number);
        return true;
    }

    std::string_view _text;
    size_t _at = 0;
    uint32_t _utf16 = 0;
    MarkedText _result;

    MarkedCharacter _style;
    int32_t _bold = 0, _uppercase = 0;
    std::vector<std::optional<Color>> _outerColors;
    std::vector<std::pair<float, float>> _outerSizes;
};

}

MarkedText MarkedText::Read(std::string_view text)
{
    return MarkupReader(text).Read(true);
}

MarkedText MarkedText::Plain(std::string_view text)
{
    return MarkupReader(text).Read(false);
}

}
