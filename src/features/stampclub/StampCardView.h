#pragma once

#include "base/Task.h"
#include "engine/assets/Theme.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rays.h"
#include "framework/context/Inject.h"
#include "game/rewards/RewardCells.h"

namespace Engine {
class Build;
}

namespace Game {

class IAudioManager;

// A hole in the card, with the shape of the missing ball.
class StampHoleView : public Component {
public:
    SLOT(Rays, rays);
    SLOT(Image, shape);
    SLOT(Image, ball);
};

// The card that the player is filling.
class StampCardView : public Component, public Injectable {
public:
    SLOT(Text, name);
    SLOT(LayoutRect, room);
    TEMPLATE(StampHoleView, hole);
    SLOT(Image, prize);
    SLOT(RewardLineView, rewards);

    void Show(std::string_view name, int32_t holes, int32_t balls, const Rewards& rewards);

    Task<> RollIn(int32_t from, int32_t to); // fills the holes from `from` to before `to`
    Task<> TurnOver();

    static inline const Plate paper{.color = Theme::cream, .corners = 60, .edge = 16, .shadow = 14};
    static void Build(Engine::Build& b);

private:
    Task<> RollIn(StampHoleView& hole, int32_t note);

    std::vector<Ref<StampHoleView>> _holes;

    Inject<IAudioManager> _audio{this};
};

}
