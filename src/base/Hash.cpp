/*
 * Computes each digest with a single OpenSSL call and throws if that fails.
 */
#include "base/Hash.h"

#include <openssl/evp.h>

namespace Base {

// The size must equal the method's digest length, because EVP_Digest is not told how much room
// there is.
template <size_t size> static std::array<uint8_t, size> Digest(ByteView bytes, const EVP_MD* method)
{
    std::array<uint8_t, size> hash;
    if (!EVP_Digest(bytes.data(), bytes.size(), hash.data(), nullptr, method, nullptr))
        throw std::runtime_error("hashing failed");
    return hash;
}

std::array<uint8_t, 16> Md5(ByteView bytes)
{
    return Digest<16>(bytes, EVP_md5());
}

std::array<uint8_t, 20> Sha1(ByteView bytes)
{
    return Digest<20>(bytes, EVP_sha1());
}

std::array<uint8_t, 32> Sha256(ByteView bytes)
{
    return Digest<32>(bytes, EVP_sha256());
}

}
