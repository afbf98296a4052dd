#pragma once

#include "base/Ref.h"

namespace Engine {

// A sound by name. Where the content holds a WAV file of that name it is played, otherwise a tune that stands
// in for it.
class SoundClip : public Tracked {
public:
    explicit SoundClip(std::string name, float length = 0.5f);

    const std::string& Name() const { return _name; }
    float Length() const { return _length; }          // in seconds, above 0
    const std::string& File() const { return _file; } // empty without one

private:
    std::string _name;
    std::string _file;
    float _length;
};

}
