#pragma once

namespace ZandorraSDK {
class IContext;
}

namespace Game {

namespace SceneNames {

inline constexpr const char* Splash = "Splash";
inline constexpr const char* Main = "Main";

}

// Shows the splash scene, which leads to the main one. The program begins here, and every restart in the
// splash scene. Each time the game has been put together, `extend` may add to it.
void StartGame(void (*extend)(IContext& game) = nullptr);

}
