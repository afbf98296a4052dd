/*
 * Turns the text of a tune into 16-bit samples of one channel. The constructor reads it word by
 * word, and `Add` sets notes at the end of the latest voice, which moves on step by step. `Play`
 * then has `Strike` compute each pitch of a voice once and lays it into a common buffer, as long
 * as `Seconds` says, wherever that note occurs.
 */
#include "engine/platform/Tune.h"

#include "base/Console.h"
#include "base/Numbers.h"
#include "base/Text.h"

#include <cmath>
#include <map>
#include <numbers>

namespace Engine {

struct Instrument {
    std::string_view name;
    float loudness;
    float attack; // seconds until a note is loudest
    float fade;   // how fast it fades from there on
    // A whole multiple of the note's frequency; `Strike` relies on that when it takes full turns
    // off.
    int overtone;
    float brightness; // the overtone's, which fades sooner
    float slide;      // octaves per second
    float breath;     // the part of noise in it, which has the note's colour
};

// The first one plays the notes that come before any instrument.
static constexpr Instrument instruments[] = {
    {"wood", 1.1f, 0.002f, 30, 3, 0.5f, 0, 0.12f},
    {"marimba", 0.55f, 0.003f, 8, 3, 0.4f, 0, 0.03f},
    {"bell", 0.4f, 0.004f, 7, 3, 0.35f, 0, 0},
    {"harp", 0.35f, 0.006f, 3.5f, 1, 0.8f, 0, 0},
    {"horn", 0.45f, 0.025f, 8, 1, 0.9f, 0, 0},
    {"bass", 0.65f, 0.012f, 3.5f, 1, 2, 0, 0},
    {"drum", 1, 0.003f, 13, 2, 0.5f, -2.5f, 0.2f},
    {"brush", 0.35f, 0.01f, 34, 1, 0, 0, 1},
    {"wind", 0.8f, 0.12f, 12, 1, 0, 1.5f, 0.97f},
};

static float LengthOf(const Instrument& instrument)
{
    // After 5 / fade seconds the loudness has come down to e^-5, below 1 %.
    return instrument.attack + 5 / instrument.fade;
}

static std::optional<float> ParsePitch(std::string_view note)
{
    static constexpr int halfTones[] = {9, 11, 0, 2, 4, 5, 7}; // A to G, above C
    bool isSharp = note.size() == 3 && note[1] == '#';
    char letter = note.empty() ? 0 : char(std::toupper(note[0]));
    if ((note.size() != 2 && !isSharp) || letter < 'A' || letter > 'G' || !std::isdigit(note.back()))
        return {};
    // Octaves begin at C, and A4 is 9 half tones above C4: C5 gives 0 + 12 - 9 = 3, about 523 Hz.
    int halfTonesAboveA4 = halfTones[letter - 'A'] + isSharp + 12 * (note.back() - '4') - 9;
    return 440 * std::exp2(float(halfTonesAboveA4) / 12);
}

Tune::Tune(std::string_view text)
{
    for (const std::string& word : Split(text, " ")) {
        auto instrument = std::ranges::find(instruments, word, &Instrument::name);
        if (instrument != std::end(instruments))
            _voices.push_back({instrument});
        else if (word == "round")
            _isRound = true;
        else if (!word.empty() && word != "|")
            Add(word);
    }
}

void Tune::Add(std::string_view word)
{
    auto number = ParseNumber<double>(word);
    if (number > 0) {
        _step = std::clamp(*number, 0.01, 1.0);
        return;
    }
    if (_voices.empty())
        _voices.push_back({&instruments[0]});
    Voice& voice = _voices.back();
    if (number) {
        // The number is not above 0 here, so this adds time: -5 at a step of 0.09 makes 0.45
        // seconds.
        voice.end -= std::max(*number, -1000.0) * _step;
        return;
    }
    // The notes of a chord share one start. The voice moves on by a single step after them, even
    // for a note that can't be read.
    for (const std::string& note : Split(word, "+")) {
        if (auto pitch = ParsePitch(note))
            voice.notes.push_back({voice.end, *pitch, std::islower(note[0]) ? 0.5f : 1});
        else if (note != "-")
            Console::Warn(fmt::format("no note of a tune: {}", note));
    }
    voice.end += _step;
}

float Tune::Seconds() const
{
    double end = 0;
    for (const Voice& voice : _voices) {
        // Otherwise the last note rings out, and pauses after it don't count. A round is as long
        // as its longest voice, for what still rings goes over to the beginning.
        bool fades = !_isRound && !voice.notes.empty();
        end = std::max(end, fades ? voice.notes.back().start + LengthOf(*voice.instrument) : voice.end);
    }
    return float(end);
}

// A note by itself. It ends in silence, since a step would click.
static std::vector<float> Strike(const Instrument& instrument, float pitch, int rate)
{
    constexpr float fullTurn = 2 * std::numbers::pi_v<float>;
    std::vector<float> samples(size_t(LengthOf(instrument) * float(rate)));
    float rising = instrument.attack * float(rate), fade = std::exp(-instrument.fade / float(rate));
    float turn = 0, step = fullTurn * pitch / float(rate), slide = std::exp2(instrument.slide / float(rate));
    float loudness = 1, low = 0, noise = 0;
    uint32_t random = 1;
    for (size_t i = 0; i < samples.size(); ++i) {
        float now = float(i) < rising ? float(i) / rising : loudness *= fade;
        now *= 1 - float(i) / float(samples.size());
        // The overtone shifts the phase of the note's sine instead of being added to it.
        float overtone = instrument.brightness * now * std::sin(turn * float(instrument.overtone));
        if (instrument.breath > 0) {
            // Tunes the noise filter to the pitch. Without the limit very high notes would make it
            // grow without bound.
            float colour = std::min(step, 1.f);
            random = random * 1664525 + 1013904223;
            low += colour * noise;
            noise += colour * ((float(random >> 16) / 32768 - 1) / std::sqrt(colour) - low - noise);
        }
        samples[i] = instrument.loudness * now * Mix(std::sin(turn + overtone), noise, instrument.breath);
        turn += step;
        turn -= turn > fullTurn ? fullTurn : 0;
        step *= slide;
    }
    return samples;
}

// The part of a stroke that goes beyond the end is heard at the beginning.
static void Overlay(std::vector<float>& sum, size_t place, std::span<const float> stroke, float loudness)
{
    for (float sample : stroke) {
        place -= place >= sum.size() ? sum.size() : 0;
        sum[place++] += loudness * sample;
    }
}

std::vector<int16_t> Tune::Play(int rate) const
{
    double end = Seconds();
    std::vector<float> sum(size_t(std::lround(end * rate)));
    for (const Voice& voice : _voices) {
        std::map<float, std::vector<float>> strokes; // by pitch: most are heard again and again
        // A voice of 0.8 seconds is played 4 times in a round of 3.2. Where the lengths don't
        // divide evenly, the nearest count leaves a gap or runs over into the beginning.
        int64_t rounds = _isRound ? std::lround(end / std::max(voice.end, 0.01)) : 1;
        for (int64_t round = 0; round < rounds; ++round) {
            for (const Note& note : voice.notes) {
                // Softness is left to `Overlay`, so loud and soft notes share a stroke.
                auto& stroke = strokes[note.pitch];
                if (stroke.empty())
                    stroke = Strike(*voice.instrument, note.pitch, rate);
                double start = double(round) * voice.end + note.start;
                Overlay(sum, size_t(start * rate), stroke, note.loudness);
            }
        }
    }

    float volume = _isRound ? 10'000 : 7'000; // no sound is louder than the music
    std::vector<int16_t> samples(sum.size());
    // Notes that add up are cut off within the range of 16 bits, in a round from a sum of 2.4 on.
    std::ranges::transform(sum, samples.begin(),
        [=](float value) { return int16_t(std::clamp(volume * value, -24'000.f, 24'000.f)); });
    return samples;
}

}
