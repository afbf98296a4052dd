#pragma once

namespace ZandorraSDK {
class IContext;
}

namespace Game {

// Puts the whole game into the scene. Then `extend` may add to it.
void BuildMainScene(void (*extend)(IContext& game));

}
