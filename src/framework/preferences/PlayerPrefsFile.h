#pragma once

#include "base/Event.h"
#include "base/Waits.h"
#include "framework/preferences/BinaryJSON.h"

namespace ZandorraSDK {

// Small facts that the game keeps on the device, each in a file of its own:
//
//     _prefs->SetAsync("music", false);
//     bool hasMusic = _prefs->Get("music", true);
//
// What was set is there at once for everyone who asks; the file follows on a worker, and at the latest when
// this object goes. Usable from any thread, but for the change of folders.
class PlayerPrefsFile : public Tracked {
public:
    explicit PlayerPrefsFile(std::string storageDirectory);
    ~PlayerPrefsFile() override;

    Event<> MOVED; // to another folder, where other facts lie

    // Goes on in a folder inside the storage; none: in the storage itself. Stores that are made later begin
    // there too.
    void ChangeSubPath(std::string path);

    template <class T> T Get(std::string_view key, T defaultValue = {})
    {
        T value{};
        return Read(key, &value, TypeAsData<T>()) ? value : defaultValue;
    }

    // Reads a fact without waiting for the disk.
    template <class T> Task<T> GetAsync(std::string key, T defaultValue = {})
    {
        co_await Load(key);
        co_return Get(key, std::move(defaultValue));
    }

    template <class T> void SetAsync(std::string_view key, const T& value)
    {
        Write(key, &value, TypeAsData<T>());
    }

    bool Has(std::string_view key);
    bool Delete(std::string_view key); // false when there was nothing
    void Clear();                      // all keys of the present folder

protected:
    PlayerPrefsFile(std::string storageDirectory, std::string_view subPath);

private:
    class Cache;

    void Open(std::string_view subPath);
    std::string PathOf(std::string_view key) const;
    Task<> Load(std::string_view key);
    bool Read(std::string_view key, void* value, const ValueType& type);
    void Write(std::string_view key, const void* value, const ValueType& type);

    static inline std::string _subPath;

    std::string _root;
    std::string _folder;           // the present one
    std::shared_ptr<Cache> _cache; // those that load on a worker share it
};

// The same for what stays whoever plays, such as the language. It lies in the storage itself.
class DevicePrefsFile final : public PlayerPrefsFile {
public:
    explicit DevicePrefsFile(std::string storageDirectory) : PlayerPrefsFile(std::move(storageDirectory), "")
    {}
};

}
