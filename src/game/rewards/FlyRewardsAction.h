#pragma once

#include "engine/scene/Transform.h"
#include "framework/actions/Flow.h"
#include "framework/views/UILayers.h"
#include "game/items/OwedItems.h"

namespace Game {

// A thing that flies from one place to another. Money and dice need neither a picture nor an end.
struct RewardFlight {
    int64_t Amount = 0;
    ItemType Type = ItemType::Empty;
    std::string Picture;  // the picture of things of any other type
    Ref<Transform> Start; // a part of a view, or a thing on the board
    Ref<Transform> End;

    float Scale = 1;
    float Radius = 1;               // of the heap into which the pictures scatter; the screen is 10 high
    float Speed = 5;                // in the same measure, for each second
    OwedId Owed = 0;                // paid when the first picture arrives, or at once if none can fly
    std::function<void()> OnFinish; // called when the first picture arrives
};

// Carries what was won to its counter: a heap of pictures scatters, then they fly there one after another.
//
//     _actions->AddAction<FlyRewardsAction>(
//         RewardFlight{.Amount = 500, .Type = ItemType::Money, .Start = cell->GetTransform()});
//
// For the cells of a window there is CollectRewardAction.
class FlyRewardsAction : public Flow {
public:
    explicit FlyRewardsAction(RewardFlight flight) : _flight(std::move(flight)) {}

private:
    Routine Run() override;

    RewardFlight _flight;

    Inject<OwedItems> _owed{this};
    Inject<UILayers> _layers{this};
};

// Returns where on the canvases a thing is seen, be it flat or on the board.
Vec3 PlaceOnCanvas(const Transform& thing);

}
