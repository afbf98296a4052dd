#pragma once

namespace ZandorraSDK {
class IContext;
}

namespace Game {

using ZandorraSDK::IContext;

// What the player can buy, and where he comes upon it.
void InstallShop(IContext& game);

}
