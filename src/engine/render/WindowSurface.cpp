/*
 * Draws triangles through SDL's renderer, into the window or into a picture chosen with SetTarget.
 * Draw and SetTarget get the driver's copy of a texture from Find, which creates it at first use
 * and refreshes it when the texture's version changes. Size, Read and the clip go by the current
 * target. Show ends the frame and then drops copies whose textures are gone.
 */
#include "engine/render/WindowSurface.h"

#include "base/Console.h"
#include "engine/assets/Texture.h"

#include <SDL.h>

namespace Engine {

WindowSurface::WindowSurface(SDL_Window* window)
    : _renderer(SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE))
{
    if (!_renderer)
        throw std::runtime_error(fmt::format("Nothing can be drawn into the window: {}", SDL_GetError()));
    SDL_SetRenderDrawBlendMode(_renderer, SDL_BLENDMODE_BLEND);
}

WindowSurface::~WindowSurface()
{
    SDL_DestroyRenderer(_renderer); // and all its textures
}

void WindowSurface::SetTarget(RenderTexture* picture)
{
    SDL_SetRenderTarget(_renderer, picture ? Find(*picture) : nullptr);
    SDL_RenderSetClipRect(_renderer, nullptr);
}

Vec2 WindowSurface::Size() const
{
    int width = 0, height = 0;
    if (SDL_Texture* picture = SDL_GetRenderTarget(_renderer))
        SDL_QueryTexture(picture, nullptr, nullptr, &width, &height);
    else
        SDL_GetRendererOutputSize(_renderer, &width, &height);
    return {width, height};
}

void WindowSurface::SetClip(const PixelRect& clip)
{
    // Crossed edges, such as left 50 and right 30, give a width of 0 instead of -20, so nothing is
    // drawn.
    SDL_Rect rect{
        clip.left, clip.top, std::max(clip.right - clip.left, 0), std::max(clip.bottom - clip.top, 0)};
    SDL_RenderSetClipRect(_renderer, &rect);
}

void WindowSurface::Clear(Color32 color)
{
    SDL_SetRenderDrawColor(_renderer, color.r, color.g, color.b, color.a);
    SDL_RenderClear(_renderer);
}

void WindowSurface::Draw(std::span<const Vertex> triangles, const Texture* texture)
{
    static_assert(sizeof(Color32) == sizeof(SDL_Color));
    // There must be at least one vertex. SDL steps through the array by sizeof(Vertex) and,
    // without indices, takes each three in a row as a triangle.
    const Vertex& first = triangles.front();
    SDL_RenderGeometryRaw(_renderer, texture ? Find(*texture) : nullptr, &first.position.x, sizeof(Vertex),
        reinterpret_cast<const SDL_Color*>(&first.color), sizeof(Vertex), &first.uv.x, sizeof(Vertex),
        static_cast<int>(triangles.size()), nullptr, 0, 0);
}

// First the colours below lose the part that the light replaces, then the light is added: every driver can do
// both.
void WindowSurface::Shine(std::span<const Vertex> triangles)
{
    auto draw = [&](SDL_BlendMode mode, auto colorOf) {
        _light.assign(triangles.begin(), triangles.end());
        // Alpha is the strength of the light: white with alpha 102 gives 0.4. A colour of 0.5
        // below it is first multiplied by 0.6, then gains 0.4, and ends at 0.7, so the sum cannot
        // pass 1.
        for (Vertex& corner : _light)
            corner.color = colorOf(Color(corner.color) * (corner.color.a / 255.f)).ToBytes();
        SDL_SetRenderDrawBlendMode(_renderer, mode);
        Draw(_light, nullptr);
    };
    draw(SDL_BLENDMODE_MOD, [](Color light) { return Color(1 - light.r, 1 - light.g, 1 - light.b); });
    // Adding multiplies by alpha once more, and the strength is already in the colour, hence 1.
    draw(SDL_BLENDMODE_ADD, [](Color light) { return light.WithAlpha(1); });
    SDL_SetRenderDrawBlendMode(_renderer, SDL_BLENDMODE_BLEND);
}

void WindowSurface::Show()
{
    SDL_RenderPresent(_renderer);
    ForgetLostTextures();
}

Texture WindowSurface::Read() const
{
    // Takes the current target. Read the window before Show, because SDL does not promise that the
    // back buffer survives presenting.
    Vec2 size = Size();
    Texture picture(static_cast<int32_t>(size.x), static_cast<int32_t>(size.y));
    if (SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, picture.EditPixels().data(),
            picture.Width() * 4) != 0)
        throw std::runtime_error(fmt::format("The frame cannot be read: {}", SDL_GetError()));
    return picture;
}

// Copies are kept by InstanceId. A refused texture keeps its entry with no copy, so the error is
// logged once and later calls return null, which Draw takes as no texture.
SDL_Texture* WindowSurface::Find(const Texture& texture)
{
    auto [entry, isNew] = _uploads.try_emplace(texture.InstanceId());
    Upload& upload = entry->second;
    if (isNew) {
        bool isTarget = dynamic_cast<const RenderTexture*>(&texture);
        int access = isTarget ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC;
        upload.source = &texture;
        upload.copy =
            SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, access, texture.Width(), texture.Height());
        if (!upload.copy)
            Console::Error(fmt::format("The driver refuses a picture of {} x {}, which stays plain: {}",
                texture.Width(), texture.Height(), SDL_GetError()));
        SDL_SetTextureBlendMode(upload.copy, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(upload.copy, SDL_ScaleModeLinear);
    }
    // A new copy is filled whatever the version, since a texture whose version is 0 would match
    // the initial value.
    if (upload.copy && (isNew || upload.version != texture.Version())) {
        SDL_UpdateTexture(upload.copy, nullptr, texture.Pixels().data(), texture.Width() * 4);
        upload.version = texture.Version();
    }
    return upload.copy;
}

void WindowSurface::ForgetLostTextures()
{
    std::erase_if(_uploads, [](auto& entry) {
        // This also drops the copy of a living texture that has given up its pixels.
        if (entry.second.source && entry.second.source->HasPixels())
            return false;
        SDL_DestroyTexture(entry.second.copy);
        return true;
    });
}

}
