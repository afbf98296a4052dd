#pragma once

#include "base/Color.h"
#include "base/Vector.h"

namespace Engine {

class RenderTexture;
class Texture;

// A corner of a triangle.
struct Vertex {
    Vec2 position;
    Color32 color;
    Vec2 uv; // the place in the picture; (1, 1) is the corner opposite to (0, 0)
};

struct PixelRect {
    int32_t left = 0, top = 0, right = 0, bottom = 0; // the last two lie outside
};

// Where triangles become pixels. Here everything counts from the upper left corner, places in pictures too.
class Surface {
public:
    virtual ~Surface() = default;

    // Chooses what is drawn into: a picture, or none for the frame. Nothing is clipped afterwards.
    virtual void SetTarget(RenderTexture* picture) = 0;
    virtual Vec2 Size() const = 0; // of the target
    virtual void SetClip(const PixelRect& clip) = 0;

    virtual void Clear(Color32 color) = 0;
    // Three corners to a triangle. A pixel belongs to the triangle that covers its middle.
    virtual void Draw(std::span<const Vertex> triangles, const Texture* texture) = 0;
    // The same as light, by which nothing grows darker.
    virtual void Shine(std::span<const Vertex> triangles) = 0;

    virtual void Show() = 0;
    virtual Texture Read() const = 0;
};

}
