#pragma once

#include "base/Task.h"

namespace Engine {
class Sprite;
}

namespace ZandorraSDK {

// A player's picture from the web, kept until it is unloaded. Its address comes from other players, so only
// https and pictures of a fitting size are taken. Throws when it can't be had.
Task<Ref<Sprite>> DownloadAvatar(std::string url, std::string name);

}
