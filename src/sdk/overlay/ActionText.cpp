/*
 * Turns bracketed words into links that call actions, and draws bars under or through marked
 * words. SetText rewrites brackets as links for SetMarkedText, which takes out the underline and
 * strike tags, keeps their character ranges in _lines and gives the rest to Text. BuildMesh draws
 * those ranges, and OnPointerClick finds the action by the number in the touched link.
 */
#include "sdk/overlay/ActionText.h"

#include "base/Text.h"

namespace ZandorraSDK {

// Brackets pair up in their order, whichever way they open. One without a partner only vanishes.
void ActionText::SetText(std::string_view text)
{
    std::vector<std::string> parts = Split(Replace(text, "]", "["), "[");
    std::string marked;
    // Odd parts lie between two brackets: "Tap [here] now" splits into "Tap ", "here" and " now",
    // and part 1 becomes action 0. The last part has no bracket after it, so it stays plain.
    for (size_t i = 0; i < parts.size(); ++i) {
        bool isAction = i % 2 && i + 1 < parts.size();
        marked += isAction ? Mark(i / 2, parts[i]) : parts[i];
    }
    SetMarkedText(marked);
}

void ActionText::SetMarkedText(std::string_view text)
{
    struct Tag {
        std::string_view open, close;
        float height;
    };
    static constexpr Tag tags[] = {{"<u>", "</u>", -0.16f}, {"<s>", "</s>", 0.24f}};

    _lines.clear();
    std::string words;
    std::vector<Line> open;
    // Takes a tag off the front of the text. Positions count visible characters: with "a " before
    // the underline tag and "bc" inside, the line runs from 2 to 4. A closing tag without an
    // opening one vanishes, and an opening one without a closing one draws nothing.
    auto skip = [&](const Tag& tag) {
        bool opens = text.starts_with(tag.open);
        if (!opens && !text.starts_with(tag.close))
            return false;
        text.remove_prefix((opens ? tag.open : tag.close).size());
        auto length = int32_t(MarkedText::Read(words).characters.size());
        auto begun = std::ranges::find(open, tag.height, &Line::height);
        if (opens) {
            open.push_back({tag.height, length, length});
        } else if (begun != open.end()) {
            _lines.push_back({tag.height, begun->first, length});
            open.erase(begun);
        }
        return true;
    };
    while (!text.empty()) {
        if (std::ranges::any_of(tags, skip))
            continue;
        // Searching from 1 passes over a '<' that begins none of these tags, so each round takes
        // at least one character.
        size_t next = std::min(text.find('<', 1), text.size());
        words += text.substr(0, next);
        text.remove_prefix(next);
    }
    // The base is called by name, as this class's own SetText would read brackets and come back
    // here.
    Text::SetText(words);
}

void ActionText::BuildMesh(Mesh& mesh)
{
    Text::BuildMesh(mesh);
    for (const Line& line : _lines)
        Draw(mesh, line);
}

// Draws a bar for each line of the text that the marked words reach.
void ActionText::Draw(Mesh& mesh, const Line& line)
{
    const auto& characters = Layout().Characters();
    float size = Layout().FontSize();
    const TextLayout::Character* last = nullptr;
    for (int32_t i = line.first; i < std::min(line.end, int32_t(characters.size())); ++i) {
        const TextLayout::Character& character = characters[size_t(i)];
        if (character.character <= ' ')
            continue; // only between two words
        // A bar begins at the first visible character and again on each new line. It grows only up
        // to visible characters, so it spans the gaps between words but not blanks at a line's
        // end. At font size 32 it is 2 thick.
        if (!last || last->line != character.line) {
            float baseline = Layout().Lines()[size_t(character.line)].baseline;
            Rect start{character.left, baseline + line.height * size, 0, size / 16};
            mesh.areas.push_back({Area{.rect = start}, character.color.value_or(GetColor()).WithAlpha(1)});
        }
        Rect& bar = mesh.areas.back().area.rect;
        bar.width = character.left + character.width - bar.x;
        last = &character;
    }
}

std::string ActionText::Mark(size_t action, std::string_view words)
{
    return fmt::format("<link={}><color=#4a86c8>{}</color></link>", action, words);
}

void ActionText::OnEnable()
{
    Text::OnEnable();
    receivesTouches = true;
}

void ActionText::OnPointerClick(PointerEvent& event)
{
    auto link = FindLink(event.position);
    auto number = link ? ParseNumber<size_t>(*link) : std::nullopt; // texts from servers may have others
    // Numbers past the end are ignored. The entries must hold functions, as calling an empty one
    // throws.
    if (number && *number < actions.size())
        actions[*number]();
}

}
