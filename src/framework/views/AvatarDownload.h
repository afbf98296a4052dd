#pragma once

#include "base/Task.h"

namespace Engine {
class Sprite;
class Texture;
struct WebQuery;
}

namespace ZandorraSDK {

// Itself, or a smaller copy in its proportions, with no side longer than that.
Texture Shrink(Texture picture, int32_t maxSide);

// A picture from the web, of a fitting size, and then shrunk. A redirect is followed over https only, and
// without the query's headers. Throws when it can't be had.
Task<Texture> DownloadPicture(WebQuery query, int32_t maxSide);

// A player's picture from the web, kept until it is unloaded. Its address comes from other players, so only
// https and pictures of a fitting size are taken. Throws when it can't be had.
Task<Ref<Sprite>> DownloadAvatar(std::string url, std::string name);

}
