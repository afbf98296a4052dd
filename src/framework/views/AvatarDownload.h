#pragma once

#include "base/Task.h"

namespace Engine {
class Sprite;
class Texture;
struct WebQuery;
}

namespace ZandorraSDK {

// Makes the picture smaller, in its proportions, if a side is longer than that.
Texture Shrink(Texture picture, int32_t maxSide);

// Loads a picture from the web and shrinks it. A redirect is followed over https only, and without the
// query's headers. Throws when the picture can't be had or is larger than the query or `maxPixels` allow.
Task<Texture> DownloadPicture(WebQuery query, int32_t maxSide, int64_t maxPixels = 4096 * 4096);

// A player's picture from the web, kept until it is unloaded. Its address comes from other players, so only
// https and pictures of a fitting size are taken. Throws when it can't be had.
Task<Ref<Sprite>> DownloadAvatar(std::string url, std::string name);

}
