#pragma once

#include "engine/render/Affine.h"
#include "engine/render/Area.h"
#include "engine/render/Font.h"

#include <span>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

class GlyphAtlas;
class RenderTexture;

// A corner of a triangle. In a picture (0, 0) is the lower left corner and (1, 1) the upper right one.
struct Vertex {
    Vec2 position;
    Color32 color;
    Vec2 uv;
};

struct TextOutline {
    float width = 0; // in the units of the text's size
    Color color = Colors::black;
};

// Draws flat things in their order, in pixels from the lower left corner: into a window, or into memory
// without any display.
class Painter {
public:
    Painter(int32_t width, int32_t height);
    explicit Painter(SDL_Window* window);
    ~Painter();
    Painter(const Painter&) = delete;

    // Of what is drawn into now: the frame or a picture.
    Vec2 Size() const;

    void BeginFrame(Color background);
    void EndFrame(); // shows it
    // What has been drawn into the frame so far.
    Texture TakePicture() const;

    // What follows goes into a picture, until EndPicture.
    void BeginPicture(const RenderTexture& picture, Color background);
    void EndPicture();

    // Both hold until they are set again; a new frame or picture starts without.
    void SetClip(const Rect& area);
    void RemoveClip();
    void SetAlpha(float alpha) { _alpha = alpha; }

    // Edges are soft, one pixel wide.
    void Fill(const Area& area, const Paint& paint, const Affine& place = {});
    // Three corners to a triangle, with hard edges.
    void Draw(std::span<const Vertex> triangles, const Texture* texture = nullptr, const Affine& place = {});
    void Write(std::span<const Glyph> glyphs, const Affine& place = {}, const TextOutline& outline = {});

private:
    float _alpha = 1;
};

}
