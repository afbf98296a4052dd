#pragma once

namespace ZandorraSDK {
class IContext;
}

namespace Game {

// The whole game, and what else is added to it.
void BuildMainScene(void (*extend)(IContext& game));

}
