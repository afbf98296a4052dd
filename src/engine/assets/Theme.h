#pragma once

#include "engine/ui/Plate.h"

// How the game looks. Templates name what a thing is, and the words in Build.h look up here how it is drawn.
// The values stand in Theme.cpp with what each is for, so that another colour rebuilds only that file.
namespace Engine::Theme {

extern const Color sea, cream, sand, ink, softInk, navy;
extern const Color orange, leaf, azure, coral, amber, grape, grey, wood, light, shadow;

inline constexpr float round = 1000; // corners that meet: a disc, or a bar with round ends

extern const Plate card, row, pill, well, tab, ribbon, glass, header, disc, medal, badge, veil, clear;

constexpr Plate ButtonOf(const Color& color)
{
    return {.color = color, .corners = 40, .edge = 14, .shadow = 10};
}
extern const Plate mainButton, yesButton, goButton, eventButton;
extern const Plate closeButton, plusButton, pictureButton, paperButton;

// Lengths are in units of a screen that is 1080 wide and 1920 high.
extern const float titleSize, buttonSize, counterSize, smallSize, textSize;
extern const float gap, margin;

}
