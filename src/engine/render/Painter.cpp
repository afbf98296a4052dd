/*
 * Turns areas, triangles and glyphs into lists of triangle corners and hands them to a surface.
 * Places come in counted from the lower left; Add works the tint and cover into the colour, turns
 * the height over and appends the corner to _corners. Submit cuts that list by the mask, sends it
 * with one texture and empties it. Corners that need another texture must therefore wait for a
 * Submit, and the public drawing methods leave the list empty, so a setting changed between two
 * calls cannot reach back to earlier shapes.
 */
#include "engine/render/Painter.h"

#include "engine/assets/Sprite.h"
#include "engine/render/Emoji.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/render/MemorySurface.h"
#include "engine/render/WindowSurface.h"

namespace Engine {

Painter::Painter(std::unique_ptr<Surface> surface)
    : _surface(std::move(surface)),
      _glyphs(std::make_unique<GlyphAtlas>())
{
    SetTarget(nullptr);
}

Painter::Painter(int32_t width, int32_t height) : Painter(std::make_unique<MemorySurface>(width, height)) {}
Painter::Painter(SDL_Window* window) : Painter(std::make_unique<WindowSurface>(window)) {}
// Defaulted here rather than in the header, where GlyphAtlas is only declared: deleting it through
// unique_ptr needs the complete type.
Painter::~Painter() = default;

void Painter::BeginFrame(Color background)
{
    SetTarget(nullptr);
    _surface->Clear(background.ToBytes());
}

void Painter::EndFrame()
{
    _surface->Show();
}

Texture Painter::TakePicture() const
{
    return _surface->Read();
}

void Painter::BeginPicture(RenderTexture& picture, Color background)
{
    SetTarget(&picture);
    _surface->Clear(background.ToBytes());
}

void Painter::EndPicture()
{
    // Going back to the frame resets the clip, tint, mask and hidden area as well, so settings
    // made before BeginPicture do not come back.
    SetTarget(nullptr);
}

void Painter::SetTarget(RenderTexture* picture)
{
    _surface->SetTarget(picture);
    // Must follow the change of target, since Size asks the surface. Clip, mask and corners are
    // turned over with this height.
    _height = Size().y;
    SetTint({});
    _hidden = {};
    _isShining = false;
    RemoveMask();
    RemoveClip();
}

void Painter::SetClip(const Rect& area)
{
    _visible = area;
    // The upper edge becomes the top row: at a height of 600, an area from y 100 to 300 turns into
    // rows 300 to 500.
    _surface->SetClip({RoundToInt(area.x), RoundToInt(_height - area.Max().y), RoundToInt(area.Max().x),
        RoundToInt(_height - area.y)});
}

void Painter::RemoveClip()
{
    SetClip(Rect::Between({0, 0}, Size()));
}

void Painter::SetTint(const Color& tint)
{
    _tint = tint;
    _hasHue = tint.WithAlpha(1) != Colors::white;
}

void Painter::SetMask(const Area& area, const Affine& place)
{
    // Submit cuts corners that Add has already turned over, so the outline needs the same
    // direction.
    Affine fromAbove{{1, 0}, {0, -1}, {0, _height}}; // as the surface counts
    _mask.SetOutline(_mesh.Outline(area, fromAbove * place));
}

// The pixels that an area of 1 covers.
static float SizeOf(const Affine& place)
{
    return std::abs(place.x.x * place.y.y - place.x.y * place.y.x);
}

bool Painter::IsVisible(const Rect& rect, const Affine& place) const
{
    // Tests the upright box around the changed rectangle, one pixel wider on each side. A
    // rectangle of 10 by 4 at scale 2 reaches 11 and 5 pixels from its centre. The box may be
    // larger than a turned shape, which at worst draws something needlessly.
    Vec2 center = place(rect.Center());
    Vec2 reach = (glm::abs(place.x) * rect.width + glm::abs(place.y) * rect.height) / 2.f + 1.f;
    bool isHidden = _hidden.Contains(center - reach) && _hidden.Contains(center + reach);
    return !isHidden && _visible.Overlaps(Rect::Between(center - reach, center + reach));
}

void Painter::Fill(const Area& area, const Paint& paint, const Affine& place)
{
    Vec2 rim(area.softness / 2);
    if (!IsVisible(Rect::Between(area.rect.Min() - rim, area.rect.Max() + rim), place))
        return;

    _mesh.Cut(area, place);
    for (const AreaMesh::Corner& corner : _mesh.Triangles()) {
        // Corners of the soft rim may lie outside the rectangle; clamping gives them the colour
        // and texture place of its edge.
        Vec2 part = glm::clamp((corner.place - area.rect.Min()) / area.rect.Size(), 0.f, 1.f);
        Add(place(corner.place), paint.ColorAt(part).ToBytes(), corner.cover,
            paint.source.Min() + paint.source.Size() * part);
    }
    if (!paint.texture)
        return Submit(nullptr);
    // The size that the whole texture would have here, in the area's units. An area of 100 by 50
    // that shows the left half gives 200 by 50; at scale 2 that is 40000 pixels, the number
    // ShownOn is asked with.
    Vec2 whole = area.rect.Size() / paint.source.Size(); // of which a part is shown
    Submit(&paint.texture->ShownOn(std::abs(whole.x * whole.y * SizeOf(place))));
}

void Painter::Draw(std::span<const Vertex> triangles, const Texture* texture, const Affine& place)
{
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        auto corners = triangles.subspan(i, 3);
        // The hidden area is a rectangle, so a triangle with its three corners inside lies inside
        // entirely.
        if (std::ranges::all_of(
                corners, [&](const Vertex& corner) { return _hidden.Contains(place(corner.position)); }))
            continue;
        for (const Vertex& corner : corners)
            Add(place(corner.position), corner.color, 1, corner.uv);
    }
    Submit(texture);
}

