#include "framework/preferences/PlayerPrefsFile.h"

#include "base/ValueAccess.h"
#include "base/Workers.h"
#include "engine/platform/Files.h"
#include "framework/log/Log.h"

#include <map>
#include <mutex>
#include <set>

namespace ZandorraSDK {

static constexpr std::string_view prefix = "prefs_";
static constexpr std::string_view extension = ".bytes";

// The files' contents as they are or soon will be. The workers that write them share it.
class PlayerPrefsFile::Storage {
public:
    using Content = std::optional<std::string>; // none: no file

    bool IsLoaded(const std::string& path)
    {
        std::lock_guard lock(_mutex);
        return _files.contains(path);
    }

    Content Load(const std::string& path)
    {
        try {
            std::lock_guard lock(_mutex);
            if (auto file = _files.find(path); file != _files.end())
                return file->second;
            Content content;
            if (Files::Exists(path))
                content = Files::Read(path);
            return _files[path] = std::move(content);
        } catch (...) {
            Log::Exception(LogChannel::Core);
            return {};
        }
    }

    // Answers whether somebody has to call `WriteOut`.
    bool Change(const std::string& path, Content content)
    {
        std::lock_guard lock(_mutex);
        _files[path] = std::move(content);
        _changed.insert(path);
        return !std::exchange(_hasWriter, true);
    }

    void WriteOut()
    {
        std::lock_guard writing(_writing); // what was changed later is written later
        std::set<std::string> failed;
        for (auto changed = TakeChanged(); !changed.empty(); changed = TakeChanged()) {
            for (const std::string& path : changed) {
                if (!Write(path, Load(path)))
                    failed.insert(path);
            }
        }
        std::lock_guard lock(_mutex);
        _changed.merge(failed); // tried again with the next change: a full disk may have room by then
    }

    std::vector<std::string> LoadedPaths()
    {
        std::lock_guard lock(_mutex);
        std::vector<std::string> paths;
        for (const auto& [path, content] : _files)
            paths.push_back(path);
        return paths;
    }

private:
    std::set<std::string> TakeChanged()
    {
        std::lock_guard lock(_mutex);
        _hasWriter = !_changed.empty();
        return std::exchange(_changed, {});
    }

    static bool Write(const std::string& path, const Content& content)
    {
        try {
            if (content)
                Files::Write(path, *content);
            else
                Files::Delete(path);
            return true;
        } catch (...) {
            Log::Exception(LogChannel::Core);
            return false;
        }
    }

    std::mutex _writing;
    std::mutex _mutex;
    std::map<std::string, Content> _files;
    std::set<std::string> _changed; // to be written
    bool _hasWriter = false;        // one is enough: others would only wait for it
};

PlayerPrefsFile::PlayerPrefsFile(std::string storageDirectory)
    : _root(std::move(storageDirectory)),
      _storage(std::make_shared<Storage>())
{
    for (char slash : {'/', '\\'})
        _root.erase(_root.find_last_not_of(slash) + 1);
    ChangeSubPath(_subPath);
}

PlayerPrefsFile::~PlayerPrefsFile()
{
    _storage->WriteOut();
}

void PlayerPrefsFile::ChangeSubPath(std::string path)
{
    _subPath = std::move(path);
    _folder = _subPath.empty() ? _root : _root + "/" + _subPath;
    try {
        Files::CreateFolder(_folder);
    } catch (const FileError&) { // what is set lasts until the game ends
        Log::Exception(LogChannel::Core);
    }
}

bool PlayerPrefsFile::Has(std::string_view key)
{
    return _storage->Load(PathOf(key)).has_value();
}

bool PlayerPrefsFile::Delete(std::string_view key)
{
    if (!Has(key))
        return false;
    Change(PathOf(key), {});
    return true;
}

void PlayerPrefsFile::Clear()
{
    std::vector<std::string> paths = _storage->LoadedPaths();
    try {
        std::ranges::move(Files::List(_folder, prefix), std::back_inserter(paths));
    } catch (...) {
        Log::Exception(LogChannel::Core);
    }
    for (const std::string& path : paths) {
        if (path.starts_with(_folder + "/" + std::string(prefix)) && path.ends_with(extension))
            Change(path, {});
    }
}

std::string PlayerPrefsFile::PathOf(std::string_view key) const
{
    return fmt::format("{}/{}{}{}", _folder, prefix, key, extension);
}

Task<> PlayerPrefsFile::Load(std::string_view key)
{
    std::string path = PathOf(key);
    if (_storage->IsLoaded(path))
        return {};
    return Workers::Run([storage = _storage, path] { storage->Load(path); });
}

bool PlayerPrefsFile::Read(std::string_view key, void* value, const ValueType& type)
{
    auto content = _storage->Load(PathOf(key));
    if (!content)
        return false;
    try {
        BinaryJSON::Read(*content, value, type);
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
        Change(PathOf(key), std::string(bytes.begin(), bytes.end()));
    } catch (const BinaryError& error) {
        Log::Error(LogChannel::Core, "the preference '{}' can't be written: {}", key, error.what());
    }
}

void PlayerPrefsFile::Change(const std::string& path, std::optional<std::string> content)
{
    if (_storage->Change(path, std::move(content)))
        Workers::Start(MakeJob([storage = _storage] { storage->WriteOut(); }));
}

}
