#include "framework/files/FileStore.h"

#include "base/Json.h"
#include "base/Record.h"
#include "base/Workers.h"
#include "engine/platform/Files.h"
#include "framework/log/Log.h"

#include <mutex>

namespace ZandorraSDK {

// Texts that are on their way into several files. The names of the files begin in the journal's folder.
RECORD(FileJournal, Record, (Map<String, String>) Texts);

class FileStore::Writer {
public:
    explicit Writer(std::string journal)
        : _journal(std::move(journal)),
          _folder(_journal.substr(0, _journal.rfind('/') + 1))
    {
        if (!_journal.empty())
            FinishJournal();
    }

    std::shared_ptr<const File> Find(const std::string& path)
    {
        std::lock_guard lock(_mutex);
        auto file = _waiting.find(path);
        return file == _waiting.end() ? nullptr : file->second;
    }

    // Answers whether somebody has to call `WriteOut`.
    bool Change(FileMap files)
    {
        std::lock_guard lock(_mutex);
        files.merge(_waiting);
        _waiting = std::move(files);
        _hasNews = true;
        return !std::exchange(_isBusy, true);
    }

    std::string Trouble()
    {
        std::lock_guard lock(_mutex);
        return _trouble;
    }

    bool WriteOut()
    {
        std::lock_guard writing(_writing); // what was changed later is written later
        bool isSafe;
        do {
            isSafe = TryAll();
        } while (!TryEnd());
        return isSafe;
    }

private:
    // Writes what the last run has left in the journal. Texts that still can't be written wait like all
    // others.
    void FinishJournal()
    try {
        auto journal = Files::ReadSaved(_journal);
        if (!journal)
            return;
        for (const auto& [name, text] : FromJson<FileJournal>(*journal).Texts) {
            if (Files::StaysInFolder(name))
                Files::ReadSaved(_folder + name); // throws where nobody may look now, and the journal stays
            if (!Files::IsFileName(_folder, name) || IsBlocked(_folder + name)) {
                Log::Warning(LogChannel::Core, "'{}' can't be a file of the folder and isn't written", name);
                continue;
            }
            _waiting[_folder + name] =
                std::make_shared<File>(File{.text = [text] { return text; }, .hasCompany = true});
        }
        WriteOut();
    } catch (...) {
        Log::Exception(LogChannel::Core);
    }

    // Whether nothing can ever be written there, because the path, or a part of it, names something else.
    bool IsBlocked(const std::string& path) const
    {
        for (const auto& [other, file] : _waiting) {
            if (path.starts_with(other + "/") || other.starts_with(path + "/"))
                return true;
        }
        for (size_t end = _folder.size(); (end = path.find('/', end)) != path.npos; ++end) {
            if (Files::Exists(path.substr(0, end)))
                return true;
        }
        return Files::FolderExists(path);
    }

    // Notes the texts that belong together, so that the next start can write the rest after a sudden end.
    void WriteJournal(const FileMap& files) const
    {
        FileJournal journal;
        for (const auto& [path, file] : files) {
            if (file->hasCompany)
                journal.Texts[path.substr(_folder.size())] = file->text();
        }
        // A single text needs none, unless an old journal has to be replaced.
        if (journal.Texts.Count() <= 1 && !Files::Exists(_journal))
            return;
        Files::CreateFolder(_folder);
        Files::Write(_journal, ToJson(journal));
    }

    // Deletes last, and only when all else is written: a content may have moved from one file to another.
    bool TryAll()
    try {
        FileMap files = Waiting();
        WriteJournal(files);
        bool isSafe = true;
        for (const auto& [path, file] : files) {
            if (file->text)
                isSafe &= Try(path, file);
        }
        for (const auto& [path, file] : files) {
            if (!file->text && isSafe)
                Try(path, file);
        }
        if (isSafe && !_journal.empty())
            Files::Delete(_journal);
        return isSafe;
    } catch (const std::exception& error) {
        return Fail(error);
    }

    bool Fail(const std::exception& error)
    {
        Log::Exception(LogChannel::Core);
        auto* known = dynamic_cast<const FileError*>(&error);
        std::lock_guard lock(_mutex);
        _trouble = known ? known->reason : error.what();
        return false;
    }

    bool Try(const std::string& path, const std::shared_ptr<const File>& file)
    {
        try {
            Save(path, *file);
        } catch (const std::exception& error) {
            return Fail(error);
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

    // Ends this writer, unless something was changed since the last try. Later changes need another one.
    bool TryEnd()
    {
        std::lock_guard lock(_mutex);
        _isBusy = _hasNews;
        return !_isBusy;
    }

    const std::string _journal, _folder;
    std::mutex _writing;
    std::mutex _mutex;
    FileMap _waiting; // what failed stays here
    std::string _trouble;
    bool _hasNews = false; // since the last try
    bool _isBusy = false;  // one writer is enough: others would only wait for it
};

FileStore::FileStore(std::string journal) : _writer(std::make_shared<Writer>(std::move(journal))) {}

FileStore::~FileStore()
{
    WriteOut();
}

bool FileStore::WriteOut()
{
    return _writer->WriteOut();
}

std::string FileStore::Trouble() const
{
    return _writer->Trouble();
}

std::optional<std::string> FileStore::Read(const std::string& path, const AesKey* key) const
{
    if (auto waiting = _writer->Find(path))
        return waiting->text ? std::optional(waiting->text()) : std::nullopt;
    auto content = Files::ReadSaved(path);
    if (!content || !key)
        return content;
    if (auto text = key->Decrypt(*std::move(content)))
        return text;
    throw FileError(fmt::format("'{}' is damaged or was written with another key", path));
}

void FileStore::Write(const std::string& path, std::string text, const AesKey* key)
{
    Write(path, [text = std::move(text)] { return text; }, key);
}

void FileStore::Write(const std::string& path, std::function<std::string()> text, const AesKey* key)
{
    File file{std::move(text), key ? std::optional(*key) : std::nullopt};
    Change({{path, std::make_shared<File>(std::move(file))}});
}

void FileStore::WriteTogether(std::map<std::string, std::function<std::string()>> texts)
{
    FileMap files;
    for (auto& [path, text] : texts)
        files[path] = std::make_shared<File>(File{.text = std::move(text), .hasCompany = true});
    Change(std::move(files));
}

void FileStore::Delete(const std::string& path)
{
    Change({{path, std::make_shared<File>()}});
}

void FileStore::Change(FileMap files)
{
    if (_writer->Change(std::move(files)))
        Workers::Start(MakeJob([writer = _writer] { writer->WriteOut(); }));
}

void FileStore::PutAside(const std::string& path)
try {
    if (Files::Unreadable())
        return; // the file may be whole, though it can't be read now
    std::string name = path + ".damaged";
    for (int number = 2; Files::Exists(name); ++number)
        name = fmt::format("{}.damaged{}", path, number);
    Files::Rename(path, name);
} catch (...) {
    Log::Exception(LogChannel::Core);
}

}
