/*
 * Draws random bytes from OpenSSL and shapes sixteen of them into a dashed GUID.
 */
#include "base/SecureRandom.h"

#include "base/ByteText.h"

#include <openssl/rand.h>

namespace Base {

std::vector<uint8_t> RandomBytes(size_t count)
{
    std::vector<uint8_t> bytes(count);
    if (RAND_bytes(bytes.data(), int(count)) != 1)
        throw std::runtime_error("the system gives no random bytes");
    return bytes;
}

std::string NewGuid()
{
    auto bytes = RandomBytes(16);
    bytes[6] = (bytes[6] & 0x0f) | 0x40; // version 4: random
    bytes[8] = (bytes[8] & 0x3f) | 0x80;
    std::string text = ToHex(bytes);
    // Each position counts the dashes already put in: 13 is 8 + 1 + 4.
    for (size_t dash : {8, 13, 18, 23})
        text.insert(dash, "-");
    return text;
}

}
