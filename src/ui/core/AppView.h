#pragma once

#include "framework/views/UILayers.h"

namespace Game {

// What the player sees beside the board: a layer for each kind of view. The main scene has one, on the object
// that starts the game.
class AppView : public UILayers {};

}
