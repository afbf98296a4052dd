#pragma once

namespace Engine {

// A program that runs beside the game. Each reads from its standard input what the other writes, line by
// line.
class Helper {
public:
    // One without a path lies beside the game's own program.
    Helper(const std::string& program, const std::vector<std::string>& arguments);
    ~Helper(); // ends it
    Helper(const Helper&) = delete;

    void Write(std::string_view line);
    // What it has said since the last call. None: it has ended.
    std::optional<std::vector<std::string>> TakeLines();

private:
    int _socket = -1;
    int _process = 0;
    std::string _unfinished; // the beginning of a line
};

}
