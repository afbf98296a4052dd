#pragma once

namespace Engine {

// Which families of compressed textures the graphics driver reads. Without a window there is none, and
// software reads nothing of the kind.
namespace TextureFormatSupports {

bool DXT();
bool ASTC();
bool PVRTC();
bool ETC2();

}

}
