#pragma once

#include "base/Event.h"
#include "engine/scene/TouchCamera.h"

namespace Game {

class BaseCellView;
class ModuleManager;

// Tells what the player taps on the board: shortly, with one finger, and without dragging it.
class BoardTouchController : public Component {
public:
    using Needs = TouchInput;

    Event<const Ref<BaseCellView>&> ON_CELLVIEW_CLICK;
    Event<> ON_COMMUNITY_CHEST_CLICK;
    Event<> ON_SUPER_REWARD_CLICK; // the mascot

    bool onlyMascot = false; // while the dice are thrown

    void OnUpdate() override;

private:
    void Tap(Vec2 point);

    Vec2 _start{};
    double _startTime = 0;
    bool _isPressed = false;
};
void AddBoardTouch(ModuleManager& modules);

}
