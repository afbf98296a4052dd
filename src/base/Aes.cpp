#include "base/Aes.h"

#include <climits>
#include <openssl/evp.h>

namespace Base {

static constexpr size_t blockSize = 16;

static std::optional<std::vector<uint8_t>> Run(const AesKey& key, ByteView input, bool encrypts)
{
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(
        EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    std::vector<uint8_t> output(input.size() + blockSize);
    int size = 0;
    int lastSize = 0;
    bool isDone = input.size() < INT_MAX - blockSize &&
                  EVP_CipherInit_ex(
                      cipher.get(), EVP_aes_256_cbc(), nullptr, key.key.data(), key.start.data(), encrypts) &&
                  EVP_CipherUpdate(cipher.get(), output.data(), &size, input.data(), int(input.size())) &&
                  EVP_CipherFinal_ex(cipher.get(), output.data() + size, &lastSize);
    if (!isDone)
        return std::nullopt;
    output.resize(size_t(size + lastSize));
    return output;
}

std::vector<uint8_t> AesKey::Encrypt(ByteView plain) const
{
    if (auto encrypted = Run(*this, plain, true))
        return std::move(*encrypted);
    throw std::runtime_error("encryption failed");
}

std::optional<std::vector<uint8_t>> AesKey::Decrypt(ByteView encrypted) const
{
    return Run(*this, encrypted, false);
}

}
