#include "framework/files/FileStore.h"

#include "base/Workers.h"
#include "engine/platform/Files.h"
#include "framework/log/Log.h"

#include <map>
#include <mutex>

namespace ZandorraSDK {

class FileStore::Writer {
public:
    std::shared_ptr<const File> Find(const std::string& path)
    {
        std::lock_guard lock(_mutex);
        auto file = _waiting.find(path);
        return file == _waiting.end() ? nullptr : file->second;
    }

    // Answers whether somebody has to call `WriteOut`.
    bool Change(const std::string& path, File file)
    {
        std::lock_guard lock(_mutex);
        _waiting[path] = std::make_shared<File>(std::move(file));
        _hasNews = true;
        return !std::exchange(_isBusy, true);
    }

    bool WriteOut()
    {
        std::lock_guard writing(_writing); // what was changed later is written later
        bool isSafe;
        do {
            isSafe = TryAll();
        } while (HasNews());
        return isSafe;
    }

private:
    using FileMap = std::map<std::string, std::shared_ptr<const File>>;

    // Deletes last, and only when all else is written: a content may have moved from one file to another.
    bool TryAll()
    {
        FileMap files = Waiting();
        bool isSafe = true;
        for (const auto& [path, file] : files) {
            if (file->text)
                isSafe &= Try(path, file);
        }
        for (const auto& [path, file] : files) {
            if (!file->text && isSafe)
                Try(path, file);
        }
        return isSafe;
    }

    bool Try(const std::string& path, const std::shared_ptr<const File>& file)
    {
        try {
            Save(path, *file);
        } catch (...) {
            Log::Exception(LogChannel::Core);
            return false;
        }
        std::lock_guard lock(_mutex);
        if (auto waiting = _waiting.find(path); waiting->second == file)
            _waiting.erase(waiting);
        return true;
    }

    static void Save(const std::string& path, const File& file)
    {
        if (!file.text)
            return Files::Delete(path);
        Files::CreateFolder(path.substr(0, path.rfind('/')));
        if (file.key)
            Files::Write(path, file.key->Encrypt(file.text()));
        else
            Files::Write(path, file.text());
    }

    FileMap Waiting()
    {
        std::lock_guard lock(_mutex);
        _hasNews = false;
        return _waiting;
    }

    // If not, the next change needs another writer.
    bool HasNews()
    {
        std::lock_guard lock(_mutex);
        _isBusy = _hasNews;
        return _hasNews;
    }

    std::mutex _writing;
    std::mutex _mutex;
    FileMap _waiting;      // what failed stays here
    bool _hasNews = false; // since the last try
    bool _isBusy = false;  // one writer is enough: others would only wait for it
};

FileStore::FileStore() : _writer(std::make_shared<Writer>()) {}

FileStore::~FileStore()
{
    WriteOut();
}

bool FileStore::WriteOut()
{
    return _writer->WriteOut();
}

std::optional<std::string> FileStore::Read(const std::string& path, const AesKey* key) const
{
    if (auto waiting = _writer->Find(path))
        return waiting->text ? std::optional(waiting->text()) : std::nullopt;
    if (!Files::Exists(path))
        return {};
    std::string content = Files::Read(path);
    if (!key)
        return content;
    if (auto text = key->Decrypt(std::move(content)))
        return text;
    throw FileError(fmt::format("'{}' is damaged or was written with another key", path));
}

void FileStore::Write(const std::string& path, std::string text, const AesKey* key)
{
    Write(path, [text = std::move(text)] { return text; }, key);
}

void FileStore::Write(const std::string& path, std::function<std::string()> text, const AesKey* key)
{
    Change(path, {std::move(text), key ? std::optional(*key) : std::nullopt});
}

void FileStore::Delete(const std::string& path)
{
    Change(path, {});
}

void FileStore::Change(const std::string& path, File file)
{
    if (_writer->Change(path, std::move(file)))
        Workers::Start(MakeJob([writer = _writer] { writer->WriteOut(); }));
}

void FileStore::PutAside(const std::string& path)
try {
    std::string name = path + ".damaged";
    for (int number = 2; Files::Exists(name); ++number)
        name = fmt::format("{}.damaged{}", path, number);
    Files::Rename(path, name);
} catch (...) {
    Log::Exception(LogChannel::Core);
}

}
