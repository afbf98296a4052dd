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
    void DrawTriangle(std::array<const Vertex*, 3> corners, const Texture* texture);
    void DrawParallelogram(const std::array<const Vertex*, 4>& ring, const Texture* texture);
    // From the top to the bottom, past one corner on either side. A triangle's other one is the bottom.
    void DrawShape(const Vertex& first, const Vertex& second, const Vertex& other, const Vertex& last,
        const Texture* texture);

    Texture _frame;
    std::span<Color32> _pixels; // of the target
    int32_t _width = 0, _height = 0;
    PixelRect _clip;
    bool _isShining = false;
};

}
