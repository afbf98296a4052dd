#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/board/ThrowBet.h"

namespace Engine {
class Views;
}

namespace Game {

struct GameOpponentData;
class SpriteManager;

// Who the other player is, and how many times it counts. Templates put it where they like:
//
//     b.Use<UIPlayerInfoView>("opponent", Top(40));
class UIPlayerInfoView : public Component {
public:
    SLOT(Image, avatar);
    SLOT(Text, playerName);
    SLOT(Text, factor);
    SLOT(Button, change); // for somebody else

    void Show(const GameOpponentData& player, const ThrowBet& bet, SpriteManager& sprites);
    void SetChangeEnable(bool isEnabled);
};

void AddPlayerInfo(Views& views);

}
