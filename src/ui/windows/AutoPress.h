#pragma once

#include "engine/ui/Button.h"

namespace Engine {
class Views;
}

namespace Game {

// Shows a bar on the card of the button's window. When it has run out, the button is pressed as by the
// player.
void PressSoon(const Ref<Button>& button);

void AddAutoPress(Views& views);

}
