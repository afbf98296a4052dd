/*
 * Joins the wheel to the game: its view, the two windows and the two steps that play back stars.
 * Both windows share one signature, so a loop can add them.
 */
#include "game/wheel/Wheel.h"

#include "game/board/playback/BoardSteps.h"
#include "game/wheel/AdsWheelOfFortunePopup.h"
#include "game/wheel/StarSteps.h"
#include "game/wheel/WheelOfFortuneWindow.h"
#include "game/wheel/WheelView.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallWheel(IContext& game)
{
    AddWheelView(Views::Get());
    for (auto add : {AddAdsWheelOfFortunePopup, AddWheelOfFortuneWindow})
        add(*game.Get<ModuleManager>());
    auto& steps = *game.Get<BoardSteps>();
    steps.Add<StarLevelChangedOutputSubAction>();
    steps.Add<StarsCollectOutputSubAction>();
}

}
