#pragma once

#include "base/Namespaces.h"

namespace Engine {

struct Instrument;

// What is heard instead of a sound that nobody has made yet: an instrument and its notes, such as "bell C5 E5
// G5". Notes may sound together, "C5+E5", "-" is a pause, and a number says how many seconds lie between the
// notes after it. One with the word "round" is music: it goes on with its beginning.
class Tune {
public:
    explicit Tune(std::string_view text);

    float Seconds() const;
    bool IsRound() const { return _isRound; }
    std::vector<int16_t> Play(int rate) const;

private:
    void Add(std::string_view word);

    struct Note {
        float start;
        float pitch; // in Hz
    };

    const Instrument* _instrument;
    std::vector<Note> _notes;
    float _end = 0;
    float _step = 0.09f;
    bool _isRound = false;
};

}
