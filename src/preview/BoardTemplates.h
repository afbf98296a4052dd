#pragma once

namespace Engine {
class Views;
}

namespace Preview {

// The board with its surroundings, and the token.
void AddBoardViews(Engine::Views& views);

// Sees the whole board, whatever the screen's shape, until the player drags and pinches.
void AddBoardCamera();

}
