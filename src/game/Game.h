#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The board game. The features build on it; it works without them.
class GameExtension final : public IExtension {
public:
    void Extend(IContext& game) override;
};

// Puts the board on the screen, and the lobby around it. Their texts are in the player's language, so call it
// when that is known.
void ShowGame(IContext& game);

}
