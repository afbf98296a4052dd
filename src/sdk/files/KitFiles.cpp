/*
 * Turns a KitFile into a Place, that is a path, a key and the store, and lets the FileStore do the
 * reading and writing. Find is the step that all access shares: it picks the production or test
 * name, the player's folder and the key. `_mutex` guards the player's folder and the cached keys.
 * Initialize has to run before any file is used, because it creates the store.
 */
#include "sdk/files/KitFiles.h"

#include "base/Hash.h"
#include "engine/platform/Files.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

// A hundred rounds of SHA-1 give 20 bytes. The other 12 come from the last but one of them, behind a "1".
static AesKey KeyFrom(std::string_view password, std::string_view start)
{
    auto hash = Sha1(password);
    // The first hash is round 1 and the loop ends after round 99; the hundredth is made below,
    // where the first 20 bytes are copied.
    for (int round = 2; round < 100; ++round)
        hash = Sha1(hash);
    std::vector<uint8_t> numbered{'1'};
    numbered.insert(numbered.end(), hash.begin(), hash.end());

    AesKey key{};
    std::ranges::copy(Sha1(hash), key.key.begin());
    std::ranges::copy_n(Sha1(numbered).begin(), 12, key.key.begin() + 20);
    // A longer start is cut to the size of `key.start`, a shorter one fills only its beginning.
    std::ranges::copy_n(start.begin(), std::min(start.size(), key.start.size()), key.start.begin());
    return key;
}

void KitFiles::Initialize()
{
    Manager::Initialize();
    _folder = Files::PersistentPath() + "/";
    _store = std::make_shared<FileStore>(_folder + "unfinished.data");
}

KitFiles::~KitFiles()
{
    // There is no store if Initialize never ran.
    if (_store)
        _store->WriteOut();
}

// Find calls this while it holds `_mutex`, which protects `_keys`. Locking again in here would
// block, as the mutex isn't recursive.
std::optional<AesKey> KitFiles::KeyOf(const KitFile& file)
{
    if (!file.password)
        return {};
    const Secret& password = _settings->Passwords.*file.password;
    auto [key, isNew] = _keys.try_emplace(password);
    if (isNew)
        key->second = KeyFrom(password, _settings->EncryptionStart);
    return key->second;
}

// "42" is kept as "42/". Only later calls of Find see the change; a Place that was made before
// keeps its path.
void KitFiles::SetPlayerFolder(std::string folder)
{
    std::lock_guard lock(_mutex);
    _playerFolder = folder.empty() ? "" : folder + "/";
}

KitFiles::Place KitFiles::Find(const KitFile& file)
{
    const std::string& name = _settings->IsProduction ? file.name : file.testName;
    std::lock_guard lock(_mutex);
    // The Place shares ownership of the store, so a read on a worker can finish even when this
    // manager is gone.
    return {_store, _folder + (file.isPlayers ? _playerFolder : "") + name, KeyOf(file)};
}

std::optional<std::string> KitFiles::ReadText(const KitFile& file)
{
    std::string content;
    bool isThere = Read(Find(file), [&](const std::string& text) { content = text; });
    return isThere ? std::optional(std::move(content)) : std::nullopt;
}

bool KitFiles::Read(const Place& place, const std::function<void(const std::string& text)>& take)
{
    // `take` runs inside the try as well: a file that can be decrypted but whose JSON can't be
    // parsed is also put aside. A file that doesn't exist gives false without an error.
    try {
        auto text = place.store->Read(place.path, place.key ? &*place.key : nullptr);
        if (text)
            take(*text);
        return text.has_value();
    } catch (const std::exception& error) {
        ZandorraDebug::LogError("FILES", "'{}' can't be read and is kept: {}", place.path, error.what());
        place.store->PutAside(place.path);
        return false;
    }
}

void KitFiles::WriteText(const KitFile& file, std::function<std::string()> text)
{
    // The path is settled now, though the text is made later. A change of player in between
    // doesn't send it to another folder.
    Place place = Find(file);
    _store->Write(place.path, std::move(text), place.key ? &*place.key : nullptr);
}

void KitFiles::WriteTogether(
    const std::vector<std::pair<const KitFile*, std::function<std::string()>>>& texts)
{
    std::map<std::string, std::function<std::string()>> together;
    // Two entries that lead to the same path become one, with the later text.
    for (const auto& [file, text] : texts)
        together[Find(*file).path] = text;
    _store->WriteTogether(std::move(together));
}

}
