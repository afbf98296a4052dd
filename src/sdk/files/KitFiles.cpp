#include "sdk/files/KitFiles.h"

#include "base/Hash.h"
#include "engine/platform/Files.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

// A hundred rounds of SHA-1 give 20 bytes. The other 12 come from the last but one of them, behind a "1".
static AesKey KeyFrom(std::string_view password, std::string_view start)
{
    auto hash = Sha1(password);
    for (int round = 2; round < 100; ++round)
        hash = Sha1(hash);
    std::vector<uint8_t> numbered{'1'};
    numbered.insert(numbered.end(), hash.begin(), hash.end());

    AesKey key{};
    std::ranges::copy(Sha1(hash), key.key.begin());
    std::ranges::copy_n(Sha1(numbered).begin(), 12, key.key.begin() + 20);
    std::ranges::copy_n(start.begin(), std::min(start.size(), key.start.size()), key.start.begin());
    return key;
}

const AesKey* KitFiles::KeyOf(const KitFile& file)
{
    if (!file.password)
        return nullptr;
    const Secret& password = _settings->Passwords.*file.password;
    std::lock_guard lock(_mutex);
    auto [key, isNew] = _keys.try_emplace(password);
    if (isNew)
        key->second = KeyFrom(password, _settings->EncryptionStart);
    return &key->second;
}

std::string KitFiles::PathOf(const KitFile& file) const
{
    return Files::PersistentPath() + "/" + (_settings->IsProduction ? file.name : file.testName);
}

bool KitFiles::Read(const KitFile& file, void* value, const ValueType& type)
{
    std::string path = PathOf(file);
    try {
        auto text = _store.Read(path, KeyOf(file));
        if (text)
            ReadJson(*text, value, type);
        return text.has_value();
    } catch (const std::exception& error) {
        ZandorraDebug::LogError(
            "FILES", "'{}' can't be read and is kept under another name: {}", file.name, error.what());
        _store.PutAside(path);
        return false;
    }
}

}
