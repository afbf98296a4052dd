#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Rays.h"
#include "game/rewards/RewardCells.h"

namespace Engine {
class Build;
}

namespace Game {

ENUM(PathStepState, (Ahead), (Reached), (Passed));

// A step on the way to a prize: what the player gets there, and on a label what has to be done for it.
class PathStepView : public Component {
public:
    SLOT(Rays, rays);
    SLOT(Image, tile);
    SLOT(CanvasGroup, content);
    SLOT(RewardCellsView, rewards);
    SLOT(Image, tick);
    SLOT(Text, label);

    void Show(PathStepState state, const Rewards& items, std::string_view words);

    static constexpr Vec2 size{210, 250};
    static void Build(Engine::Build& b);
    static void BuildFloor(Engine::Build& b); // builds a floor with its number on a medal

private:
    std::optional<Color> _tileColor; // as it is in the template
};

}
