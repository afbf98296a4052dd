#include "engine/platform/Tune.h"

#include "base/Console.h"
#include "base/Text.h"

#include <cmath>
#include <numbers>

namespace Engine {

struct Instrument {
    std::string_view name;
    float attack; // seconds until a note is loudest
    float fade;   // how fast it fades from there on
    float overtone, overtoneLoudness;
    float slide; // octaves per second
    float noise;
};

static constexpr Instrument instruments[] = {
    {"wood", 0.002f, 34, 2.76f, 0.5f, 0, 0.12f},
    {"bell", 0.004f, 7, 3, 0.25f, 0, 0},
    {"horn", 0.02f, 9, 2, 0.5f, 0, 0},
    {"drum", 0.003f, 13, 1.6f, 0.4f, -2.5f, 0.3f},
    {"wind", 0.12f, 14, 1.5f, 0.3f, 1.5f, 1.5f},
    {"harp", 0.012f, 4, 2, 0.2f, 0, 0},
};

// After which nothing of a note is left.
static float LengthOf(const Instrument& instrument)
{
    return instrument.attack + 5 / instrument.fade;
}

static std::optional<float> ParsePitch(std::string_view note)
{
    static constexpr int halfTones[] = {9, 11, 0, 2, 4, 5, 7}; // A to G, above C
    bool isSharp = note.size() == 3 && note[1] == '#';
    if ((note.size() != 2 && !isSharp) || note[0] < 'A' || note[0] > 'G' || !std::isdigit(note.back()))
        return {};
    int halfTonesAboveA4 = halfTones[note[0] - 'A'] + isSharp + 12 * (note.back() - '4') - 9;
    return 440 * std::exp2(float(halfTonesAboveA4) / 12);
}

Tune::Tune(std::string_view text) : _instrument(&instruments[0])
{
    for (const std::string& word : Split(text, " ")) {
        auto instrument = std::ranges::find(instruments, word, &Instrument::name);
        if (instrument != std::end(instruments))
            _instrument = instrument;
        else if (word == "round")
            _isRound = true;
        else if (!word.empty())
            Add(word);
    }
}

void Tune::Add(std::string_view word)
{
    if (auto step = ParseNumber<float>(word)) {
        _step = std::clamp(*step, 0.01f, 1.f);
        return;
    }
    for (const std::string& note : Split(word, "+")) {
        if (auto pitch = ParsePitch(note))
            _notes.push_back({_end, *pitch});
        else if (note != "-")
            Console::Warn(fmt::format("no note of a tune: {}", note));
    }
    _end += _step;
}

float Tune::Seconds() const
{
    if (_isRound)
        return _end;
    return _notes.empty() ? 0 : _notes.back().start + LengthOf(*_instrument);
}

std::vector<int16_t> Tune::Play(int rate) const
{
    std::vector<float> sum(size_t(Seconds() * rate));
    const Instrument& instrument = *_instrument;
    float loudest = _isRound ? 0.35f : 1; // music stays in the background
    uint32_t random = 1;
    auto rising = size_t(instrument.attack * rate), length = size_t(LengthOf(instrument) * rate);
    float fade = std::exp(-instrument.fade / rate), slide = std::exp2(instrument.slide / rate);
    for (const Note& note : _notes) {
        auto first = size_t(note.start * rate);
        float turn = 0, step = 2 * std::numbers::pi_v<float> * note.pitch / rate;
        float loudness = loudest, hiss = 0;
        for (size_t i = 0; i < length && (_isRound || first + i < sum.size()); ++i) {
            turn += step;
            step *= slide;
            random = random * 1664525 + 1013904223;
            hiss += (float(random >> 16) / 32768 - 1 - hiss) * 0.2f;
            float now = i < rising ? loudest * float(i) / float(rising) : loudness *= fade;
            sum[(first + i) % sum.size()] +=
                now * (std::sin(turn) + instrument.noise * hiss +
                          instrument.overtoneLoudness * now * std::sin(turn * instrument.overtone));
        }
    }

    std::vector<int16_t> samples(sum.size());
    std::ranges::transform(sum, samples.begin(),
        [](float value) { return int16_t(std::clamp(4000 * value, -20'000.f, 20'000.f)); });
    return samples;
}

}
