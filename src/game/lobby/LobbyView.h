#pragma once

#include "base/Waits.h"
#include "game/lobby/DiceProgress.h"
#include "game/lobby/GameCheckPointsView.h"
#include "game/lobby/GameHud.h"
#include "game/lobby/GameMenu.h"
#include "game/lobby/HudColumn.h"
#include "game/lobby/PlayButton.h"
#include "game/lobby/PlayMultiplier.h"
#include "ui/windows/ModuleContainer.h"

namespace Game {

// All that lies around the board. The scene has one, which is a service like its other views.
// `GameUIManager::InitGameUI` fills it.
class LobbyView : public ModuleContainer {
public:
    SLOT(GameHudView, gameHud);
    SLOT(LayoutRect, topCenter);
    SLOT(GameCheckPointsView, checkPoints); // lies in `topCenter`

    SLOT(HudColumnView, leftItems);
    SLOT(HudColumnView, rightItems);

    SLOT(CanvasGroup, bottom); // holds what the thumb reaches
    SLOT(LayoutRect, dice);    // holds what belongs to a throw
    SLOT(DiceProgressView, diceProgress);
    SLOT(PlayButtonView, playButton);
    SLOT(PlayMultiplierView, multiplier);
    SLOT(GameMenuView, gameMenu);

    // These slide parts in or out, and may turn back on the way. `co_await` lasts until the part has arrived.
    Tween ShowHud(bool isShown, bool atOnce = false);
    Tween ShowMenu(bool isShown, bool atOnce = false); // the whole bottom
    Tween ShowTopCenter(bool isShown, bool atOnce = false);
    void ShowItems(bool isShown, bool atOnce = false);
    void ShowAll(bool isShown);
    bool IsSliding() const; // the HUD or the menu

    // While the city is shown, only the HUD stays.
    Task<> SwitchToBoard();
    void SwitchToCity();

    void OnSizeChanged() override;
};
void AddLobbyView(Views& views);

}
