#pragma once

#include "base/Aes.h"

#include <map>

namespace ZandorraSDK {

// Files that a worker writes. Whoever reads one gets the newest content, written or not; what still waits is
// written when this goes. Usable from any thread.
class FileStore {
public:
    // The journal is a file of its own, above or beside those that are written together. What it holds since
    // the program was killed is finished now.
    explicit FileStore(std::string journal = {});
    ~FileStore();

    // None: no file. Throws a FileError for one that can't be read, or not with this key. The former also
    // stops all writing, see `Files::ReadSaved`.
    std::optional<std::string> Read(const std::string& path, const AesKey* key = nullptr) const;

    // A write that fails is logged and tried again with the next change of any file.
    void Write(const std::string& path, std::string text, const AesKey* key = nullptr);
    // The same for a text that takes its time: the worker makes it, as do readers until it is written.
    void Write(const std::string& path, std::function<std::string()> text, const AesKey* key = nullptr);

    // Writes files that have their new contents together or not at all, whenever the program ends.
    void WriteTogether(std::map<std::string, std::function<std::string()>> texts);

    void Delete(const std::string& path); // not before all that was written earlier is safe

    // Writes all that still waits, before it returns. False: some text is not on the disk.
    bool WriteOut();

    std::string Trouble() const; // why the last write has failed, such as "Permission denied"

    // Gives a damaged file another name, or the next write would take its place. Does nothing while all
    // writing is stopped.
    void PutAside(const std::string& path);

private:
    struct File {
        std::function<std::string()> text; // none: deleted
        std::optional<AesKey> key;
        bool hasCompany = false; // is written together with others
    };
    using FileMap = std::map<std::string, std::shared_ptr<const File>>; // by path
    class Writer;

    void Change(FileMap files);

    std::shared_ptr<Writer> _writer; // the worker shares it
};

}
