/*
 * Builds, reads and prints 12-byte ids. Numbers are stored with the highest byte first, so that
 * comparing bytes compares creation times; Write and Read keep to that order.
 */
#include "shared/Uid.h"

#include "base/ByteText.h"
#include "base/SecureRandom.h"

#include <atomic>

namespace Shared {

// The last bytes of the number, the highest first.
static void Write(uint64_t number, std::span<uint8_t> bytes)
{
    // Higher bytes that find no room are dropped, which lets the counter wrap from FFFFFF to
    // 000000.
    for (size_t i = bytes.size(); i-- > 0; number >>= 8)
        bytes[i] = static_cast<uint8_t>(number);
}

static uint64_t Read(std::span<const uint8_t> bytes)
{
    uint64_t number = 0;
    for (uint8_t byte : bytes)
        number = number << 8 | byte;
    return number;
}

Uid Uid::GenerateNewId(DateTime utcTime)
{
    // Both are drawn once, on the first call. The atomic counter keeps ids of one second apart,
    // for up to 2^24 of them.
    static const uint64_t process = Read(RandomBytes(5));
    static std::atomic<uint64_t> counter = Read(RandomBytes(3));

    if (utcTime < DateTime::FromUnixSeconds(0) || utcTime.ToUnixSeconds() > UINT32_MAX)
        throw std::out_of_range("the time of an id lies outside of 1970 to 2106");

    Uid id;
    std::span<uint8_t> bytes = id._bytes;
    Write(utcTime.ToUnixSeconds(), bytes.first(4));
    Write(process, bytes.subspan(4, 5));
    Write(++counter, bytes.last(3));
    return id;
}

std::optional<Uid> Uid::Parse(std::string_view text)
{
    // The copy below needs exactly 12 bytes, so valid hex of another length is refused too.
    auto bytes = FromHex(text);
    if (!bytes || text.size() != 2 * size)
        return {};
    Uid id;
    std::ranges::copy(*bytes, id._bytes.begin());
    return id;
}

std::string Uid::ToString() const
{
    return ToHex(_bytes);
}

// The first three of its groups are numbers with the lowest byte in front.
std::string Uid::ToGuid() const
{
    // The id fills 12 of the 16 bytes; the last 4 stay zero.
    std::array<uint8_t, 16> bytes{};
    std::ranges::copy(_bytes, bytes.begin());
    std::reverse(bytes.begin(), bytes.begin() + 4);
    std::reverse(bytes.begin() + 4, bytes.begin() + 6);
    std::reverse(bytes.begin() + 6, bytes.begin() + 8);
    std::string guid = ToHex(bytes);
    // Each position counts the dashes inserted before it, so the order must ascend.
    for (size_t dash : {8, 13, 18, 23})
        guid.insert(dash, "-");
    return guid;
}

DateTime Uid::CreationTime() const
{
    return DateTime::FromUnixSeconds(Read(std::span(_bytes).first(4)));
}

}
