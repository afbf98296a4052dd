#pragma once

#include "engine/scene/Component.h"

namespace Engine {

class SolidPainter;

// Something in space that cameras see.
class Visual : public Component {
public:
    // Called for each frame that is drawn. What is only referred to must last until then.
    virtual void AddTo(SolidPainter& painter) const = 0;
};

}
