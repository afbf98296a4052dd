#pragma once

#include "base/ValueType.h"

namespace Shared {

// An id that orders by time of creation. No feature uses it; for ids use `NewGuid`. It consists of 4 bytes of
// unix seconds, 5 of chance for each process and a counter of 3. Its text has 24 hexadecimal digits; so it
// travels in records, where any other text reads as the empty id.
class Uid {
public:
    static constexpr size_t size = 12;

    Uid() = default; // empty
    explicit Uid(const std::array<uint8_t, size>& bytes) : _bytes(bytes) {}

    // Makes a new id, on any thread. Throws std::out_of_range for a time that 32 bits of seconds cannot hold.
    static Uid GenerateNewId(DateTime utcTime = DateTime::UtcNow());

    static std::optional<Uid> Parse(std::string_view text);
    std::string ToString() const;
    std::string ToGuid() const; // for who expects an id in that form: "04030201-0605-0807-090a-0b0c00000000"

    const std::array<uint8_t, size>& ToByteArray() const { return _bytes; }
    DateTime CreationTime() const;

    auto operator<=>(const Uid&) const = default;

private:
    std::array<uint8_t, size> _bytes{};
};

}

template <> struct Base::TypeOf<Shared::Uid> {
    static constexpr WrittenDetails details{
        .write = [](const void* id) { return static_cast<const Shared::Uid*>(id)->ToString(); },
        .read =
            [](void* id, std::string_view text) {
                *static_cast<Shared::Uid*>(id) = Shared::Uid::Parse(text).value_or(Shared::Uid());
            },
    };
    static constexpr ValueType Describe() { return {ValueKind::Written, &details}; }
};
