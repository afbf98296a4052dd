/*
 * Tells which compressed texture families can be used by asking SDL for the driver's extensions;
 * one match from a family's list is enough.
 */
#include "engine/render/TextureFormatSupports.h"

#include <SDL_video.h>

namespace Engine::TextureFormatSupports {

static bool HasAny(std::initializer_list<const char*> extensions)
{
    // Extensions belong to a context, so without a current one the answer is false.
    return SDL_GL_GetCurrentContext() && std::ranges::any_of(extensions, &SDL_GL_ExtensionSupported);
}

bool DXT()
{
    return HasAny({"GL_EXT_texture_compression_s3tc", "GL_EXT_texture_compression_dxt1"});
}

bool ASTC()
{
    return HasAny({"GL_KHR_texture_compression_astc_ldr", "GL_OES_texture_compression_astc"});
}

bool PVRTC()
{
    return HasAny({"GL_IMG_texture_compression_pvrtc"});
}

bool ETC2()
{
    return HasAny({"GL_ARB_ES3_compatibility", "GL_OES_compressed_ETC2_RGB8_texture"});
}

}
