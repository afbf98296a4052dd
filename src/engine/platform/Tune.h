#pragma once

#include "base/Namespaces.h"

namespace Engine {

struct Instrument;

// A tune is heard instead of a sound that nobody has recorded yet: an instrument and its notes, such as "bell
// C5 E5 G5". Notes may sound together, "C5+E5", a small letter is a soft note, "-" a pause, "-5" five of
// them, and a number says how many seconds lie between the notes after it. Another instrument is another
// voice, which plays along from the start. One with the word "round" goes on with its beginning, and so do
// its shorter voices.
class Tune {
public:
    explicit Tune(std::string_view text);

    float Seconds() const;
    bool IsRound() const { return _isRound; }
    std::vector<int16_t> Play(int rate) const;

private:
    void Add(std::string_view word);

    struct Note {
        double start;
        float pitch; // in Hz
        float loudness;
    };
    struct Voice {
        const Instrument* instrument;
        std::vector<Note> notes;
        double end = 0;
    };

    std::vector<Voice> _voices;
    double _step = 0.09;
    bool _isRound = false;
};

}
