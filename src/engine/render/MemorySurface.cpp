#include "engine/render/MemorySurface.h"

#include <bit>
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

// The parts of a colour in 16 bits each, so that one operation serves all.
using Parts = uint16_t __attribute__((vector_size(8)));
using Bytes = uint8_t __attribute__((vector_size(4)));

Parts Spread(Color32 color)
{
    return __builtin_convertvector(std::bit_cast<Bytes>(color), Parts);
}

// Makes a colour from parts that are 256 times as large.
Color32 Joined(Parts sum)
{
    return std::bit_cast<Color32>(__builtin_convertvector(sum >> 8, Bytes));
}

// Makes a colour from parts that are 255 times as large.
Color32 Divided(Parts sum)
{
    sum += 128;
    return Joined(sum + (sum >> 8));
}

void Blend(Color32& below, Color32 color)
{
    Parts opaque = Spread({color.r, color.g, color.b, 255});
    below = Divided(opaque * uint16_t(color.a) + Spread(below) * uint16_t(255 - color.a));
}

bool IsSameHue(Color32 a, Color32 b)
{
    a.a = b.a;
    return a == b;
}

void FillPlain(std::span<Color32> pixels, Color32 color)
{
    if (color.a == 255) {
        std::ranges::fill(pixels, color);
        return;
    }
    for (Color32& pixel : pixels)
        Blend(pixel, color);
}

// Rounds a part from 0 to 255, which may lie a little outside at the rims.
uint8_t Rounded(float part)
{
    return static_cast<uint8_t>(std::max(part, 0.f) + 0.5f);
}
Color32 Rounded(const Vec4& color)
{
    return {Rounded(color.r), Rounded(color.g), Rounded(color.b), Rounded(color.a)};
}

void FillFading(std::span<Color32> pixels, Color32 color, float alpha, float step)
{
    for (Color32& pixel : pixels) {
        color.a = Rounded(alpha);
        Blend(pixel, color);
        alpha += step;
    }
}

void FillShaded(std::span<Color32> pixels, Vec4 color, const Vec4& step)
{
    for (Color32& pixel : pixels) {
        Blend(pixel, Rounded(color));
        color += step;
    }
}

// Brightens each pixel by so much of what it lacks to white as the light is strong.
void FillShining(std::span<Color32> pixels, Vec4 light, const Vec4& step)
{
    auto add = [](uint8_t& part, uint32_t light) { part += ((255 - part) * light + 127) / 255; };
    for (Color32& pixel : pixels) {
        Color32 shown = Rounded(light);
        add(pixel.r, shown.r);
        add(pixel.g, shown.g);
        add(pixel.b, shown.b);
        light += step;
    }
}

// What a texture is asked for at each pixel.
struct Texels {
    explicit Texels(const Texture& texture)
        : pixels(texture.Pixels().data()),
          width(texture.Width()),
          last(texture.Width() - 1, texture.Height() - 1)
    {}

    const Color32* pixels;
    size_t width;
    Vec2 last;
};

// The four nearest pixels, each weighing as much as it is near.
Color32 Sample(const Texels& texture, Vec2 texel)
{
    Vec2 place = glm::clamp(texel - 0.5f, Vec2(0), texture.last);
    auto x = static_cast<uint32_t>(place.x * 256 + 0.5f), y = static_cast<uint32_t>(place.y * 256 + 0.5f);
    uint32_t right = x & 255, lower = y & 255;
    const Color32* pixel = &texture.pixels[(y >> 8) * texture.width + (x >> 8)];
    if (right == 0 && lower == 0)
        return *pixel;

    size_t next = right > 0 ? 1 : 0, below = lower > 0 ? texture.width : 0;
    uint32_t both = right * lower >> 8;
    auto part = [](Color32 color, uint32_t weight) { return Spread(color) * static_cast<uint16_t>(weight); };
    return Joined(part(pixel[0], 256 - right - lower + both) + part(pixel[next], right - both) +
                  part(pixel[below], lower - both) + part(pixel[below + next], both) + 128);
}

Color32 Tinted(Color32 color, Color32 tint)
{
    return Divided(Spread(color) * Spread(tint));
}

void FillTextured(std::span<Color32> pixels, Shade shade, const Shade& step, const Texels& texture)
{
    for (Color32& pixel : pixels) {
        if (Color32 color = Sample(texture, shade.texel); color.a > 0) // most of a letter is empty
            Blend(pixel, Tinted(color, Rounded(shade.color)));
        shade = shade + step;
    }
}

