#pragma once

#include "framework/Manager.h"
#include "framework/files/FileStore.h"
#include "sdk/settings/ZandorraSettings.h"

#include <map>
#include <mutex>

namespace ZandorraSDK {

// A file in the folder for the game's own files.
struct KitFile {
    std::string name;
    std::string testName = name;               // outside of production
    Secret KitPasswords::* password = nullptr; // none: not encrypted
    JsonLayout layout = JsonLayout::Compact;
};

// What the kit keeps on the device, one value in each file:
//
//     const KitFile accountFile{"zandorra/id.data", "zandorra/id-test.data", &KitPasswords::Core};
//
//     _files->Write(accountFile, account);
//     auto account = _files->Read<AccountData>(accountFile);
//
// What was written is there at once for everyone who reads; the disk follows on a worker. Usable from any
// thread.
class KitFiles final : public Manager {
public:
    // None where there is no such file, or one that can't be read, which is kept under another name.
    template <class T> std::optional<T> Read(const KitFile& file)
    {
        T value{};
        return Read(file, &value, TypeAsData<T>()) ? std::optional(std::move(value)) : std::nullopt;
    }

    template <class T> void Write(const KitFile& file, const T& value)
    {
        _store.Write(PathOf(file), ToJson(value, file.layout), KeyOf(file));
    }

    // When all that was written before is safe on the disk.
    void Delete(const KitFile& file) { _store.Delete(PathOf(file)); }

private:
    bool Read(const KitFile& file, void* value, const ValueType& type);
    std::string PathOf(const KitFile& file) const;
    const AesKey* KeyOf(const KitFile& file);

    Inject<ZandorraSettings> _settings{this};

    std::mutex _mutex;
    std::map<std::string, AesKey> _keys; // by password, because making one takes its time
    FileStore _store;
};

}