void Painter::Write(std::span<const Glyph> glyphs, const Affine& place, const TextOutline& outline)
{
    // The rims of the whole text go first, so that no rim covers the letter beside it.
    if (outline.width > 0) {
        for (const Glyph& glyph : glyphs) {
            if (glyph.font)
                WriteGlyph(glyph, place, outline.width, outline.color.ToBytes());
        }
    }
    for (const Glyph& glyph : glyphs) {
        if (glyph.font)
            WriteGlyph(glyph, place, 0, glyph.color);
        else
            WritePicture(glyph, place);
    }
    // Draws the letters since the last change of page. _page may stay set, because the next change
    // then submits an empty list.
    Submit(_page);
}

void Painter::WriteGlyph(const Glyph& glyph, const Affine& place, float outline, Color32 color)
{
    Rect ink = glyph.font->Ink(glyph.character);
    if (ink.width <= 0 || ink.height <= 0 || glyph.size <= 0)
        return;

    // The letter's own axes and its place on the baseline after the change of place, for the size 1.
    Vec2 corner = place(glyph.corners[0]);
    // Corners 0, 3 and 1 span the ink. If they lie 10 pixels apart over an ink width of 0.5, the
    // axis is 20 pixels long.
    Affine letter{
        (place(glyph.corners[3]) - corner) / ink.width, (place(glyph.corners[1]) - corner) / ink.height};
    letter.origin = corner - letter.x * ink.x - letter.y * ink.y;

    // Larger letters are stretched and thicker rims drawn thinner, so that both fit on a page.
    constexpr float largest = 240, thickest = 48;
    float pixels = std::round(std::min(length(letter.y), largest));
    // Written as a negation so that a size that is not a number is turned away too.
    if (!(pixels >= 1) || !IsVisible(ink, letter))
        return;
    // The outline is in the units of the glyph's size: a width of 2 at size 40, drawn with 80
    // pixels, gives a rim of 4.
    int32_t rim = outline > 0 ? RoundToInt(std::clamp(outline * pixels / glyph.size, 1.f, thickest)) : 0;
    GlyphAtlas::Cell cell = _glyphs->Find(*glyph.font, glyph.character, static_cast<int32_t>(pixels), rim);
    if (!cell.page)
        return;
    if (cell.page != _page)
        Submit(std::exchange(_page, cell.page));

    // Upright letters are sharp when each of their pixels meets one of the screen.
    Vec2 misfit = glm::abs(letter.x - Vec2(pixels, 0)) + glm::abs(letter.y - Vec2(0, pixels));
    // Rounding the size shifts each axis by up to half a pixel, together at most 1, which still
    // passes. Letters beyond the largest size miss by far more and stay stretched.
    bool isUpright = misfit.x + misfit.y < 1.1f;
    if (isUpright)
        letter = {{pixels, 0}, {0, pixels}, glm::round(letter.origin)};

    // The edges of others are soft, since they reach to the middle of the free pixels around them.
    float margin = isUpright ? 0 : 0.5f;
    Vec2 size = Vec2(cell.width, cell.height) + 2 * margin;
    Vec2 lowerLeft = Vec2(cell.left, cell.top - cell.height) - margin;
    Vec2 pageSize(cell.page->Width(), cell.page->Height());
    // The cell counts from the top of the page, but Add turns texture places over, so this is the
    // cell's lower edge counted from below.
    Vec2 firstTexel = Vec2(cell.x, pageSize.y - cell.y - cell.height) - margin;
    for (Vec2 part : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 0), Vec2(1, 1), Vec2(0, 1)})
        Add(letter((lowerLeft + part * size) / pixels), color, 1, (firstTexel + part * size) / pageSize);
}

