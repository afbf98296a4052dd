/*
 * A clip looks for its WAV file once, when it is made, and takes its length from there. If the
 * file is missing or damaged, the path stays empty and the caller's length counts, raised to at
 * least 0.01 seconds.
 */
#include "engine/platform/SoundClip.h"

#include "engine/assets/ContentFolder.h"
#include "engine/platform/Files.h"

#include <SDL_audio.h>

namespace Engine {

// Names may come from outside and must not lead out of the folder.
static std::string FindFile(std::string_view name)
{
    if (name.find("..") != name.npos || name.find('\0') != name.npos)
        return "";
    std::string path = ChooseContentFile(fmt::format("sounds/{}.wav", name));
    return Files::Exists(path) ? path : "";
}

// 0 for a damaged file.
static float LengthOfFile(const std::string& path)
{
    SDL_AudioSpec format{};
    Uint8* samples = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV(path.c_str(), &format, &samples, &size))
        return 0;
    SDL_FreeWAV(samples);
    // Bytes divided by bytes per second: 44100 Hz, 2 channels and 16 bits make 176400, so 352800
    // bytes last 2 seconds.
    return float(size) / float(format.freq * format.channels * SDL_AUDIO_BITSIZE(format.format) / 8);
}

SoundClip::SoundClip(std::string name, float length)
    : _name(std::move(name)),
      _file(FindFile(_name)),
      _length(std::max(length, 0.01f))
{
    if (_file.empty())
        return;
    if (float fileLength = LengthOfFile(_file); fileLength > 0)
        _length = fileLength;
    else
        _file.clear();
}

}
