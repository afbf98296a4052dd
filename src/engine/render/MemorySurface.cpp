#include "engine/render/MemorySurface.h"

#include <cmath>

namespace Engine {

namespace {

// Whatever changes evenly over a triangle: colours from 0 to 255, and the place in the picture in its pixels.
struct Shade {
    Vec4 color;
    Vec2 texel;

    Shade operator+(const Shade& other) const { return {color + other.color, texel + other.texel}; }
    Shade operator-(const Shade& other) const { return {color - other.color, texel - other.texel}; }
    Shade operator*(float factor) const { return {color * factor, texel * factor}; }
};

Shade ShadeOf(const Vertex& vertex, const Texture* texture)
{
    Color32 color = vertex.color;
    return {{color.r, color.g, color.b, color.a},
        texture ? vertex.uv * Vec2(texture->Width(), texture->Height()) : Vec2()};
}

// x * y / 255, rounded.
uint32_t Share(uint32_t x, uint32_t y)
{
    uint32_t product = x * y + 128;
    return (product + (product >> 8)) >> 8;
}

void Blend(Color32& below, uint32_t red, uint32_t green, uint32_t blue, uint32_t alpha)
{
    uint32_t rest = 255 - alpha;
    below = {static_cast<uint8_t>(Share(red, alpha) + Share(below.r, rest)),
        static_cast<uint8_t>(Share(green, alpha) + Share(below.g, rest)),
        static_cast<uint8_t>(Share(blue, alpha) + Share(below.b, rest)),
        static_cast<uint8_t>(alpha + Share(below.a, rest))};
}

void FillPlain(std::span<Color32> pixels, Color32 color)
{
    if (color.a == 255) {
        std::ranges::fill(pixels, color);
        return;
    }
    for (Color32& pixel : pixels)
        Blend(pixel, color.r, color.g, color.b, color.a);
}

void FillShaded(std::span<Color32> pixels, Vec4 color, const Vec4& step)
{
    color += 0.5f;
    for (Color32& pixel : pixels) {
        auto part = [&](int i) { return static_cast<uint32_t>(std::max(color[i], 0.f)); };
        Blend(pixel, part(0), part(1), part(2), part(3));
        color += step;
    }
}

// The four nearest pixels, each weighing as much as it is near.
Vec4 Sample(const Texture& texture, Vec2 texel)
{
    Vec2 last(texture.Width() - 1, texture.Height() - 1);
    Vec2 place = glm::clamp(texel - 0.5f, Vec2(0), last);
    auto x = static_cast<int32_t>(place.x), y = static_cast<int32_t>(place.y);
    float right = place.x - x, lower = place.y - y;
    auto pixel = [&](int32_t column, int32_t row) {
        Color32 color = texture.Pixels()[size_t(row) * texture.Width() + column];
        return Vec4(color.r, color.g, color.b, color.a);
    };
    constexpr float visible = 1 / 512.f;
    Vec4 color = pixel(x, y);
    if (right > visible || lower > visible) {
        int32_t nextX = std::min(x + 1, texture.Width() - 1), nextY = std::min(y + 1, texture.Height() - 1);
        Vec4 above = color + (pixel(nextX, y) - color) * right;
        Vec4 below = pixel(x, nextY) + (pixel(nextX, nextY) - pixel(x, nextY)) * right;
        color = above + (below - above) * lower;
    }
    return color;
}

void FillTextured(std::span<Color32> pixels, Shade shade, const Shade& step, const Texture& texture)
{
    for (Color32& pixel : pixels) {
        Vec4 color = glm::max(Sample(texture, shade.texel) * shade.color / 255.f, 0.f) + 0.5f;
        Blend(pixel, static_cast<uint32_t>(color.x), static_cast<uint32_t>(color.y),
            static_cast<uint32_t>(color.z), static_cast<uint32_t>(color.w));
        shade = shade + step;
    }
}

// The first pixel whose middle lies at or behind a place.
int32_t FirstPixel(float place)
{
    constexpr float farthest = 1e9f; // what lies further away still has to fit into a whole number
    return static_cast<int32_t>(std::ceil(std::clamp(place, -farthest, farthest) - 0.5f));
}

}

MemorySurface::MemorySurface(int32_t width, int32_t height) : _frame(width, height)
{
    SetTarget(nullptr);
}

void MemorySurface::SetTarget(RenderTexture* picture)
{
    Texture& target = picture ? *picture : _frame;
    _pixels = target.EditPixels();
    _width = target.Width();
    _height = target.Height();
    _clip = {0, 0, _width, _height};
}

void MemorySurface::SetClip(const PixelRect& clip)
{
    _clip = {std::max(clip.left, 0), std::max(clip.top, 0), std::min(clip.right, _width),
        std::min(clip.bottom, _height)};
}

void MemorySurface::Clear(Color32 color)
{
    std::ranges::fill(_pixels, color);
}

Texture MemorySurface::Read() const
{
    return _frame;
}

void MemorySurface::Draw(std::span<const Vertex> triangles, const Texture* texture)
{
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        DrawTriangle(triangles[i], triangles[i + 1], triangles[i + 2], texture);
}

void MemorySurface::DrawTriangle(const Vertex& a, const Vertex& b, const Vertex& c, const Texture* texture)
{
    const Vertex* corners[] = {&a, &b, &c};
    std::ranges::sort(corners, {}, [](const Vertex* corner) { return corner->position.y; });
    Vec2 top = corners[0]->position, middle = corners[1]->position, bottom = corners[2]->position;

    Vec2 toMiddle = middle - top, toBottom = bottom - top;
    float area = toMiddle.x * toBottom.y - toMiddle.y * toBottom.x;
    if (!(std::abs(area) > 1e-6f) || !(std::abs(area) < 1e12f))
        return;

    Shade first = ShadeOf(*corners[0], texture);
    Shade byMiddle = ShadeOf(*corners[1], texture) - first, byBottom = ShadeOf(*corners[2], texture) - first;
    Shade right = (byMiddle * toBottom.y - byBottom * toMiddle.y) * (1 / area);
    Shade down = (byBottom * toMiddle.x - byMiddle * toBottom.x) * (1 / area);
    bool isPlain = !texture && a.color == b.color && b.color == c.color;

    // Two triangles with a common side cut it at the very same places, so they leave no gap.
    auto cross = [](Vec2 from, Vec2 to, float y) {
        return from.x + (to.x - from.x) * ((y - from.y) / (to.y - from.y));
    };
    int32_t lastRow = std::min(FirstPixel(bottom.y), _clip.bottom);
    for (int32_t row = std::max(FirstPixel(top.y), _clip.top); row < lastRow; ++row) {
        float y = row + 0.5f;
        float oneEnd = cross(top, bottom, y);
        float otherEnd = y < middle.y ? cross(top, middle, y) : cross(middle, bottom, y);
        int32_t from = std::max(FirstPixel(std::min(oneEnd, otherEnd)), _clip.left);
        int32_t to = std::min(FirstPixel(std::max(oneEnd, otherEnd)), _clip.right);
        if (from >= to)
            continue;

        auto pixels = _pixels.subspan(size_t(row) * _width + from, to - from);
        if (isPlain) {
            FillPlain(pixels, a.color);
            continue;
        }
        Shade shade = first + right * (from + 0.5f - top.x) + down * (y - top.y);
        if (texture)
            FillTextured(pixels, shade, right, *texture);
        else
            FillShaded(pixels, shade.color, right.color);
    }
}

}
