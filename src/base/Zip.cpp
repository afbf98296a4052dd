/*
 * Packs and unpacks whole byte blocks with zlib. Compress reserves the worst-case size and needs
 * one call, while Decompress can't know the size beforehand and collects the output in parts until
 * the stream ends or the limit is passed.
 */
#include "base/Zip.h"

#include <limits>
#include <zlib.h>

namespace Base {

// What zlib adds to the window size to choose the header.
static constexpr int gzipHeader = 16;
static constexpr int anyHeader = 32;

static z_stream StreamOver(ByteView bytes)
{
    if (bytes.size() > std::numeric_limits<uInt>::max())
        throw std::length_error("too many bytes to zip at once");
    // Zeroed, because the init calls read the allocator fields, where null selects zlib's own.
    // Input is limited because avail_in is only a uInt.
    z_stream stream{};
    stream.next_in = const_cast<Bytef*>(bytes.data());
    stream.avail_in = uInt(bytes.size());
    return stream;
}

std::vector<uint8_t> Compress(ByteView bytes, ZipFormat format)
{
    z_stream stream = StreamOver(bytes);
    // MAX_WBITS is 15, so this is 15 for zlib and 31 for gzip.
    int windowBits = MAX_WBITS + (format == ZipFormat::Gzip ? gzipHeader : 0);
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, windowBits, MAX_MEM_LEVEL - 1,
            Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();

    std::vector<uint8_t> packed(deflateBound(&stream, stream.avail_in));
    stream.next_out = packed.data();
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH); // the bound leaves room for all of it
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::optional<std::vector<uint8_t>> Decompress(ByteView bytes, size_t maxSize)
{
    z_stream stream = StreamOver(bytes);
    if (inflateInit2(&stream, MAX_WBITS + anyHeader) != Z_OK)
        throw std::bad_alloc();
    // Frees zlib's state on every way out, also when insert throws.
    std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);

    std::vector<uint8_t> unpacked;
    std::array<uint8_t, 32 * 1024> part;
    int result = Z_OK;
    while (result == Z_OK) {
        stream.next_out = part.data();
        stream.avail_out = part.size();
        result = inflate(&stream, Z_NO_FLUSH);
        size_t size = part.size() - stream.avail_out;
        // The subtraction can't wrap, as unpacked never exceeds maxSize. With a limit of 40000, a
        // first full part leaves 7232 bytes.
        if (size > maxSize - unpacked.size())
            return std::nullopt;
        unpacked.insert(unpacked.end(), part.begin(), part.begin() + size);
    }
    // Cut-off input ends the loop with Z_BUF_ERROR, so it gives none.
    return result == Z_STREAM_END ? std::optional(std::move(unpacked)) : std::nullopt;
}

}
