#pragma once

#include "base/Ref.h"
#include "engine/render/Surface.h"

#include <unordered_map>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

// Draws through the graphics driver, at the screen's own pace.
class WindowSurface : public Surface {
public:
    explicit WindowSurface(SDL_Window* window);
    ~WindowSurface() override;

    void SetTarget(RenderTexture* picture) override;
    Vec2 Size() const override;
    void SetClip(const PixelRect& clip) override;

    void Clear(Color32 color) override;
    void Draw(std::span<const Vertex> triangles, const Texture* texture) override;
    void Shine(std::span<const Vertex> triangles) override;

    void Show() override;
    Texture Read() const override;

private:
    // The driver's copy of a texture.
    struct Upload {
        Ref<const Texture> source;
        uint32_t version = 0;
        SDL_Texture* copy = nullptr; // none: refused, for instance because it is too large
    };

    SDL_Texture* Find(const Texture& texture);
    void ForgetLostTextures();

    SDL_Renderer* _renderer;
    std::unordered_map<uint64_t, Upload> _uploads; // by the texture's identity
    std::vector<Vertex> _light;
};

}
