#pragma once

#include "base/Color.h"
#include "base/Rect.h"
#include "base/Ref.h"
#include "engine/assets/Texture.h"

namespace Engine {

// A picture for the screen. There is one object for each name, so two places show the same picture exactly
// when they hold the same sprite. Until an artist has made it, an emoji stands in, or a rounded tile with a
// caption.
class Sprite : public Tracked {
public:
    explicit Sprite(std::string name) : name(std::move(name)) {}
    // The whole picture.
    Sprite(std::string name, Ref<Texture> texture)
        : name(std::move(name)),
          texture(texture),
          rect(0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height()))
    {}

    std::string name;
    Ref<Texture> texture;
    Rect rect{0, 0, 100, 100}; // its part of the texture, in pixels from the lower left
    bool keepsShape = false;   // is never stretched

    Color tileColor;
    std::string caption;
};

// An asset that carries one sprite.
class SpriteHolder : public Tracked {
public:
    explicit SpriteHolder(Ref<Sprite> sprite) : sprite(sprite) {}

    Ref<Sprite> sprite;
};

}
