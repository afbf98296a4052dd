#pragma once

namespace ZandorraSDK {
class IContext;
}

namespace Game {

using ZandorraSDK::IContext;

// What the player can buy, and the windows and buttons that sell it.
void InstallShop(IContext& game);

}
