/*
 * Reads, writes and lists files, and keeps the player's data below one root folder. Write fills a
 * neighbouring file and renames it over the old one, so that a crash leaves either the old content
 * or the new. ReadSaved tells a missing file from one that is out of reach; the latter bars Write,
 * Rename and Delete in the root until SetRoot chooses another, so that a fresh start can't replace
 * data that still exists. RootLock shows whether another game is using the root and carries words
 * between the two. Failures mostly surface as FileError.
 */
#include "engine/platform/Files.h"

#include "base/Text.h"

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <mutex>
#include <system_error>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace Engine::Files {

namespace {

namespace fs = std::filesystem;

constexpr std::string_view unfinished = ".unfinished";

// Guards the root and the note about the unreadable file. It can't be taken twice by one thread,
// so whoever holds it must read the root directly and not through Root().
std::mutex rootMutex;
std::string root;
std::optional<UnreadableFile> unreadable; // in the root

std::string Variable(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string Home()
{
    std::string home = Variable("HOME");
    return home.empty() ? "/tmp" : home;
}

std::string UsersRoot()
{
    std::string data = Variable("XDG_DATA_HOME");
    // With HOME as /home/me and no XDG_DATA_HOME this is /home/me/.local/share/board-game.
    return (data.empty() ? Home() + "/.local/share" : data) + "/board-game";
}

std::string Root()
{
    std::lock_guard lock(rootMutex);
    if (root.empty())
        root = UsersRoot();
    return root;
}

std::string MadeFolder(std::string_view name)
{
    // Root() returns a copy, so appending leaves the root itself alone. The name brings its own
    // slash.
    std::string path = Root().append(name);
    std::error_code error; // whoever writes there will learn of it
    fs::create_directories(path, error);
    return path;
}

[[noreturn]] void Fail(std::string_view attempt, const std::string& path, std::error_code error)
{
    throw FileError(fmt::format("cannot {} '{}': {}", attempt, path, error.message()), error.message());
}

void Check(const std::error_code& error, std::string_view attempt, const std::string& path)
{
    if (error)
        Fail(attempt, path, error);
}

// Whether a file is there, or may be where nobody can look now, as behind a link to a disk that is missing.
bool MayExist(const std::string& path)
{
    std::error_code unknown;
    fs::path place = path;
    // Looks at a link itself and not at its target, so a link that leads nowhere still counts as
    // present.
    fs::file_type type = fs::symlink_status(place, unknown).type();
    if (unknown == std::errc::filename_too_long) // no file can have such a name
        return false;
    // A place that can't be examined, for lack of rights for example, has another type than
    // not_found and so counts as possible.
    if (type != fs::file_type::not_found)
        return type != fs::file_type::directory;
    // Climbs to the nearest parent that is there. If "saves" links to a missing disk,
    // "saves/a.json" isn't found, but the climb stops at "saves", a link without a target, and the
    // answer is true.
    while (place.has_relative_path() && fs::symlink_status(place, unknown).type() == fs::file_type::not_found)
        place = place.parent_path();
    return fs::is_symlink(place, unknown) && !fs::exists(place, unknown);
}

void StopWriting(const std::string& path, const std::string& reason)
{
    std::lock_guard lock(rootMutex);
    // The first failure is kept; later ones don't replace it.
    if (!unreadable)
        unreadable = {path, reason, root};
}

// Refuses all changes in the root once something there couldn't be read.
void CheckChangeable(std::string_view attempt, const std::string& path)
{
    std::lock_guard lock(rootMutex);
    // The added slash keeps "/data/game2/a" from counting as part of the root "/data/game".
    if (unreadable && path.starts_with(root + "/"))
        throw FileError(
            fmt::format("cannot {} '{}' since '{}' couldn't be read", attempt, path, unreadable->path),
            unreadable->reason);
}

// An open file that closes itself.
class File {
public:
    File(const std::string& path, std::string_view attempt, int flags)
        : _path(path),
          _attempt(attempt),
          _file(open(path.c_str(), flags | O_CLOEXEC, 0600))
    {
        // A failed open throws before the object is complete, so the destructor never closes an
        // invalid number.
        Expect(_file);
    }
    File(const File&) = delete;
    ~File() { close(_file); }

    std::string ReadAll()
    {
        std::string content;
        // The size is only a hint for the memory. The loop reads until the system returns 0, which
        // also suits files that report no size.
        struct stat facts{};
        if (fstat(_file, &facts) == 0)
            content.reserve(size_t(facts.st_size));
        char block[16384];
        while (ssize_t size = Expect(read(_file, block, sizeof(block))))
            content.append(block, size);
        return content;
    }

    void WriteAll(ByteView content)
    {
        // The system may take less than it is offered: of 10000 bytes it may accept 4096, and the
        // next round offers the other 5904.
        while (!content.empty())
            content = content.subspan(Expect(write(_file, content.data(), content.size())));
    }

    void Flush() { Expect(fsync(_file)); }

private:
    ssize_t Expect(ssize_t result)
    {
        if (result < 0)
            Fail(_attempt, _path, {errno, std::system_category()});
        return result;
    }

    // Only a reference, so the caller's string must live as long as this object. A temporary one
    // lasts until the end of its statement, which is enough for Read().ReadAll() style chains.
    const std::string& _path;
    std::string_view _attempt;
    int _file;
};

// The lock for a path. With one writer at a time, one name is enough for the unfinished file, and crashes
// leave no heap of them.
std::mutex& WriterOf(const fs::path& path)
{
    static std::mutex mutex;
    // Never destroyed, so a thread that still writes while the program ends finds its lock.
    // Entries of a map don't move, so the returned reference stays valid when others are added.
    static auto& writers = *new std::map<fs::path, std::mutex>;
    std::lock_guard lock(mutex);
    return writers[path.lexically_normal()];
}

}

std::string PersistentPath()
{
    return MadeFolder("/files");
}

std::string EnginePath()
{
    return MadeFolder("/engine");
}

std::string ProgramPath(const std::string& name)
{
    // Gives a path beside the running program, wherever it was started from.
    return fs::read_symlink("/proc/self/exe").replace_filename(name);
}

// The system writes down the places of the user's folders: XDG_DESKTOP_DIR="$HOME/Schreibtisch".
std::string DesktopPath()
{
    std::string settings = Variable("XDG_CONFIG_HOME");
    std::string file = (settings.empty() ? Home() + "/.config" : settings) + "/user-dirs.dirs";
    for (const std::string& line : Split(Exists(file) ? Read(file) : "", "\n")) {
        constexpr std::string_view beginning = "XDG_DESKTOP_DIR=\"";
        if (line.starts_with(beginning) && line.ends_with('"'))
            return Replace(
                line.substr(beginning.size(), line.size() - beginning.size() - 1), "$HOME", Home());
    }
    return Home() + "/Desktop";
}

void SetRoot(std::string folder)
{
    if (folder.empty())
        folder = UsersRoot();
    std::lock_guard lock(rootMutex);
    // Naming the same root again keeps the bar on changes; only a different one lifts it.
    if (std::exchange(root, folder) != folder)
        unreadable.reset();
}

RootLock::RootLock()
{
    std::string folder = Root(), path = folder + "/running";
    std::error_code unmade;
    fs::create_directories(folder, unmade);
    _file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // Taken at once, before another call can overwrite errno. It means something only if the open
    // failed.
    std::error_code error(errno, std::system_category());
    // The disk of a folder that can't be made may come later, with what the player has.
    bool isMissing = unmade && unmade != std::errc::no_space_on_device && !FolderExists(folder);
    // Without this, a game could start afresh while the player's data is merely out of reach.
    // "File exists" says little about the cause, so the error of the open is told in that case.
    if (_file < 0 && (isMissing || MayExist(path)))
        StopWriting(path, (unmade && unmade != std::errc::file_exists ? unmade : error).message());
    // Only EWOULDBLOCK proves that another game holds the lock. Other failures, as on a disk that
    // knows no locks, don't count as taken.
    _isTaken = _file >= 0 && flock(_file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!_isTaken)
        Hear(); // it was meant for a game that has ended
}

RootLock::~RootLock()
{
    // Closing gives the lock back; the system does the same after a crash.
    if (_file >= 0)
        close(_file);
}

void RootLock::Tell(std::string_view words) const
{
    // Writing doesn't need the lock, so a second game can leave words for the one that holds it.
    // The file is emptied first, or a short text would keep the tail of a longer one.
    if (ftruncate(_file, 0) != 0 || pwrite(_file, words.data(), words.size(), 0) != std::ssize(words))
        Fail("write", Root() + "/running", {errno, std::system_category()});
}

std::string RootLock::Hear() const
{
    struct stat facts{};
    if (fstat(_file, &facts) != 0 || facts.st_size == 0)
        return {};
    std::string words(size_t(facts.st_size), ' ');
    // A failed read returns -1, which becomes length 0; a short one cuts off the spaces that were
    // filled in.
    words.resize(size_t(std::max<ssize_t>(0, pread(_file, words.data(), words.size(), 0))));
    // If the file can't be emptied, the words are withheld, since they would be heard again at the
    // next call.
    return ftruncate(_file, 0) == 0 ? words : "";
}

bool StaysInFolder(std::string_view name)
{
    // The slashes around the name let one search find ".." at the start, in the middle and at the
    // end, while "a..b" passes. A zero byte would end the path early for the system.
    return !name.starts_with('/') && name.find('\0') == std::string_view::npos &&
           fmt::format("/{}/", name).find("/../") == std::string::npos;
}

bool IsFileName(const std::string& folder, std::string_view name)
{
    std::string path = fmt::format("{}/{}", folder, name);
    // "pages/" has an empty last part and "pages/." has a dot: both name a folder, not a file.
    fs::path file = fs::path(name).filename();
    if (!StaysInFolder(name) || file.empty() || file == ".")
        return false;
    std::error_code unknownFolder, unknownPlace;
    // Both paths have their links resolved, so a link that leads out of the folder is noticed; the
    // file itself needn't exist yet. Comparing part by part keeps "/data/content2" out of
    // "/data/content".
    fs::path root = fs::canonical(folder, unknownFolder), place = fs::weakly_canonical(path, unknownPlace);
    return !unknownFolder && !unknownPlace &&
           std::mismatch(root.begin(), root.end(), place.begin(), place.end()).first == root.end();
}

bool Exists(const std::string& path)
{
    std::error_code error;
    return fs::is_regular_file(path, error);
}

bool FolderExists(const std::string& path)
{
    std::error_code unknown;
    fs::file_type type = fs::status(path, unknown).type();
    if (type == fs::file_type::none) // nobody can look there now, or no folder can have such a name
        return unknown != std::errc::filename_too_long;
    return type == fs::file_type::directory;
}

bool IsWritable(const std::string& path)
{
    return access(path.c_str(), W_OK) == 0;
}

std::string Read(const std::string& path)
{
    return File(path, "read", O_RDONLY).ReadAll();
}

std::optional<std::string> ReadSaved(const std::string& path)
{
    if (!MayExist(path))
        return {};
    try {
        return Read(path);
    } catch (const FileError& error) {
        if (!MayExist(path)) // it was deleted meanwhile
            return {};
        // Bars changes before the caller hears of the error, even if it catches it and goes on.
        StopWriting(path, error.reason);
        throw;
    }
}

std::optional<UnreadableFile> Unreadable()
{
    std::lock_guard lock(rootMutex);
    return unreadable;
}

void Write(const std::string& path, ByteView content)
{
    CheckChangeable("write", path);
    // Makes a relative and an absolute name share one lock, and gives a bare "a.txt" a parent
    // folder for the flush at the end.
    fs::path place = fs::absolute(path);
    std::lock_guard lock(WriterOf(place));

    std::string newPath = path + std::string(unfinished);
    std::error_code error;
    if (fs::is_symlink(newPath, error)) // it may lead somewhere else
        fs::remove(newPath, error);
    try {
        File file(newPath, "write", O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);
        file.WriteAll(content);
        // Must come before the rename, or a power cut could leave the new name on content that
        // never reached the disk.
        file.Flush();
        fs::rename(newPath, path, error);
        Check(error, "write", path);
    } catch (...) {
        fs::remove(newPath, error);
        throw;
    }
    // The rename is a change of the folder, which needs its own flush to last through a power cut.
    // If this one fails, the error is thrown although the new content is already in place.
    File(place.parent_path(), "write", O_RDONLY | O_DIRECTORY).Flush();
}

void Rename(const std::string& path, const std::string& newPath)
{
    CheckChangeable("rename", path);
    std::error_code error;
    fs::rename(path, newPath, error);
    Check(error, "rename", path);
}

void Delete(const std::string& path)
{
    CheckChangeable("delete", path);
    std::error_code error;
    // A file that isn't there is no error.
    fs::remove(path, error);
    Check(error, "delete", path);
}

void DeleteFolder(const std::string& path)
{
    std::error_code error;
    fs::remove_all(path, error);
    Check(error, "delete", path);
}

void CreateFolder(const std::string& path)
{
    std::error_code error;
    fs::create_directories(path, error);
    Check(error, "create", path);
}

std::vector<std::string> List(const std::string& folder, std::string_view prefix)
{
    std::error_code error;
    fs::directory_iterator entries(folder, error);
    Check(error, "list", folder);

    std::vector<std::string> paths;
    for (const fs::directory_entry& entry : entries) {
        std::string name = entry.path().filename();
        if (name.starts_with(prefix) && !name.ends_with(unfinished) && entry.is_regular_file(error))
            paths.push_back(entry.path());
    }
    // The system returns entries in no fixed order; callers get them by name.
    std::ranges::sort(paths);
    return paths;
}

}

// Shortens the home folder in the message: "/home/me/a" becomes "~/a". The bare reason is kept as
// it is.
Engine::FileError::FileError(const std::string& problem, std::string reason)
    : std::runtime_error(Replace(problem, Files::Home() + "/", "~/")),
      reason(std::move(reason))
{}
