#include "engine/assets/Texture.h"

// Pictures come from other players too.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    Engine::Texture::Decode({data, size}, 1 << 20);
    return 0;
}
