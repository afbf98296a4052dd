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

// The opponent's name and picture, with the player's bet:
//
//     b.Use<UIPlayerInfoView>("opponent", Top(40));
class UIPlayerInfoView : public Component {
public:
    SLOT(Image, avatar);
    SLOT(Text, playerName);
    SLOT(Text, factor);
    SLOT(Button, change); // asks for another opponent

    void Show(const GameOpponentData& player, const ThrowBet& bet, SpriteManager& sprites);
    void SetChangeEnable(bool isEnabled);
};

void AddPlayerInfo(Views& views);

}
