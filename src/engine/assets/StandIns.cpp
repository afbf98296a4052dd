#include "engine/assets/StandIns.h"

#include "base/Text.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/Files.h"

#include <cmath>

namespace Engine {

static bool Fits(std::string_view name, std::string_view pattern)
{
    size_t star = pattern.find('*');
    if (star == std::string_view::npos)
        return name == pattern;
    if (!name.starts_with(pattern.substr(0, star)))
        return false;
    name.remove_prefix(star);
    pattern.remove_prefix(star + 1);
    for (size_t skipped = 0; skipped <= name.size(); ++skipped) {
        if (Fits(name.substr(skipped), pattern))
            return true;
    }
    return false;
}

// Muted and neither too light nor too dark for a white caption.
static Color ColorFromName(std::string_view name)
{
    uint32_t hash = 2166136261;
    for (char letter : name)
        hash = (hash ^ static_cast<uint8_t>(letter)) * 16777619;
    float turn = static_cast<float>(hash >> 8 & 0xffff) / 0xffff * 6.2832f;
    auto part = [&](float shift) { return 0.5f + 0.22f * std::cos(turn + shift); };
    return {part(0), part(2.0944f), part(4.1888f)};
}

StandIns::StandIns()
{
    for (const std::string& line : Split(Files::Read(ContentFolder() + "/pictures.txt"), "\n")) {
        size_t end = line.find(' ');
        if (end != line.npos && !line.starts_with('#'))
            Sprite(line.substr(0, end), line.substr(end + 1));
    }
}

StandIns& StandIns::Get()
{
    static auto& standIns = *new StandIns;
    return standIns;
}

void StandIns::Sprite(std::string name, std::string emoji)
{
    Color color = ColorFromName(name);
    _sprites.push_back({std::move(name), {color, std::move(emoji), true}});
}
void StandIns::Sprite(std::string name, Color color, std::string symbol)
{
    _sprites.push_back({std::move(name), {color, std::move(symbol)}});
}
void StandIns::Skeleton(std::string name, std::string motions)
{
    _skeletons.push_back({std::move(name), std::move(motions)});
}
void StandIns::Clips(std::string name, std::string motions)
{
    _clips.push_back({std::move(name), std::move(motions)});
}
void StandIns::Sound(std::string name, float seconds)
{
    _sounds.push_back({std::move(name), seconds});
}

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
    if (const Tile* tile = FindLast(_sprites, name))
        return *tile;

    Tile tile{ColorFromName(name), {}};
    for (const std::string& word : Split(name, "_")) {
        if (auto color = Color::Parse(word))
            tile.color = *color;
        else if (!word.empty() && !ParseNumber<uint64_t>(word))
            tile.symbol = word;
    }
    return tile;
}

float StandIns::SecondsOf(std::string_view sound) const
{
    const float* seconds = FindLast(_sounds, sound);
    return seconds ? *seconds : 0.5f;
}

bool StandIns::Knows(std::string_view name) const
{
    auto isNamed = [&](const auto& lines) {
        return std::ranges::any_of(
            lines, [&](const auto& line) { return line.name != "*" && Fits(name, line.name); });
    };
    return isNamed(_sprites) || isNamed(_skeletons) || isNamed(_clips) || isNamed(_sounds);
}

}
