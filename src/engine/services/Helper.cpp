/*
 * Starts a program and talks with it over one pair of connected sockets, whose far end is both its
 * standard input and its output. Neither writing nor reading waits, so a game loop can call both.
 */
#include "engine/services/Helper.h"

#include "base/Text.h"
#include "engine/platform/Files.h"

#include <csignal>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Engine {

Helper::Helper(const std::string& program, const std::vector<std::string>& arguments)
{
    int ends[2];
    // The close-on-exec flag keeps the game's end out of the new program; the copies made by dup2
    // don't have the flag and stay open there.
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
        return;
    std::string path = Files::ProgramPath(program);
    std::vector<char*> words{path.data()};
    for (const std::string& argument : arguments)
        words.push_back(const_cast<char*>(argument.c_str()));
    words.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    if (posix_spawn(&_process, path.c_str(), &actions, nullptr, words.data(), environ) != 0)
        _process = 0;
    posix_spawn_file_actions_destroy(&actions);
    // With this end still open here, TakeLines would not see the program's end.
    close(ends[1]);
    _socket = ends[0];
}

Helper::~Helper()
{
    close(_socket);
    if (_process > 0) {
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
    }
}

void Helper::Write(std::string_view line)
{
    std::string text = std::string(line) + "\n";
    send(_socket, text.data(), text.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
}

std::optional<std::vector<std::string>> Helper::TakeLines()
{
    char part[4096];
    ssize_t size = recv(_socket, part, sizeof(part), MSG_DONTWAIT);
    if (size == 0 || (size < 0 && errno != EAGAIN && errno != EINTR))
        return {};
    _unfinished.append(part, size_t(std::max<ssize_t>(size, 0)));
    // From "ab", a line break and "cd" it returns "ab" and keeps "cd" until the rest arrives.
    std::vector<std::string> lines = Split(_unfinished, "\n");
    _unfinished = lines.back();
    lines.pop_back();
    return lines;
}

}
