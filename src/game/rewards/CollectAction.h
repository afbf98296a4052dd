#pragma once

#include "engine/scene/Transform.h"
#include "framework/actions/Flow.h"
#include "framework/views/UILayers.h"

namespace Engine {
class Views;
}

namespace Game {

// Something that the board has paid besides money, such as the points of an event.
struct CollectedItem {
    std::string Picture;
    std::string Words; // in place of an amount
    int64_t Amount = 0;
    int64_t BoostedAmount = 0;  // the amount with a booster; 0: none is active
    std::string BoosterPicture; // in place of the first one, once the amount is boosted
    std::optional<Color> BoosterColor;
    Ref<Transform> Start; // where it lay
    Ref<Transform> End;   // where it is counted
    int32_t Pieces = 1;   // how many pictures fly there
};

// Shows such an item large over its place, with its amount, and lets it fly to its counter.
class CollectAction : public Flow {
public:
    explicit CollectAction(CollectedItem item) : _item(std::move(item)) {}

private:
    Routine Run() override;
    void Dispose() override;

    CollectedItem _item;
    Ref<SceneObject> _view;

    Inject<UILayers> _layers{this};
};

void AddCollectAnimation(Views& views);

}
