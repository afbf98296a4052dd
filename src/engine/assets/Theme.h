#pragma once

#include "engine/ui/Plate.h"

// How the game looks. Templates name what a thing is, and the words in Build.h look up here how it is drawn.
// Lengths are in units of a screen that is 1080 wide and 1920 high.
namespace Engine::Theme {

inline constexpr Color sea = Color::Hex(0x86c5c4);
inline constexpr Color cream = Color::Hex(0xfbf3e4);
inline constexpr Color sand = Color::Hex(0xeadcc2);
inline constexpr Color ink = Color::Hex(0x2b3556);
inline constexpr Color softInk = Color::Hex(0x6d7590);
inline constexpr Color navy = Color::Hex(0x1f2a44);

inline constexpr Color orange = Color::Hex(0xf39a2e); // the one main action
inline constexpr Color leaf = Color::Hex(0x4fa873);   // yes, buy, claim
inline constexpr Color azure = Color::Hex(0x4a86c8);  // ways to go
inline constexpr Color coral = Color::Hex(0xee6c5b);  // close, warnings
inline constexpr Color amber = Color::Hex(0xf2b445);  // progress
inline constexpr Color grape = Color::Hex(0x8a6bc9);  // special events
inline constexpr Color grey = Color::Hex(0xb9b4a8);   // what can't be pressed now
inline constexpr Color wood = Color::Hex(0xc98b55);   // shelves and stalls
inline constexpr Color light = Color::Hex(0xffc44d);  // rays and glows
inline constexpr Color shadow = Colors::black.WithAlpha(0.15f);

// --- Papers

inline constexpr float round = 1000; // corners that meet: a disc, or a bar with round ends

inline constexpr Plate card{.color = cream, .corners = 36, .shadow = 10};
inline constexpr Plate row{.color = Colors::white, .corners = 32, .shadow = 6};
inline constexpr Plate pill{.color = cream, .corners = 42, .shadow = 8};
inline constexpr Plate well{.color = sand, .corners = 42};
inline constexpr Plate tab{.color = Colors::white, .corners = 42, .shadow = 4};
inline constexpr Plate ribbon{.color = azure, .corners = 36, .edge = 12, .shadow = 8};
inline constexpr Plate glass{.color = Colors::white.WithAlpha(0.35f), .corners = 42}; // a well in a colour
inline constexpr Plate header{.color = azure, .edge = 12, .shadow = 8};
inline constexpr Plate disc{.color = Colors::white, .corners = round, .shadow = 8};
inline constexpr Plate medal{.color = amber, .corners = round, .edge = 14, .shadow = 8};
inline constexpr Plate badge{.color = coral, .corners = 24};
inline constexpr Plate veil{.color = navy.WithAlpha(0.66f)};
inline constexpr Plate clear{.color = navy.WithAlpha(0)};

// --- Buttons

constexpr Plate ButtonOf(const Color& color)
{
    return {.color = color, .corners = 40, .edge = 14, .shadow = 10};
}
inline constexpr Plate mainButton = ButtonOf(orange);
inline constexpr Plate yesButton = ButtonOf(leaf);
inline constexpr Plate goButton = ButtonOf(azure);
inline constexpr Plate eventButton = ButtonOf(grape);
inline constexpr Plate closeButton{.color = coral, .corners = 55, .edge = 12, .shadow = 8};
inline constexpr Plate plusButton{.color = leaf, .corners = 30, .edge = 6};
inline constexpr Plate pictureButton{.color = cream, .corners = 36, .edge = 10, .shadow = 8};
inline constexpr Plate paperButton{.color = Colors::white, .corners = 32, .edge = 8, .shadow = 6};

// --- Letters and room

inline constexpr float titleSize = 72;
inline constexpr float buttonSize = 62;
inline constexpr float counterSize = 46;
inline constexpr float smallSize = 32;
inline constexpr float textSize = 40;

inline constexpr float gap = 24;
inline constexpr float margin = 36; // to the edge of the screen, and inside of cards

}
