#pragma once

#include "features/cards/CardView.h"

namespace Game {

class GameCardsManager;

// A set as the album shows it: a pocket out of which its best cards look, with a dot for each.
class SetPocketView : public Component, public Injectable {
public:
    SLOT(Button, button);
    SLOTS(CardView, cards, 3); // left, right, and before them the best one
    SLOT(Image, inside);
    SLOT(Image, front);
    SLOT(Text, title);
    SLOT(Text, count);
    SLOT(LayoutRect, dots);
    TEMPLATE(Image, dot);
    SLOT(LayoutRect, complete);

    void Show(size_t set, bool isFull = false); // else as far as the player has come

    static void Build(Engine::Build& b); // 470 wide, and so high:
    static float Height();

private:
    Inject<GameCardsManager> _album{this};
    Inject<LocalizationManager> _texts{this};
};

}
