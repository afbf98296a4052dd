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
    SLOT(LayoutRect, lid);     // as long as it is closed
    SLOT(LayoutRect, openLid); // with the light that comes out
    SLOT(LayoutRect, mouth);   // where that begins

    void SetKind(std::string_view animation);

    Routine Fall(); // and hop
    void Burst();
};

void AddChestView(Views& views);

}
