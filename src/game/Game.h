#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The board game. It can do without the features, which know it.
class GameExtension final : public IExtension {
public:
    void Extend(IContext& game) override;
};

// Puts the board on the screen, and the lobby around it. Both speak the player's language, so they are made
// when that is known.
void ShowGame(IContext& game);

}
