/*
 * Encrypts and decrypts strings through OpenSSL's EVP interface. Both directions share Run, which
 * overwrites the text it is given and reports success; Encrypt turns a failure into an exception,
 * Decrypt into an empty optional.
 */
#include "base/Aes.h"

#include <climits>
#include <openssl/evp.h>

namespace Base {

static constexpr size_t blockSize = 16;

// Works in place, because large files pass through here.
static bool Run(const AesKey& key, std::string& text, bool encrypts)
{
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(
        EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    size_t inputSize = text.size();
    // Padding adds 1 to 16 bytes, so one more block is enough: 16 bytes become 32.
    if (encrypts)
        text.resize(inputSize + blockSize);
    auto* bytes = reinterpret_cast<uint8_t*>(text.data());
    int size = 0;
    int lastSize = 0;
    // EVP takes lengths as int, so larger input is refused before any call. The chain stops at the
    // first failure.
    bool isDone = inputSize < INT_MAX - blockSize &&
                  EVP_CipherInit_ex(
                      cipher.get(), EVP_aes_256_cbc(), nullptr, key.key.data(), key.start.data(), encrypts) &&
                  EVP_CipherUpdate(cipher.get(), bytes, &size, bytes, int(inputSize)) &&
                  EVP_CipherFinal_ex(cipher.get(), bytes + size, &lastSize);
    // Cuts the text to what was really written, without the spare room or the removed padding.
    text.resize(size_t(size + lastSize));
    return isDone;
}

std::string AesKey::Encrypt(std::string plain) const
{
    if (!Run(*this, plain, true))
        throw std::runtime_error("encryption failed");
    return plain;
}

std::optional<std::string> AesKey::Decrypt(std::string encrypted) const
{
    return Run(*this, encrypted, false) ? std::optional(std::move(encrypted)) : std::nullopt;
}

}
