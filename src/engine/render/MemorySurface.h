#pragma once

#include "engine/assets/Texture.h"
#include "engine/render/Surface.h"

namespace Engine {

// Draws without any display or driver, the same on every machine.
class MemorySurface : public Surface {
public:
    MemorySurface(int32_t width, int32_t height);

    void SetTarget(RenderTexture* picture) override;
    Vec2 Size() const override { return {_width, _height}; }
    void SetClip(const PixelRect& clip) override;

    void Clear(Color32 color) override;
    void Draw(std::span<const Vertex> triangles, const Texture* texture) override;
    void Shine(std::span<const Vertex> triangles) override;

    void Show() override {}
    Texture Read() const override;

private:
    size_t TraceShape(std::span<const Vertex> triangles, const Texture* texture);
    // Draws a shape of which three corners are known.
    void DrawShape(const Vertex& first, const Vertex& second, const Vertex& third, const Texture* texture);

    Texture _frame;
    std::span<Color32> _pixels; // of the target
    int32_t _width = 0, _height = 0;
    PixelRect _clip;
    bool _isShining = false;
    std::vector<Vec2> _ring; // around the shape that is drawn now
};

}
