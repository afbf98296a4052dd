#pragma once

#include "base/Workers.h"
#include "framework/Manager.h"
#include "framework/files/FileStore.h"
#include "sdk/settings/KitPasswords.h"

#include <map>
#include <mutex>

namespace ZandorraSDK {

class ZandorraSettings;

// A file in the folder for the game's own files.
struct KitFile {
    std::string name;
    std::string testName = name;               // outside of production
    Secret KitPasswords::* password = nullptr; // none: not encrypted
    JsonLayout layout = JsonLayout::Compact;
    bool isPlayers = false; // each player of the device has one of his own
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
    ~KitFiles() override; // waits until all is written

    // Chooses the folder for the files of whoever plays now. None: they lie beside those of the device.
    void SetPlayerFolder(std::string folder);

    // None where there is no such file, or one that can't be read. A damaged one is kept under another name;
    // one that nobody may read now stops all writing, see `Files::ReadSaved`.
    template <class T> std::optional<T> Read(const KitFile& file) { return ReadAt<T>(Find(file)); }

    // Reads on a worker, for files that may be large.
    template <class T> Task<std::optional<T>> ReadLater(const KitFile& file)
    {
        return Workers::Run([place = Find(file)] { return ReadAt<T>(place); });
    }

    // Reads what isn't JSON. `WriteText` is its counterpart.
    std::optional<std::string> ReadText(const KitFile& file);

    template <class T> void Write(const KitFile& file, T value)
    {
        WriteText(file, [value = std::move(value), layout = file.layout] { return ToJson(value, layout); });
    }

    // The worker asks for the text when it comes to write it, and so does whoever reads it before.
    void WriteText(const KitFile& file, std::function<std::string()> text);

    // Writes files that are on the disk together or not at all, whenever the program ends. None of them is
    // encrypted.
    void WriteTogether(const std::vector<std::pair<const KitFile*, std::function<std::string()>>>& texts);

    // Deletes the file once all that was written before is safe on the disk.
    void Delete(const KitFile& file) { _store->Delete(Find(file).path); }

    // Answers when all that was written before is on the disk; false: it isn't, but will be tried again.
    Task<bool> WriteOut()
    {
        return Workers::Run([store = _store] { return store->WriteOut(); });
    }

    std::string Trouble() const { return _store->Trouble(); } // why something isn't on the disk

protected:
    void Initialize() override;

private:
    struct Place {
        std::shared_ptr<FileStore> store;
        std::string path;
        std::optional<AesKey> key;
    };
    Place Find(const KitFile& file);
    std::optional<AesKey> KeyOf(const KitFile& file);

    template <class T> static std::optional<T> ReadAt(const Place& place)
    {
        T value{};
        auto take = [&](const std::string& text) { ReadJson(text, &value, TypeAsData<T>()); };
        return Read(place, take) ? std::optional(std::move(value)) : std::nullopt;
    }
    static bool Read(const Place& place, const std::function<void(const std::string& text)>& take);

    Inject<ZandorraSettings> _settings{this};

    std::string _folder;
    std::mutex _mutex;
    std::string _playerFolder;
    std::map<std::string, AesKey> _keys; // by password, because making one takes its time
    std::shared_ptr<FileStore> _store;
};

}
