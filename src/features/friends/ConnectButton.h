#pragma once

#include "engine/scene/Fields.h"

namespace Engine {
class Button;
}

namespace Game {

class ModuleManager;

// Logs the player in to the social network to find friends there. After that it hides itself:
//
//     b.Use<ConnectButton>("connect", Size(400, 150));
class ConnectButton : public Component {
public:
    SLOT(Button, button);
};

void AddConnectButton(ModuleManager& modules);

}
