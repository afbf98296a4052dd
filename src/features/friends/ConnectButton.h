#pragma once

#include "engine/scene/Fields.h"

namespace Engine {
class Button;
}

namespace Game {

class ModuleManager;

// Brings the player's friends from the social network, and is gone once he is logged in there:
//
//     b.Use<ConnectButton>("connect", Size(400, 150));
class ConnectButton : public Component {
public:
    SLOT(Button, button);
};

void AddConnectButton(ModuleManager& modules);

}
