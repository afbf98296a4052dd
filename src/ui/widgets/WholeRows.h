#pragma once

#include "engine/ui/ScrollView.h"

namespace Game {

// Lets a list end with a whole row. The one that would be cut comes when the player scrolls.
class WholeRows : public Component {
public:
    using Needs = ScrollView;

    void OnLateUpdate() override;
};

}
