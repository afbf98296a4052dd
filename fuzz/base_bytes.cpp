/*
 * Feeds raw input to the decoders as text and as packed data, and traps when decoding, encoding
 * and decoding again changes the bytes.
 */
#include "base/ByteText.h"
#include "base/Zip.h"

using namespace Base;

// Damaged data is refused; the rest survives a round trip.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    constexpr size_t maxSize = 1 << 20;
    ByteView bytes(data, size);
    // Decoded bytes are compared, not the texts, since several texts may decode to the same bytes.
    if (auto plain = FromBase64(bytes.Text()); plain && FromBase64(ToBase64(*plain)) != plain)
        __builtin_trap();
    if (auto plain = FromHex(bytes.Text()); plain && FromHex(ToHex(*plain)) != plain)
        __builtin_trap();
    if (auto plain = Decompress(bytes, maxSize); plain && plain->size() > maxSize)
        __builtin_trap();
    // An empty result makes value() throw, so refusing freshly compressed data also ends the run.
    if (!std::ranges::equal(Decompress(Compress(bytes, ZipFormat::Gzip)).value(), bytes))
        __builtin_trap();
    return 0;
}
