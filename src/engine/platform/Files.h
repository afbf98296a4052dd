#pragma once

#include "base/ByteView.h"

namespace Engine {

class FileError : public std::runtime_error {
public:
    // Logs travel, so the user's home folder stays unnamed.
    explicit FileError(const std::string& problem, std::string reason = {});

    std::string reason; // the system's own, such as "Permission denied"
};

// Plain files, from any thread. What cannot be done throws a FileError.
namespace Files {

// The folder for the game's own files, without a slash at the end. The game may empty it. Where it can't be
// made, writing there fails.
std::string PersistentPath();

// The folder for what the engine itself keeps, such as preferences.
std::string EnginePath();

// The path of what comes with the program and lies beside it.
std::string ProgramPath(const std::string& name);

// What the player sees behind all windows, whatever it is called in the language of the system. It may not be
// there.
std::string DesktopPath();

// Chooses the folder in which both folders lie. Without a choice it is the user's data folder. What couldn't
// be read in another one is forgotten.
void SetRoot(std::string folder);

// Keeps other programs from using the same folders as long as it lives. If its file is there but can't be
// opened, another one may use them, and if the root can't be made, its disk may be missing: then nothing is
// written, as after `ReadSaved`.
class RootLock {
public:
    RootLock();
    RootLock(const RootLock&) = delete;
    ~RootLock();

    bool IsTaken() const { return _isTaken; } // by another program
    void Tell(std::string_view words) const;  // sends words to that program
    std::string Hear() const;                 // what another one has told since the last call; mostly nothing

private:
    int _file;
    bool _isTaken = false;
};

// Whether a name that comes from elsewhere stays in the folder that it is meant for.
bool StaysInFolder(std::string_view name);

// Whether such a name can be that of a file there. It can't where a link leads out of the folder.
bool IsFileName(const std::string& folder, std::string_view name);

// What the game has saved; none where there is no such file. A file that is there but can't be read now, such
// as that of another user, throws a FileError. From then on nothing in both folders is written, renamed or
// deleted until the program ends: what began without the file would take its place.
std::optional<std::string> ReadSaved(const std::string& path);

struct UnreadableFile {
    std::string path;
    std::string reason; // the system's own
    std::string root;   // the folder of both folders, where others may be like it
};
// The first file that has stopped all writing in this way.
std::optional<UnreadableFile> Unreadable();

bool Exists(const std::string& path);
bool FolderExists(const std::string& path); // also if it only may, because nobody can look there now
bool IsWritable(const std::string& path);
std::string Read(const std::string& path);

// The file holds the old content or the new one, whenever the power fails, and only its owner may read it.
void Write(const std::string& path, ByteView content);

void Rename(const std::string& path, const std::string& newPath);

// A file that doesn't exist counts as deleted.
void Delete(const std::string& path);
void DeleteFolder(const std::string& path);

void CreateFolder(const std::string& path);

// The paths of the folder's files whose names begin with `prefix`, in byte order.
std::vector<std::string> List(const std::string& folder, std::string_view prefix = {});

}

}
