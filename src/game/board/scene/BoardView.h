#pragma once

#include "engine/scene/Fields.h"
#include "game/board/scene/BaseCellView.h"
#include "game/board/scene/BoardEnvironment.h"
#include "game/board/scene/BoardHelper.h"
#include "game/board/scene/BoardTokenController.h"
#include "game/board/scene/BoardTouchController.h"
#include "game/board/scene/DiceAnimationController.h"
#include "game/board/scene/MorvikAdView.h"
#include "game/board/scene/TokenFollowCamera.h"
#include "ui/windows/ModuleContainer.h"

namespace Engine {
class Views;
}

namespace Game {

// The board in its surroundings. The scene has one, which is a service like its other views.
//
// All of it is there from the beginning, but for the cells and what surrounds them. To exchange the token or
// the dice, destroy the old ones, and put the new ones below the board and into its field.
class BoardView : public ModuleContainer {
public:
    SLOTS(Transform, cellPlaceHolders, BoardHelper::boardSize);
    std::array<Ref<BaseCellView>, BoardHelper::boardSize> cells; // once the board is generated

    SLOT(BoardTokenController, token);
    SLOT(DiceAnimationController, dice);
    OPTIONAL(DiceAnimationController, policeDie);
    OPTIONAL(BoardEnvironment, environment); // that of the player's location, once the board is generated

    SLOT(MorvikAdView, mascot); // mostly hidden

    SLOT(TokenFollowCamera, camera);
    SLOT(BoardTouchController, touch);
};

// The templates of the board and of all that stands and lies on it.
void AddBoardViews(Views& views);
void AddCellViews(Views& views);
void AddEnvironmentViews(Views& views);

}
