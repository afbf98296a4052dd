#pragma once

namespace Game {

struct ParametrSummary {
    std::string Name;
    std::string Description; // what may be written there
};

// What the console knows of a command: the name of a row of the panel, and what may stand behind it.
struct CommandSummary {
    std::string Name;
    std::string Description;
    int32_t AccessLevel = 0; // the lowest one at which it is listed
    std::vector<ParametrSummary> Parameters;

    // How it is used: "/Set money number".
    std::string Command() const
    {
        std::string line = "/" + Name;
        for (const ParametrSummary& parameter : Parameters)
            line += " " + parameter.Name;
        return line;
    }
};

}
