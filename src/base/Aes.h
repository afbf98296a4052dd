#pragma once

#include "base/ByteView.h"

namespace Base {

// AES-256 in CBC mode with PKCS#7 padding.
struct AesKey {
    std::array<uint8_t, 32> key;
    std::array<uint8_t, 16> start; // the initialisation vector

    std::string Encrypt(std::string plain) const;

    // None for damaged data. A wrong key gives none, too, but for one time in some 250, when it gives noise.
    std::optional<std::string> Decrypt(std::string encrypted) const;
};

}
