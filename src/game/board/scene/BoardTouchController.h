#pragma once

#include "base/Event.h"
#include "engine/scene/TouchCamera.h"

namespace Game {

class BaseCellView;
class ModuleManager;

// Tells what the player taps on the board. A long touch, a second finger or a drag is no tap.
class BoardTouchController : public Component {
public:
    using Needs = TouchInput;

    Event<const Ref<BaseCellView>&> ON_CELLVIEW_CLICK;
    Event<> ON_COMMUNITY_CHEST_CLICK;
    Event<> ON_SUPER_REWARD_CLICK; // the player has tapped the mascot

    bool onlyMascot = false; // during a throw only the mascot can be tapped

    void OnUpdate() override;

private:
    void Tap(Vec2 point);

    Vec2 _start{};
    double _startTime = 0;
    bool _isPressed = false;
};
void AddBoardTouch(ModuleManager& modules);

}
