#pragma once

#include "game/lobby/HudItems.h"
#include "game/shop/OfferItemInfo.h"

namespace Game {

class AdsManager;
class GameDiceProgressManager;
class GameOffers;
class IJoinedEvents;
class WindowsManager;

// Puts buttons beside the board that pay the player for watching an advertisement: one for a player without
// dice, and one for everybody.
class AdButtons : public Manager {
protected:
    void Initialize() override;

private:
    void Check();
    void Fill(HudItems& items);

    std::map<std::string_view, OfferItemInfo> _offers; // of the buttons that are shown, by placement

    Inject<AdsManager> _ads{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<IJoinedEvents> _events{this};
    Inject<GameStateManager> _states{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<WindowsManager> _windows{this};
};

}
