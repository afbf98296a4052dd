#pragma once

#include "base/ByteView.h"

namespace Base {

// AES-256 in CBC mode with PKCS#7 padding.
struct AesKey {
    std::array<uint8_t, 32> key;
    std::array<uint8_t, 16> start; // the initialisation vector

    std::string Encrypt(std::string plain) const;

    // None for damaged data and, but for one in some 250 cases, for a wrong key. What is left reads as noise.
    std::optional<std::string> Decrypt(std::string encrypted) const;
};

}
