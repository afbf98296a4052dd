#pragma once

#include "engine/render/AreaMesh.h"
#include "engine/render/Font.h"
#include "engine/render/MaskCutter.h"
#include "engine/render/Surface.h"

struct SDL_Window;

namespace Engine {

class GlyphAtlas;

// Draws flat things in their order: into a window, or into memory without any display. Places are pixels from
// the lower left corner; those in pictures count from there too.
class Painter {
public:
    Painter(int32_t width, int32_t height);
    explicit Painter(SDL_Window* window);
    ~Painter();

    // The size of the frame, or of the picture that is drawn into now.
    Vec2 Size() const { return _surface->Size(); }

    void BeginFrame(Color background);
    void EndFrame();             // shows it
    Texture TakePicture() const; // of the frame as it stands, before it is shown

    // Draws into a picture from now on, until EndPicture.
    void BeginPicture(RenderTexture& picture, Color background);
    void EndPicture();

    // All these settings hold until they are set again. Each frame and each picture starts without them.
    void SetClip(const Rect& area);
    void RemoveClip();
    // Something opaque will cover this area, so what follows may be left out there.
    void SetHidden(const Rect& area) { _hidden = area; }
    void SetTint(const Color& tint); // multiplied with all colours
    // Only what lies within this area is shown. It has no hole.
    void SetMask(const Area& area, const Affine& place);
    void RemoveMask() { _mask.SetOutline({}); }
    // Colours are lights, which only brighten what is there. Pictures and letters stay what they are.
    void SetShining(bool isShining) { _isShining = isShining; }

    // Draws the area with soft edges, one pixel wide.
    void Fill(const Area& area, const Paint& paint, const Affine& place = {});
    // Draws triangles, three corners each, with hard edges.
    void Draw(std::span<const Vertex> triangles, const Texture* texture = nullptr, const Affine& place = {});
    void Write(std::span<const Glyph> glyphs, const Affine& place = {}, const TextOutline& outline = {});

private:
    explicit Painter(std::unique_ptr<Surface> surface);
    void SetTarget(RenderTexture* picture);
    bool IsVisible(const Rect& rect, const Affine& place) const;
    void WriteGlyph(const Glyph& glyph, const Affine& place, float outline, Color32 color);
    void WritePicture(const Glyph& glyph, const Affine& place);
    void Add(Vec2 pixel, Color32 color, float cover, Vec2 uv);
    void Submit(const Texture* texture);

    std::unique_ptr<Surface> _surface;
    std::unique_ptr<GlyphAtlas> _glyphs;
    AreaMesh _mesh;
    std::vector<Vertex> _corners;   // of the triangles that go to the surface next
    const Texture* _page = nullptr; // the texture of the letters among them
    Rect _visible, _hidden;
    float _height = 0;
    Color _tint;
    bool _hasHue = false; // whether the tint changes colours, and not only how faint they are
    MaskCutter _mask;
    bool _isShining = false;
};

}
