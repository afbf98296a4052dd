/*
 * Declares one-call digests of bytes, returned raw, not as hex text.
 */
#pragma once

#include "base/ByteView.h"

namespace Base {

std::array<uint8_t, 16> Md5(ByteView bytes);
std::array<uint8_t, 20> Sha1(ByteView bytes);
std::array<uint8_t, 32> Sha256(ByteView bytes);

}
