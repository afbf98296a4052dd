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
    std::span<const Color32> Pixels() const
    {
        if (!HasPixels())
            ReadAgain();
        return _pixels;
    }
    std::span<Color32> EditPixels();
    uint32_t Version() const { return _version; } // grows with every change

    Texture Resized(int32_t width, int32_t height) const;
    // Itself, or a smaller copy, which looks better where it covers only so many pixels of the screen.
    virtual const Texture& ShownOn(float pixels) const;

    // A picture that can be read again from this source doesn't need its pixels while nobody looks at it.
    using Source = std::function<std::optional<Texture>()>;
    void SetSource(Source source);
    // Lets go the pixels of all that have a source and weren't shown for so many seconds. The smaller copies
    // stay: they weigh little, and a window full of them opens at once.
    static void UnloadUnused(double unseenFor);
    bool HasPixels() const { return !_pixels.empty(); }

    // Smoothing mixes neighbours. So that no rim appears, what is invisible takes the colour beside it.
    void ColorRims();

private:
    void ReadAgain() const;
    Color32 Mean(float left, float top, float width, float height) const;

    int32_t _width, _height;
    uint32_t _version = 0;
    mutable std::vector<Color32> _pixels; // none: to be read again
    Source _source;
    mutable double _shownAt = 0;
    mutable std::shared_ptr<const Texture> _half; // made when it is first needed
};

// A picture that a painter draws into. What it shows in a window stays with the graphics driver.
class RenderTexture : public Texture {
public:
    RenderTexture(int32_t width, int32_t height) : Texture(width, height, {0, 0, 0, 0}) {}

    const Texture& ShownOn(float pixels) const override { return *this; }
};

}
