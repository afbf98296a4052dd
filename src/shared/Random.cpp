/*
 * Draws pseudo-random numbers whose position three integers can restore. BuildTable derives a
 * table from seed and iteration, Next consumes it and moves on to the following one, and the other
 * draws scale or cut what Next gives. An extra or missing call of Next therefore shifts all later
 * numbers.
 */
#include "shared/Random.h"

#include "base/Time.h"

namespace Shared {

static constexpr int32_t modulus = 2147483647;
static constexpr int32_t drawsPerTable = 128;

// Close to 1 / modulus, but not the nearest double: the services scale by this very number.
static constexpr double scale = 4.6566128752458E-10;

Random::Random() : Random(Time::UptimeMs()) {}

Random::Random(int32_t seed) : _seed(seed)
{
    BuildTable();
}

Random::Random(const RandomState& state) : _seed(state.Seed), _iteration(state.Iteration)
{
    // A SubIteration of 300 skips 2 tables and repeats 44 draws; a negative one counts as 0.
    int32_t draws = std::max(state.SubIteration, 0);
    _iteration += draws / drawsPerTable; // beyond one table only in a damaged state
    BuildTable();
    for (draws %= drawsPerTable; draws > 0; --draws)
        Next();
}

// The subtractive method with a lag of 55, built anew for every 128 draws. Integers wrap around.
void Random::BuildTable()
{
    // INT32_MIN has no positive counterpart that std::abs could return.
    int32_t value = _iteration + (161803398 - (_seed == INT32_MIN ? modulus : std::abs(_seed)));
    int32_t following = 1;
    _table[55] = value;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so the steps 21, 42, 8 and so on reach each entry from 1 to
        // 54 once.
        int32_t& entry = _table[21 * i % 55];
        entry = following;
        following = value - following;
        if (following < 0)
            following += modulus;
        value = entry;
    }

    for (int round = 0; round < 4; ++round) {
        for (int i = 1; i < 56; ++i) {
            _table[i] -= _table[1 + (i + 30) % 55];
            if (_table[i] < 0)
                _table[i] += modulus;
        }
    }

    _next = 0;
    _second = 21;
    _subIteration = 0;
}

int32_t Random::Next()
{
    _next = _next < 55 ? _next + 1 : 1;
    _second = _second < 55 ? _second + 1 : 1;

    int32_t value = _table[_next] - _table[_second];
    if (value == modulus)
        --value;
    else if (value < 0)
        value += modulus;
    _table[_next] = value;

    // `value` is already copied out, since the 128th draw replaces the whole table.
    if (++_subIteration == drawsPerTable) {
        ++_iteration;
        BuildTable();
    }
    return value;
}

double Random::NextDouble()
{
    return Next() * scale;
}

void Random::NextBytes(std::span<uint8_t> buffer)
{
    for (uint8_t& byte : buffer)
        byte = uint8_t(Next());
}

int32_t Random::Next(int32_t minValue, int32_t maxValue)
{
    if (minValue > maxValue)
        throw std::out_of_range("MinValue should not be greater than the MaxValue");

    // In 64 bits, because the distance between the ends can overflow 32. Equal ends still cost a
    // draw.
    int64_t range = int64_t(maxValue) - minValue;
    if (range <= modulus)
        return static_cast<int32_t>(NextDouble() * range) + minValue;

    // The first draw gives the size, the parity of the second the sign.
    double value = Next();
    if (Next() % 2 == 0)
        value = -value;
    return static_cast<int32_t>(
        static_cast<int64_t>((value + 2147483646.0) / 4294967293.0 * range) + minValue);
}

}