// The same with one tint for all.
void FillTextured(std::span<Color32> pixels, Color32 tint, Vec2 texel, Vec2 step, const Texels& texture)
{
    for (Color32& pixel : pixels) {
        Color32 color = Sample(texture, texel);
        if (tint != Color32())
            color = Tinted(color, tint);
        if (color.a == 255)
            pixel = color;
        else if (color.a > 0)
            Blend(pixel, color);
        texel += step;
    }
}

// The first row between two others whose middle lies at or below a place.
int32_t FirstRow(float place, int32_t least, int32_t most)
{
    float middle = std::clamp(place, static_cast<float>(least), static_cast<float>(most)) - 0.5f;
    auto row = static_cast<int32_t>(middle);
    return row + (middle > static_cast<float>(row)); // rounded up, without a call
}

// One way round a convex shape, from its top to its bottom.
class Side {
public:
    Side(std::span<const Vec2> ring, size_t top, size_t step)
        : _ring(ring),
          _next(top),
          _step(step),
          _end(ring[top])
    {}

    // Where the side is at this height. It is asked from the top to the bottom.
    float At(float y)
    {
        while (y >= _end.y)
            GoOn();
        return _begin.x + _slope * (y - _begin.y);
    }

private:
    void GoOn()
    {
        _next += _step;
        if (_next >= _ring.size())
            _next -= _ring.size();
        _begin = std::exchange(_end, _ring[_next]);
        _slope = (_end.x - _begin.x) / (_end.y - _begin.y);
    }

    std::span<const Vec2> _ring;
    size_t _next, _step;
    Vec2 _begin, _end;
    float _slope = 0;
};

// Twice the area of a triangle, below zero if it runs the other way round.
float Turn(Vec2 a, Vec2 b, Vec2 c)
{
    Vec2 toB = b - a, toC = c - a;
    return toB.x * toC.y - toB.y * toC.x;
}

bool CanBeSeen(float turn)
{
    return std::abs(turn) > 1e-6f && std::abs(turn) < 1e14f;
}

// Whether two triangles, (a, b, c) and (a, c, d), make up a shape all over which colour and picture change
// evenly.
bool IsParallelogram(const Vertex* corners)
{
    const Vertex &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[5];
    auto isEven = [&](uint8_t Color32::* part) {
        return a.color.*part + c.color.*part == b.color.*part + d.color.*part;
    };
    constexpr float pixel = 0.01f, texel = 1e-5f;
    Vec2 bend = glm::abs(a.position + c.position - b.position - d.position);
    Vec2 pictureBend = glm::abs(a.uv + c.uv - b.uv - d.uv);
    return corners[3].position == a.position && corners[4].position == c.position &&
           std::max(bend.x, bend.y) < pixel && std::max(pictureBend.x, pictureBend.y) < texel &&
           isEven(&Color32::r) && isEven(&Color32::g) && isEven(&Color32::b) && isEven(&Color32::a);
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
    _clip.left = std::clamp(clip.left, 0, _width);
    _clip.top = std::clamp(clip.top, 0, _height);
    _clip.right = std::clamp(clip.right, _clip.left, _width);
    _clip.bottom = std::clamp(clip.bottom, _clip.top, _height);
}

void MemorySurface::Clear(Color32 color)
{
    std::ranges::fill(_pixels, color);
}

Texture MemorySurface::Read() const
{
    return _frame;
}

void MemorySurface::Shine(std::span<const Vertex> triangles)
{
    _isShining = true;
    Draw(triangles, nullptr);
    _isShining = false;
}

// Neighbours are drawn as one shape where they can: many triangles are hardly wider than a pixel.
void MemorySurface::Draw(std::span<const Vertex> triangles, const Texture* texture)
{
    while (triangles.size() >= 3) {
        size_t count = 3;
        if (CanBeSeen(Turn(triangles[0].position, triangles[1].position, triangles[2].position))) {
            count = TraceShape(triangles, texture);
            DrawShape(triangles[0], triangles[1], triangles[2], texture);
        }
        triangles = triangles.subspan(count);
    }
}

// Goes round as many triangles as make up a convex shape all over which colour and picture change evenly.
// Answers how many corners these have.
size_t MemorySurface::TraceShape(std::span<const Vertex> triangles, const Texture* texture)
{
    const Vertex &first = triangles[0], &second = triangles[1], &third = triangles[2];
    _ring.assign({first.position, second.position, third.position});
    if (triangles.size() >= 6 && IsParallelogram(triangles.data())) {
        _ring.push_back(triangles[5].position);
        return 6;
    }
    size_t count = 3;
    if (texture || first.color != second.color || first.color != third.color)
        return count;
    float side = Turn(first.position, second.position, third.position) > 0 ? 1 : -1;
    for (; count + 2 < triangles.size(); count += 3) {
        const Vertex* next = &triangles[count];
        Vec2 corner = next[2].position, last = _ring.back();
        if (next[0].position != first.position || next[1].position != last || next[2].color != first.color)
            break;
        float area = Turn(first.position, last, corner) * side;
        if (!CanBeSeen(area) || area < 0 || Turn(_ring[_ring.size() - 2], last, corner) * side < 0 ||
            Turn(corner, first.position, second.position) * side < 0)
            break;
        _ring.push_back(corner);
    }
    return count;
}

