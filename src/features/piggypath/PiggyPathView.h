#pragma once

#include "engine/motion/Tween.h"
#include "game/rewards/PathStep.h"

namespace Engine {
class ScrollView;
}

namespace Game {

class IAudioManager;

// A stone on the path, or its main prize.
class PiggyPathStepView : public Component {
public:
    SLOT(Button, button);
    SLOT(PathStepView, stone);
};

// The road from one stone to the next.
class PiggyPathStretchView : public Component {
public:
    SLOT(LayoutRect, walked);
};

struct PiggyPathStone {
    Rewards Prize;
    std::string Words;
    bool IsTaken = false;
};

// A path that winds up over the meadow to its main prize, and the pig that walks it.
class PiggyPathView : public Component, public Injectable {
public:
    Event<size_t> STEP_CLICKED;

    SLOT(ScrollView, meadow);
    SLOT(LayoutRect, ground);
    SLOT(LayoutRect, road);
    SLOT(LayoutRect, stones);
    TEMPLATE(PiggyPathStretchView, stretch);
    TEMPLATE(PiggyPathStepView, step);
    SLOT(PiggyPathStepView, main); // the last step, which is always in sight
    SLOT(Image, lock);             // of the whole path, until it is bought
    SLOT(Image, pig);

    void Show(std::vector<PiggyPathStone> steps, bool isLocked);
    const Ref<PiggyPathStepView>& StepAt(size_t step) const { return _steps.at(step); }

    // Places are counted in steps from the first stone.
    void MoveTo(float place);
    Tween WalkTo(float place); // each stone that it passes rings a little higher
    void Refuse();
    void Unlock();

    static void Build(Engine::Build& b);

private:
    void Lay(size_t count);
    Ref<PiggyPathStretchView> LayRoad(Vec2 from, Vec2 to);
    void ShowStep(size_t step);
    void Reach(size_t step);
    Vec2 PointAt(float place) const;

    std::vector<PiggyPathStone> _content;
    std::vector<Ref<PiggyPathStepView>> _steps;
    std::vector<Ref<PiggyPathStretchView>> _road;
    std::vector<Vec2> _corners; // where the road begins, and all steps
    float _place = -1;
    Tween _walk;
    int32_t _rung = 0; // the stones that have rung on this walk

    Inject<IAudioManager> _audio{this};
};

}
