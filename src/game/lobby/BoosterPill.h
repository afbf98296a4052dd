#pragma once

#include "engine/assets/Build.h"
#include "shared/Boosters.h"

namespace Game {

class ModuleManager;

// Shows an active booster on the bar that it speeds up.
class BoosterPillView : public Component {
public:
    const RecordType* kind = nullptr;
    SLOT(Button, button);
    SLOT(Image, frame); // in place of the plate
    SLOT(Image, icon);
    SLOT(Text, sign);
    SLOT(Text, time);
};

// Belongs into the template of that bar.
template <std::derived_from<Booster> Kind> void PutBooster(Build& b, const Place& place)
{
    b.Use<BoosterPillView>("booster", place.Sized(220, 60))->kind = &recordType<Kind>;
}

void AddBoosterPill(ModuleManager& modules);

}