void MemorySurface::DrawShape(
    const Vertex& first, const Vertex& second, const Vertex& third, const Texture* texture)
{
    auto [top, bottom] = std::ranges::minmax_element(_ring, {}, &Vec2::y);
    float end = bottom->y;
    // Two shapes with a common side cut it at the very same places, so they leave no gap.
    Side one(_ring, top - _ring.begin(), 1), another(_ring, top - _ring.begin(), _ring.size() - 1);
    auto columnAt = [left = float(_clip.left), right = float(_clip.right)](float x) {
        // The first pixel whose middle lies behind x.
        return static_cast<int32_t>(std::clamp(x, left, right) + 0.5f);
    };
    // `fill` gets the pixels of a row, and the way from the shape's first corner to the first of them.
    auto fillRows = [&](auto fill) {
        int32_t lastRow = FirstRow(end, _clip.top, _clip.bottom);
        for (int32_t row = FirstRow(top->y, _clip.top, _clip.bottom); row < lastRow; ++row) {
            float y = row + 0.5f, x = one.At(y), otherX = another.At(y);
            int32_t from = columnAt(std::min(x, otherX)), to = columnAt(std::max(x, otherX));
            if (from < to)
                fill(_pixels.subspan(size_t(row) * _width + from, to - from),
                    Vec2(from + 0.5f, y) - first.position);
        }
    };
    // How something changes with each pixel to the right and down.
    Vec2 toSecond = second.position - first.position, toThird = third.position - first.position;
    auto slopes = [&](auto atFirst, auto atSecond, auto atThird) {
        float part = 1 / (toSecond.x * toThird.y - toSecond.y * toThird.x);
        auto bySecond = atSecond - atFirst, byThird = atThird - atFirst;
        return std::pair((bySecond * toThird.y - byThird * toSecond.y) * part,
            (byThird * toSecond.x - bySecond * toThird.x) * part);
    };

    Color32 color = first.color;
    if (_isShining) {
        auto lightOf = [](Color32 color) { return Vec4(color.r, color.g, color.b, 0) * (color.a / 255.f); };
        Vec4 light = lightOf(color);
        auto [right, down] = slopes(light, lightOf(second.color), lightOf(third.color));
        return fillRows([&, right, down](auto pixels, Vec2 way) {
            FillShining(pixels, light + right * way.x + down * way.y, right);
        });
    }
    if (!texture && color == second.color && color == third.color)
        return fillRows([&](auto pixels, Vec2) { FillPlain(pixels, color); });
    // Most soft rims are of one hue.
    if (!texture && IsSameHue(color, second.color) && IsSameHue(color, third.color)) {
        float alpha = color.a;
        auto [right, down] = slopes(alpha, float(second.color.a), float(third.color.a));
        return fillRows([&, right, down](auto pixels, Vec2 way) {
            FillFading(pixels, color, alpha + right * way.x + down * way.y, right);
        });
    }

    if (texture && color == second.color && color == third.color) {
        Vec2 texel = ShadeOf(first, texture).texel;
        auto [right, down] = slopes(texel, ShadeOf(second, texture).texel, ShadeOf(third, texture).texel);
        return fillRows([&, right, down, texels = Texels(*texture)](auto pixels, Vec2 way) {
            FillTextured(pixels, color, texel + right * way.x + down * way.y, right, texels);
        });
    }

    Shade atFirst = ShadeOf(first, texture);
    auto [right, down] = slopes(atFirst, ShadeOf(second, texture), ShadeOf(third, texture));
    if (!texture && right.color == Vec4(0)) // most large areas change from the top to the bottom only
        return fillRows([&, right, down](auto pixels, Vec2 way) {
            FillPlain(pixels, Rounded(atFirst.color + right.color * way.x + down.color * way.y));
        });
    fillRows([&, right, down](auto pixels, Vec2 way) {
        Shade shade = atFirst + right * way.x + down * way.y;
        if (texture)
            FillTextured(pixels, shade, right, Texels(*texture));
        else
            FillShaded(pixels, shade.color, right.color);
    });
}

}
