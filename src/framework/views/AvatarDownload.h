#pragma once

#include "base/Task.h"

namespace Engine {
class Sprite;
class Texture;
struct WebQuery;
}

namespace ZandorraSDK {

// A picture from the web, of a fitting size. A redirect is followed over https only, and without the query's
// headers. Throws when it can't be had.
Task<Texture> DownloadPicture(WebQuery query);

// A player's picture from the web, kept until it is unloaded. Its address comes from other players, so only
// https and pictures of a fitting size are taken. Throws when it can't be had.
Task<Ref<Sprite>> DownloadAvatar(std::string url, std::string name);

}
