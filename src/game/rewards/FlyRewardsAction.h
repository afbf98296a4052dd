#pragma once

#include "engine/scene/Transform.h"
#include "framework/actions/Flow.h"
#include "framework/views/UILayers.h"
#include "game/items/OwedItems.h"

namespace Game {

// What flies, from where to where. Money and dice know their picture and their counter.
struct RewardFlight {
    int64_t Amount = 0;
    ItemType Type = ItemType::Empty;
    std::string Picture;  // for all others
    Ref<Transform> Start; // a part of a view, or a thing on the board
    Ref<Transform> End;

    float Scale = 1;
    float Radius = 1;               // of the heap that they scatter into, where the screen is 10 high
    float Speed = 5;                // a second
    OwedItems::Id Owed = 0;     // that is paid when the first of it is there, or nothing can fly
    std::function<void()> OnFinish; // at the same moment
};

// Carries what was won to where it is counted: a heap of it scatters and goes there one after another.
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

// Where a thing is seen among the flat ones.
Vec3 PlaceOnCanvas(const Transform& thing);

}
