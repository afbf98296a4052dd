#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Image.h"

namespace Engine {
class Views;
}

namespace Game {

// A treasure chest, closed at first.
class ChestView : public Component {
public:
    SLOTS(Image, wood);
    SLOTS(Image, metal);
    SLOT(LayoutRect, lid);     // of the closed chest
    SLOT(LayoutRect, openLid); // of the open one, with the light that comes out
    SLOT(LayoutRect, mouth);   // where the light begins

    void SetKind(std::string_view animation);

    Routine Fall(); // the chest falls, and hops when it has landed
    void Burst();
};

void AddChestView(Views& views);

}
