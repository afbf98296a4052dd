#pragma once

#include "features/cards/CardView.h"

namespace Game {

class GameCardsManager;

// A set as the album shows it: a pocket with its best cards looking out, and a dot for each card.
class SetPocketView : public Component, public Injectable {
public:
    SLOT(Button, button);
    SLOTS(CardView, cards, 3); // left, right, and in front of them the best one
    SLOT(Image, inside);
    SLOT(Image, front);
    SLOT(Text, title);
    SLOT(Text, count);
    SLOT(LayoutRect, dots);
    TEMPLATE(Image, dot);
    SLOT(LayoutRect, complete);

    void Show(size_t set);     // with the cards that the player has
    void ShowFull(size_t set); // with all its cards

    static void Build(Engine::Build& b); // 470 wide and `Height()` high
    static float Height();

private:
    using IsOwned = std::function<bool(const Profile::CardItemDto&)>;
    void Show(size_t set, const IsOwned& isOwned);

    Inject<GameCardsManager> _album{this};
    Inject<LocalizationManager> _texts{this};
};

}
