#pragma once

#include "base/Namespaces.h"

namespace Base {

// Four bytes, as pictures and vertices hold them.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    bool operator==(const Color32&) const = default;
};

// Opaque white unless set. Parts lie between 0 and 1 where they are shown; arithmetic may leave that range.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    constexpr Color(Color32 color)
        : r(color.r / 255.f),
          g(color.g / 255.f),
          b(color.b / 255.f),
          a(color.a / 255.f)
    {}

    // 0xRRGGBB
    static constexpr Color Hex(uint32_t rgb, float alpha = 1)
    {
        return {(rgb >> 16 & 255) / 255.f, (rgb >> 8 & 255) / 255.f, (rgb & 255) / 255.f, alpha};
    }

    // "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA", or a name such as "orange" in any case.
    static std::optional<Color> Parse(std::string_view text);

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    Color32 ToBytes() const;

    bool operator==(const Color&) const = default;
    friend constexpr Color operator+(Color x, Color y)
    {
        return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a};
    }
    friend constexpr Color operator*(Color x, Color y)
    {
        return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
    }
    // Darker or lighter, but no more transparent.
    friend constexpr Color operator*(Color x, float factor)
    {
        return {x.r * factor, x.g * factor, x.b * factor, x.a};
    }
};

// The colour at a part of the way from `a` to `b`, its alpha included.
constexpr Color Mix(const Color& a, const Color& b, float part)
{
    return {a.r + (b.r - a.r) * part, a.g + (b.g - a.g) * part, a.b + (b.b - a.b) * part,
        a.a + (b.a - a.a) * part};
}

// "#RRGGBBAA"
std::string ToString(const Color& color);
std::string ToString(Color32 color);

namespace Colors {

inline constexpr Color white{1, 1, 1};
inline constexpr Color black{0, 0, 0};
inline constexpr Color clear{0, 0, 0, 0};
inline constexpr Color grey{0.5f, 0.5f, 0.5f};
inline constexpr Color red{1, 0, 0};
inline constexpr Color green{0, 1, 0};
inline constexpr Color blue{0, 0, 1};
inline constexpr Color yellow{1, 0.92f, 0.016f};

}

}
