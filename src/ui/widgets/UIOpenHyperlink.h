#pragma once

#include "base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Text.h"

namespace Game {

// Opens the links of the text on its object: web addresses, or places in the game, which begin with "#".
class UIOpenHyperlink : public Component, public ClickHandler {
public:
    using Needs = Text;

    Event<std::string> onHyperlinkOpen; // after the page was opened
    Event<std::string> onLocalLinkOpen;

    void OnEnable() override { Object()->Get<Text>()->receivesTouches = true; }
    void OnPointerClick(PointerEvent& event) override;
};

}
