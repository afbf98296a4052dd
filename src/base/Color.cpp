/*
 * Turns markup text into colours and colours back into text. Parsing takes either hex digits
 * behind a # or a name from a fixed table, and answers nothing for other text. Writing goes
 * through four rounded bytes, so finer differences between floats are lost.
 */
#include "base/Color.h"

#include "base/Numbers.h"
#include "base/Text.h"

#include <charconv>

namespace Base {

namespace {

struct NamedColor {
    std::string_view name;
    uint32_t rgb;
};

// The names that texts may use in their markup.
constexpr NamedColor namedColors[] = {
    {"aqua", 0x00ffff},
    {"black", 0x000000},
    {"blue", 0x0000ff},
    {"brown", 0xa52a2a},
    {"cyan", 0x00ffff},
    {"darkblue", 0x0000a0},
    {"fuchsia", 0xff00ff},
    {"green", 0x008000},
    {"grey", 0x808080},
    {"lightblue", 0xadd8e6},
    {"lime", 0x00ff00},
    {"magenta", 0xff00ff},
    {"maroon", 0x800000},
    {"navy", 0x000080},
    {"olive", 0x808000},
    {"orange", 0xffa500},
    {"purple", 0x800080},
    {"red", 0xff0000},
    {"silver", 0xc0c0c0},
    {"teal", 0x008080},
    {"white", 0xffffff},
    {"yellow", 0xffff00},
};

std::optional<Color> ParseHex(std::string_view digits)
{
    bool isShort = digits.size() == 3 || digits.size() == 4;
    if (!isShort && digits.size() != 6 && digits.size() != 8)
        return {};

    uint32_t value = 0;
    // At most eight digits arrive here, so the value fits 32 bits. Comparing the end refuses text
    // such as "12x456", where reading stops early.
    auto [end, error] = std::from_chars(digits.begin(), digits.end(), value, 16);
    if (error != std::errc() || end != digits.end())
        return {};

    uint32_t bits = isShort ? 4 : 8;
    // Three or six digits lack alpha, so a full one is appended: f80 becomes f80f.
    if (digits.size() % 4 != 0)
        value = value << bits | ((1u << bits) - 1); // opaque
    auto part = [&](uint32_t index) {
        // Part 0 is the lowest, alpha. A short digit times 17 is that digit doubled: 8 gives 136,
        // or 0x88.
        uint32_t number = value >> index * bits & ((1u << bits) - 1);
        return static_cast<uint8_t>(isShort ? number * 17 : number);
    };
    return Color32{part(3), part(2), part(1), part(0)};
}

}

std::optional<Color> Color::Parse(std::string_view text)
{
    if (text.starts_with('#'))
        return ParseHex(text.substr(1));
    for (const NamedColor& color : namedColors) {
        if (EqualsIgnoringCase(text, color.name))
            return Hex(color.rgb);
    }
    return {};
}

Color32 Color::ToBytes() const
{
    // Clamping keeps the cast within a byte, and the half rounds to nearest: 0.5 gives 128.
    auto byte = [](float part) { return static_cast<uint8_t>(Clamp01(part) * 255 + 0.5f); };
    return {byte(r), byte(g), byte(b), byte(a)};
}

std::string ToString(const Color& color)
{
    return ToString(color.ToBytes());
}

std::string ToString(Color32 color)
{
    return fmt::format("#{:02X}{:02X}{:02X}{:02X}", color.r, color.g, color.b, color.a);
}

}
