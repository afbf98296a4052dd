#pragma once

#include "base/ByteView.h"

namespace Base {

enum class ZipFormat { Zlib, Gzip };

std::vector<uint8_t> Compress(ByteView bytes, ZipFormat format);

// Reads both formats. None for damaged or cut-off data, and when more than `maxSize` bytes would come out.
std::optional<std::vector<uint8_t>> Decompress(ByteView bytes, size_t maxSize = size_t(256) << 20);

}
