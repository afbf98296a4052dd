/*
 * Gives the game's colours, plates and lengths their values, once for all code that reads them
 * through the header. Colours come first, since the plates below are made from them. Everything is
 * constexpr, so the values are there before the start-up code of other files runs. The include has
 * to stay: its extern declarations make these constants visible to other files, while constexpr
 * alone would keep them private to this one.
 */
#include "engine/assets/Theme.h"

namespace Engine::Theme {

constexpr Color sea = Color::Hex(0x86c5c4);
constexpr Color cream = Color::Hex(0xfbf3e4);
constexpr Color sand = Color::Hex(0xeadcc2);
constexpr Color ink = Color::Hex(0x2b3556);
constexpr Color softInk = Color::Hex(0x6d7590);
constexpr Color navy = Color::Hex(0x1f2a44);

constexpr Color orange = Color::Hex(0xf39a2e); // the one main action
constexpr Color leaf = Color::Hex(0x4fa873);   // yes, buy, claim
constexpr Color azure = Color::Hex(0x4a86c8);  // ways to go
constexpr Color coral = Color::Hex(0xee6c5b);  // close, warnings
constexpr Color amber = Color::Hex(0xf2b445);  // progress
constexpr Color grape = Color::Hex(0x8a6bc9);  // special events
constexpr Color grey = Color::Hex(0xb9b4a8);   // what can't be pressed now
constexpr Color wood = Color::Hex(0xc98b55);   // shelves and stalls
constexpr Color light = Color::Hex(0xffc44d);  // rays and glows
constexpr Color shadow = Colors::black.WithAlpha(0.15f);

// --- Papers

constexpr Plate card{.color = cream, .corners = 36, .shadow = 10};
constexpr Plate row{.color = Colors::white, .corners = 32, .shadow = 6};
constexpr Plate pill{.color = cream, .corners = 42, .shadow = 8};
constexpr Plate well{.color = sand, .corners = 42};
constexpr Plate tab{.color = Colors::white, .corners = 42, .shadow = 4};
constexpr Plate ribbon{.color = azure, .corners = 36, .edge = 12, .shadow = 8};
// White at 35% lets the colour beneath show through.
constexpr Plate glass{.color = Colors::white.WithAlpha(0.35f), .corners = 42}; // a well in a colour
constexpr Plate header{.color = azure, .edge = 12, .shadow = 8};
constexpr Plate disc{.color = Colors::white, .corners = round, .shadow = 8};
constexpr Plate medal{.color = amber, .corners = round, .edge = 14, .shadow = 8};
constexpr Plate badge{.color = coral, .corners = 24};
constexpr Plate veil{.color = navy.WithAlpha(0.66f)};
// The same navy as the veil, so a blend between the two changes only how much shows through, not
// the hue.
constexpr Plate clear{.color = navy.WithAlpha(0)};

// --- Buttons

constexpr Plate mainButton = ButtonOf(orange);
// Buttons from ButtonOf differ in colour alone; corners 40, edge 14 and shadow 10 are changed
// there for all of them.
constexpr Plate yesButton = ButtonOf(leaf);
constexpr Plate goButton = ButtonOf(azure);
constexpr Plate eventButton = ButtonOf(grape);
constexpr Plate closeButton{.color = coral, .corners = 55, .edge = 12, .shadow = 8};
constexpr Plate plusButton{.color = leaf, .corners = 30, .edge = 6};
constexpr Plate pictureButton{.color = cream, .corners = 36, .edge = 10, .shadow = 8};
constexpr Plate paperButton{.color = Colors::white, .corners = 32, .edge = 8, .shadow = 6};

// --- Letters and room

constexpr float titleSize = 72;
constexpr float buttonSize = 62;
constexpr float counterSize = 46;
constexpr float smallSize = 32;
constexpr float textSize = 40;

constexpr float gap = 24;
// With it on both sides, 1080 - 2 * 36 = 1008 units of the width remain.
constexpr float margin = 36; // to the edge of the screen, and inside of cards

}