// An icon that nobody has drawn yet is a dot in its colour.
void Painter::WritePicture(const Glyph& glyph, const Affine& place)
{
    // The square that comes closest to the corners, which may be seen at an angle.
    const auto& [a, b, c, d] = glyph.corners;
    Affine square = place * Affine{(d - a + c - b) / 2.f, (b - a + c - d) / 2.f, (a + b + c + d) / 4.f};
    Area area{.rect = {-0.5f, -0.5f, 1, 1}};
    if (!IsVisible(area.rect, square))
        return;

    float alpha = glyph.color.a / 255.f;
    Paint paint = Colors::white.WithAlpha(alpha);
    if (!glyph.icon) {
        paint.texture = &Emoji::PictureOf(glyph.character);
    } else if (const Texture* texture = glyph.icon->texture.Get()) {
        Vec2 size(texture->Width(), texture->Height());
        paint.texture = texture;
        paint.source = Rect::Between(glyph.icon->rect.Min() / size, glyph.icon->rect.Max() / size);
    } else {
        paint = glyph.icon->tileColor.WithAlpha(alpha);
        area.radius = 0.5f;
    }
    // The letters before this picture must be drawn now: Fill would send their corners along with
    // its own texture.
    Submit(std::exchange(_page, nullptr));
    Fill(area, paint, square);
}

// Surfaces count from the upper left corner.
void Painter::Add(Vec2 pixel, Color32 color, float cover, Vec2 uv)
{
    // Half cover on a full alpha gives 128. The lower limit keeps a negative product out of the
    // cast.
    if (cover * _tint.a < 1)
        color.a = static_cast<uint8_t>(color.a * std::max(cover * _tint.a, 0.f) + 0.5f);
    if (_hasHue)
        color = (Color(color) * _tint.WithAlpha(1)).ToBytes();
    _corners.push_back({{pixel.x, _height - pixel.y}, color, {uv.x, 1 - uv.y}});
}

void Painter::Submit(const Texture* texture)
{
    // Cutting comes before the check, since it may leave nothing to draw.
    _mask.Cut(_corners);
    if (_corners.empty())
        return;
    if (_isShining && !texture)
        _surface->Shine(_corners);
    else
        _surface->Draw(_corners, texture);
    _corners.clear();
}

}
