#pragma once

#include "engine/assets/Build.h"
#include "game/items/BoosterKind.h"

namespace Game {

class ModuleManager;

// Shows an active booster on the bar that it speeds up.
class BoosterPillView : public Component {
public:
    const RecordType* kind = nullptr;
    SLOT(Button, button);
    SLOT(Image, frame); // the picture's own frame, in place of the plate
    SLOT(Image, icon);
    SLOT(Text, title);
    SLOT(Text, sign);
    SLOT(Text, time);
};

// Puts the pill into the template of the bar that the booster speeds up. A pill with a title is higher.
template <std::derived_from<Booster> Kind> void PutBooster(Build& b, const Place& place)
{
    bool hasTitle = *BoosterKind::Of(&recordType<Kind>).HudTitle;
    b.Use<BoosterPillView>("booster", place.Sized(220, hasTitle ? 86 : 60))->kind = &recordType<Kind>;
}

void AddBoosterPill(ModuleManager& modules);

}
