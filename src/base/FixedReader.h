#pragma once

#include "base/Namespaces.h"

namespace Base {

// Reads a text of fixed shape, such as a date, from left to right. What does not fit makes it fail for good,
// so only the end need be checked.
class FixedReader {
public:
    explicit FixedReader(std::string_view text) : _rest(text) {}

    bool Take(char character)
    {
        if (_failed || !_rest.starts_with(character))
            return false;
        _rest.remove_prefix(1);
        return true;
    }

    void Expect(std::string_view text)
    {
        if (_rest.starts_with(text))
            _rest.remove_prefix(text.size());
        else
            _failed = true;
    }

    // A number of exactly so many digits.
    int32_t Digits(int32_t count)
    {
        int32_t number = 0;
        for (; count > 0; --count)
            number = number * 10 + Digit();
        return number;
    }

    // A number of one to eight digits.
    int32_t Number()
    {
        int32_t number = Digit();
        for (int32_t more = 7; more > 0 && StartsWithDigit(); --more)
            number = number * 10 + Digit();
        return number;
    }

    // The digits after a decimal point as ticks; those beyond the seventh are dropped.
    int32_t Fraction()
    {
        int32_t ticks = 0;
        int32_t unit = 1'000'000;
        do {
            ticks += Digit() * unit;
            unit /= 10;
        } while (StartsWithDigit());
        return ticks;
    }

    std::string_view Word(size_t length)
    {
        std::string_view word = _rest.substr(0, length);
        _rest.remove_prefix(word.size());
        return word;
    }

    void Fail() { _failed = true; }
    bool HasReadAll() const { return !_failed && _rest.empty(); }

private:
    bool StartsWithDigit() const { return !_rest.empty() && _rest[0] >= '0' && _rest[0] <= '9'; }

    int32_t Digit()
    {
        if (!StartsWithDigit()) {
            _failed = true;
            return 0;
        }
        int32_t digit = _rest[0] - '0';
        _rest.remove_prefix(1);
        return digit;
    }

    std::string_view _rest;
    bool _failed = false;
};

}
