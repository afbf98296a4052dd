#pragma once

#include "base/DateTime.h"

namespace Shared {

// An id that orders by time of creation. No feature uses it; for ids use `NewGuid`. It consists of 4 bytes of
// unix seconds, 5 of chance for each process and a counter of 3. Its text has 24 hexadecimal digits.
class Uid {
public:
    static constexpr size_t size = 12;

    Uid() = default; // empty
    explicit Uid(const std::array<uint8_t, size>& bytes) : _bytes(bytes) {}

    // From any thread. Throws std::out_of_range for a time that 32 bits of seconds cannot hold.
    static Uid GenerateNewId(DateTime utcTime = DateTime::UtcNow());

    static std::optional<Uid> Parse(std::string_view text);
    std::string ToString() const;

    const std::array<uint8_t, size>& ToByteArray() const { return _bytes; }
    DateTime CreationTime() const;

    auto operator<=>(const Uid&) const = default;

private:
    std::array<uint8_t, size> _bytes{};
};

}
