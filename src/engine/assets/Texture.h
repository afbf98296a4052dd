#pragma once

#include "base/ByteView.h"
#include "base/Color.h"
#include "base/Ref.h"

namespace Engine {

// A picture in memory. Whoever draws it keeps a copy for the screen and renews it after changes.
class Texture : public Tracked {
public:
    Texture(int32_t width, int32_t height, Color32 color = {});

    // PNG or JPEG, upright however the camera was held. None for anything else, for damaged data and for more
    // than `maxPixels`.
    static std::optional<Texture> Decode(ByteView file, int64_t maxPixels = 4096 * 4096);
    std::vector<uint8_t> EncodePng() const;
    std::vector<uint8_t> EncodeJpeg() const; // what can be seen through lies on white

    int32_t Width() const { return _width; }
    int32_t Height() const { return _height; }

    // Row by row from the top.
    std::span<const Color32> Pixels() const { return _pixels; }
    std::span<Color32> EditPixels()
    {
        ++_version;
        _half = nullptr;
        return _pixels;
    }
    uint32_t Version() const { return _version; } // grows with every change

    Texture Resized(int32_t width, int32_t height) const;
    // Itself, or a smaller copy, which looks better where it covers only so many pixels of the screen.
    virtual const Texture& ShownOn(float pixels) const;

    // Smoothing mixes neighbours. So that no rim appears, what is invisible takes the colour beside it.
    void ColorRims();

private:
    Color32 Mean(float left, float top, float width, float height) const;

    int32_t _width, _height;
    uint32_t _version = 0;
    std::vector<Color32> _pixels;
    mutable std::shared_ptr<const Texture> _half; // made when it is first needed
};

// A picture that a painter draws into. What it shows in a window stays with the graphics driver.
class RenderTexture : public Texture {
public:
    RenderTexture(int32_t width, int32_t height) : Texture(width, height, {0, 0, 0, 0}) {}

    const Texture& ShownOn(float pixels) const override { return *this; }
};

}
