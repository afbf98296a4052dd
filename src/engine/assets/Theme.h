#pragma once

#include "base/Color.h"

// The colours and sizes that templates share, so that the game looks like one piece.
namespace Engine::Theme {

inline constexpr Color navy = Color::Hex(0x1f2a44);
inline constexpr Color slate = Color::Hex(0x3a4a6b);
inline constexpr Color sand = Color::Hex(0xe9dcc3);
inline constexpr Color orange = Color::Hex(0xf08a24);
inline constexpr Color green = Color::Hex(0x3fa34d);
inline constexpr Color red = Color::Hex(0xc8403a);
inline constexpr Color gold = Color::Hex(0xf2c14e);

inline constexpr float corner = 24;
inline constexpr float gap = 16;
inline constexpr float textSize = 40;
inline constexpr float titleSize = 64;

}
