/*
 * Turns lines of text into lists of name patterns, and answers for a name by matching it against
 * them. The constructor reads the two content files, and later calls append to the same lists, so
 * their lines win where the last one counts. One shared object is made by the first Get, and anew
 * by the next Get after a Reset.
 */
#include "engine/assets/StandIns.h"

#include "base/Console.h"
#include "base/Text.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/Files.h"
#include "engine/render/Emoji.h"

#include <cmath>

namespace Engine {

static bool Fits(std::string_view name, std::string_view pattern)
{
    // Compares up to the first star, then tries the rest of the pattern at each later place, the
    // very end included, so a star may stand for nothing. For "icon_*_02" and "icon_safe_02" the
    // rest "_02" fits once "safe" is skipped.
    size_t star = pattern.find('*');
    if (star == std::string_view::npos)
        return EqualsIgnoringCase(name, pattern);
    if (!StartsWithIgnoringCase(name, pattern.substr(0, star)))
        return false;
    name.remove_prefix(star);
    pattern.remove_prefix(star + 1);
    for (size_t skipped = 0; skipped <= name.size(); ++skipped) {
        if (Fits(name.substr(skipped), pattern))
            return true;
    }
    return false;
}

// The last number in the name, such as the 2 of "icon_safe_02", or 1 if there is none.
static uint64_t NumberIn(std::string_view name)
{
    constexpr std::string_view digits = "0123456789";
    // Without a digit npos + 1 is 0, which leaves an empty name.
    name = name.substr(0, name.find_last_of(digits) + 1);
    return ParseNumber<uint64_t>(name.substr(name.find_last_not_of(digits) + 1)).value_or(1);
}

// Muted and neither too light nor too dark for a white caption.
static Color ColorFromName(std::string_view name)
{
    uint32_t hash = 2166136261;
    for (char letter : name)
        hash = (hash ^ static_cast<uint8_t>(letter)) * 16777619;
    // 16 bits of the hash choose an angle. The three parts lie a third of a circle apart, each
    // between 0.28 and 0.72.
    float turn = static_cast<float>(hash >> 8 & 0xffff) / 0xffff * 6.2832f;
    auto part = [&](float shift) { return 0.5f + 0.22f * std::cos(turn + shift); };
    return {part(0), part(2.0944f), part(4.1888f)};
}

StandIns::StandIns()
{
    // When the pictures can't be read, the sounds aren't tried either. The game goes on, because
    // TileOf and TuneOf have an answer without any line.
    try {
        Sprites(Files::Read(ChooseContentFile("pictures.txt")));
        Sounds(Files::Read(ChooseContentFile("sounds.txt")));
    } catch (const FileError& error) {
        Console::Warn(fmt::format("the game looks and sounds plain: {}", error.what()));
    }
}

static std::optional<StandIns>& Current()
{
    // Never destroyed, so it can still be used while the program ends.
    static auto& current = *new std::optional<StandIns>;
    return current;
}

StandIns& StandIns::Get()
{
    return Current() ? *Current() : Current().emplace();
}

void StandIns::Reset()
{
    // References from an earlier Get are invalid after this, and lines added by hand are gone.
    Current().reset();
}

void StandIns::Sprites(std::string_view lines)
{
    for (const std::string& line : Split(lines, "\n")) {
        // The space matters: a # with letters right behind it is a colour.
        if (line.starts_with("# "))
            continue;
        std::vector<std::string> names;
        Look look;
        for (const std::string& word : Split(Trim(line), " ")) {
            // A first byte above 0x7F belongs to a character outside ASCII, which is how pictures
            // are told from names.
            bool isPicture = !word.empty() && uint8_t(word[0]) > 0x7F;
            if (word.starts_with('#'))
                look.color = Color::Parse(word);
            else if (!word.empty())
                (isPicture ? look.symbols : names).push_back(word);
        }
        for (std::string& name : names)
            _sprites.push_back({std::move(name), look});
        _pictures.insert(_pictures.end(), look.symbols.begin(), look.symbols.end());
    }
}

void StandIns::Sounds(std::string_view lines)
{
    // A line that starts with four spaces continues the one before it.
    for (const std::string& line : Split(Replace(lines, "\n    ", " "), "\n")) {
        std::vector<std::string> sides = Split(line, " = ");
        if (line.starts_with("# ") || sides.size() != 2)
            continue;
        for (std::string& name : Split(sides[0], " "))
            _sounds.push_back({std::move(name), Tune(sides[1])});
    }
}

void StandIns::Skeleton(std::string name, std::string motions)
{
    _skeletons.push_back({std::move(name), std::move(motions)});
}
void StandIns::Clips(std::string name, std::string motions)
{
    _clips.push_back({std::move(name), std::move(motions)});
}

// The answer points into the list, so it holds only until a line is added.
template <class Value>
const Value* StandIns::FindLast(const std::vector<Line<Value>>& lines, std::string_view name)
{
    auto line =
        std::find_if(lines.rbegin(), lines.rend(), [&](const auto& line) { return Fits(name, line.name); });
    return line == lines.rend() ? nullptr : &line->value;
}

std::string StandIns::Join(const std::vector<Line<std::string>>& lines, std::string_view name)
{
    std::string motions;
    for (const auto& line : lines) {
        if (Fits(name, line.name))
            motions += line.value + "; ";
    }
    return motions;
}

StandIns::Tile StandIns::TileOf(std::string_view name) const
{
    if (const Look* look = FindLast(_sprites, name)) {
        const auto& symbols = look->symbols;
        // Numbers count from 1 and start over: with three symbols, number 4 gets the first again.
        return {look->color.value_or(ColorFromName(name)),
            symbols.empty() ? "" : symbols[(NumberIn(name) - 1) % symbols.size()], !look->color};
    }

    // The last word that is neither a colour nor a number becomes the caption, such as "safe" in
    // "icon_safe_02".
    Tile tile{ColorFromName(name), {}};
    for (const std::string& word : Split(name, "_")) {
        if (auto color = Color::Parse(word))
            tile.color = *color;
        else if (!word.empty() && !ParseNumber<uint64_t>(word))
            tile.symbol = word;
    }
    return tile;
}

Tune StandIns::TuneOf(std::string_view sound) const
{
    const Tune* tune = FindLast(_sounds, sound);
    return tune ? *tune : Tune("wood C5");
}

bool StandIns::Knows(std::string_view name) const
{
    auto isNamed = [&](const auto& lines) {
        return std::ranges::any_of(
            lines, [&](const auto& line) { return line.name != "*" && Fits(name, line.name); });
    };
    return isNamed(_sprites) || isNamed(_skeletons) || isNamed(_clips) || isNamed(_sounds);
}

void StandIns::PrepareNext()
{
    if (_prepared == _pictures.size())
        return;
    // The count moves on even if no picture is found, so that none is tried twice.
    if (Ref<Texture> picture = Emoji::Find(_pictures[_prepared++]))
        picture->ShownOn(1); // with all its smaller copies
}

}
