#pragma once

#include "base/Record.h"

namespace Shared {

// Where a generator stands. Every feature that draws keeps one in its state.
RECORD(RandomState, Record,
    (int32_t) Seed,
    (int32_t) Iteration,
    (int32_t) SubIteration);

// The generator behind every draw of the rules. The game services draw the same numbers from the same state,
// so what an operation answers is as binding as how many draws it takes: one each, where nothing else is
// said.
class Random {
public:
    Random(); // seeded by the clock
    explicit Random(int32_t seed);
    explicit Random(const RandomState& state);
    explicit Random(const Nested<RandomState>& state) // by the clock where it is missing
        : Random(state ? Random(*state) : Random())
    {}

    RandomState GetState() const
    {
        return {.Seed = _seed, .Iteration = _iteration, .SubIteration = _subIteration};
    }

    int32_t Next();

    // Draws a number from `minValue` up to, but without, `maxValue`; `minValue` when the two are equal. A
    // range that 31 bits cannot hold takes two draws. Throws std::out_of_range when they are the wrong way
    // round.
    int32_t Next(int32_t minValue, int32_t maxValue);

    double NextDouble(); // from 0 up to, but without, 1
    bool Bool() { return Next(0, 2) == 1; }
    void NextBytes(std::span<uint8_t> buffer); // a draw for each; no rule needs them so far
    int32_t Sign() { return Bool() ? 1 : -1; }

    // Draws any one of the items. None, without a draw, when there are none.
    template <class Items> auto GetItem(Items& items) -> decltype(&*items.begin())
    {
        return items.empty() ? nullptr : &*(items.begin() + Next(0, static_cast<int32_t>(items.size())));
    }

    // Draws any one of the items, with a draw for each of them.
    template <class Items> auto Sample(Items& items) -> decltype(&*items.begin())
    {
        decltype(&*items.begin()) selected = nullptr;
        int32_t count = 0;
        for (auto& item : items) {
            if (Next(0, ++count) == 0)
                selected = &item;
        }
        return selected;
    }

    // Draws one of the items, the likelier the larger its weight. Only those with a weight above 0 take part
    // and take a draw each; none when there are none.
    template <class Items, class WeightOf>
    auto Sample(Items& items, WeightOf weightOf) -> decltype(&*items.begin())
    {
        decltype(&*items.begin()) selected = nullptr;
        double sum = 0;
        for (auto& item : items) {
            double weight = weightOf(item);
            if (weight <= 0)
                continue;
            double draw = NextDouble();
            sum += weight;
            if (sum * draw < weight)
                selected = &item;
        }
        return selected;
    }

private:
    void BuildTable();

    std::array<int32_t, 56> _table; // the first one is never used
    int32_t _next = 0;
    int32_t _second = 0;
    int32_t _seed;
    int32_t _iteration = 0;
    int32_t _subIteration = 0; // draws taken from this table
};

}
