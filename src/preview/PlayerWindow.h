#pragma once

#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/ScrollView.h"

namespace Preview {

using namespace Engine;

// Lets the player choose a name and an avatar. It can be dragged about.
class PlayerWindow : public Component, public DragHandler {
public:
    using Needs = ClipPlayer;

    Event<const std::string&> NAMED;

    void SetName(std::string_view name) { this->name->SetText(name); }
    void Save();
    void Close();

    void OnCreate() override;
    void OnEnable() override;
    void OnDrag(PointerEvent& event) override;

    SLOT(InputField, name);
    SLOTS(Button, ideas); // names to choose from
    SLOT(Button, save);
    SLOT(Button, close);

private:
    Routine PlayOut();
};

}
