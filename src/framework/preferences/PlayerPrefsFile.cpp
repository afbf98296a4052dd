/*
 * Keeps each preference in a file of its own, in the binary form, and the contents of the files in
 * memory. Reading, writing and deleting turn the key into a path with PathOf and then go to the
 * Cache, which asks its FileStore for a file once and afterwards answers from memory. Load does
 * this first step on a worker, so that a later Read needn't wait for the file. The destructor has
 * the FileStore write out.
 */
#include "framework/preferences/PlayerPrefsFile.h"

#include "base/ByteText.h"
#include "base/Hash.h"
#include "base/Text.h"
#include "base/ValueAccess.h"
#include "base/Workers.h"
#include "engine/platform/Files.h"
#include "framework/files/FileStore.h"
#include "framework/log/Log.h"

#include <map>
#include <mutex>

namespace ZandorraSDK {

// PathOf builds file names with these two and Clear knows the files by them, so changing either
// would hide the files saved before.
static constexpr std::string_view prefix = "prefs_";
static constexpr std::string_view extension = ".bytes";

// The contents of all files that were asked for or changed.
class PlayerPrefsFile::Cache {
public:
    using Content = std::optional<std::string>; // none: no file

    bool IsLoaded(const std::string& path)
    {
        // Also true for a file known not to exist, since that is remembered too.
        std::lock_guard lock(_mutex);
        return _contents.contains(path);
    }

    Content Load(const std::string& path)
    {
        try {
            std::lock_guard lock(_mutex);
            if (auto content = _contents.find(path); content != _contents.end())
                return content->second;
            // The lock is held while the file is read, else a Write in between could be replaced
            // by the older content. If reading throws, no entry is made, because the right side is
            // evaluated first, and the next call tries again.
            return _contents[path] = _files.Read(path);
        } catch (...) {
            Log::Exception(LogChannel::Core);
            return {};
        }
    }

    void Write(const std::string& path, std::string content)
    {
        // Memory and store change under one lock, so that the later of two writes wins in both.
        std::lock_guard lock(_mutex);
        _contents[path] = content;
        _files.Write(path, std::move(content));
    }

    void Delete(const std::string& path)
    {
        std::lock_guard lock(_mutex);
        // The entry is emptied but stays, so that Load doesn't ask the FileStore again.
        _contents[path] = {};
        _files.Delete(path);
    }

    void WriteOut() { _files.WriteOut(); }

    std::vector<std::string> LoadedPaths()
    {
        std::lock_guard lock(_mutex);
        std::vector<std::string> paths;
        for (const auto& [path, content] : _contents)
            paths.push_back(path);
        return paths;
    }

private:
    std::mutex _mutex;
    std::map<std::string, Content> _contents;
    FileStore _files;
};

PlayerPrefsFile::PlayerPrefsFile(std::string storageDirectory)
    : PlayerPrefsFile(std::move(storageDirectory), _subPath)
{}

PlayerPrefsFile::PlayerPrefsFile(std::string storageDirectory, std::string_view subPath)
    : _root(std::move(storageDirectory)),
      _cache(std::make_shared<Cache>())
{
    // PathOf and Open add their own slash. In "saves//" the last other letter is at 4, so
    // everything from 5 on is erased.
    for (char slash : {'/', '\\'})
        _root.erase(_root.find_last_not_of(slash) + 1);
    Open(subPath);
}

PlayerPrefsFile::~PlayerPrefsFile()
{
    _cache->WriteOut();
}

void PlayerPrefsFile::ChangeSubPath(std::string path)
{
    _subPath = std::move(path);
    Open(_subPath);
    // Comes last, so that handlers find the new folder in place. The cache goes by whole paths, so
    // contents from the former folder can stay in it.
    MOVED.Invoke();
}

void PlayerPrefsFile::Open(std::string_view subPath)
{
    _folder = subPath.empty() ? _root : fmt::format("{}/{}", _root, subPath);
    try {
        Files::CreateFolder(_folder);
    } catch (const FileError&) { // what is set lasts until the game ends
        Log::Exception(LogChannel::Core);
    }
}

bool PlayerPrefsFile::Has(std::string_view key)
{
    return _cache->Load(PathOf(key)).has_value();
}

bool PlayerPrefsFile::Delete(std::string_view key)
{
    if (!Has(key))
        return false;
    _cache->Delete(PathOf(key));
    return true;
}

void PlayerPrefsFile::Clear()
{
    std::vector<std::string> paths = _cache->LoadedPaths();
    try {
        // The folder may hold files that were never asked for. If listing them fails, the loaded
        // ones are still deleted.
        std::ranges::move(Files::List(_folder, prefix), std::back_inserter(paths));
    } catch (...) {
        Log::Exception(LogChannel::Core);
    }
    for (const std::string& path : paths) {
        // The cache may also know files of a folder used before ChangeSubPath, and those must
        // stay.
        if (path.starts_with(_folder + "/" + std::string(prefix)) && path.ends_with(extension))
            _cache->Delete(path);
    }
}

// Keys come partly from servers. They must not lead out of the folder, nor be too long for a file.
std::string PlayerPrefsFile::PathOf(std::string_view key) const
{
    constexpr size_t mostLetters = 232; // the longest names have 255, with what is added to them
    std::string name = Replace(key, "/", "%2F");
    // Measured after the replacement, which makes three letters of a slash: a key of 100 slashes
    // has 300 and is named by the 64 hex digits of its hash.
    if (name.size() > mostLetters)
        name = ToHex(Sha256(name));
    return fmt::format("{}/{}{}{}", _folder, prefix, name, extension);
}

Task<> PlayerPrefsFile::Load(std::string_view key)
{
    std::string path = PathOf(key);
    if (_cache->IsLoaded(path))
        return {};
    // The task holds the shared cache and a finished path instead of `this`, so it can outlast
    // this object, and a ChangeSubPath in the meantime doesn't redirect it.
    return Workers::Run([cache = _cache, path] { cache->Load(path); });
}

bool PlayerPrefsFile::Read(std::string_view key, void* value, const ValueType& type)
{
    auto content = _cache->Load(PathOf(key));
    if (!content)
        return false;
    try {
        BinaryJSON::Read(*content, value, type);
        // A stored null counts as no value.
        return !IsNull(value, type);
    } catch (const BinaryError& error) {
        Log::Error(LogChannel::Core, "the preference '{}' can't be read: {}", key, error.what());
        return false;
    }
}

void PlayerPrefsFile::Write(std::string_view key, const void* value, const ValueType& type)
{
    try {
        auto bytes = BinaryJSON::Write(value, type);
        // Reached only once the whole value is encoded, so one that can't be leaves the former
        // content as it was.
        _cache->Write(PathOf(key), std::string(bytes.begin(), bytes.end()));
    } catch (const BinaryError& error) {
        Log::Error(LogChannel::Core, "the preference '{}' can't be written: {}", key, error.what());
    }
}

}
