#pragma once

#include "devtools/cheats/CommandSummary.h"
#include "engine/assets/Build.h"
#include "engine/ui/InfiniteScroll.h"

namespace Game {

// The field for one parameter of a command.
class CommandParametrComponent : public Component {
public:
    SLOT(Text, name);
    SLOT(InputField, value); // says what may be written there while it is empty
};

// The form of a command.
class ConsoleCommandWindow : public Component {
public:
    Event<const std::string&> SENT; // the command with all values, as it could be typed

    void Show(const CommandSummary& command);

    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(Button, send);
    SLOT(LayoutRect, parameters);
    TEMPLATE(CommandParametrComponent, parameter);

    void OnCreate() override;

private:
    std::string _name;
    std::vector<Ref<CommandParametrComponent>> _fields;
};

// A button that opens the form of its command.
class ConsoleCommandComponent : public Component {
public:
    SLOT(Button, button);
    SLOT(Text, name);
};

// The commands up to a level, and the form of the one that was chosen.
class ConsoleCommandsComponent : public Component {
public:
    void Show(std::vector<CommandSummary> commands);
    void SetWord(const std::string& word); // in lower case; only commands with it are listed

    SLOT(Tabs, levels);
    SLOT(InfiniteScroll, list);
    TEMPLATE(ConsoleCommandComponent, command);
    SLOT(ConsoleCommandWindow, form);

    void OnCreate() override;

private:
    void List();

    std::vector<CommandSummary> _all;
    std::vector<CommandSummary> _listed;
    std::string _word;
};

void BuildConsoleCommands(Build& b, const Place& place);

// Returns a place on some part of the console's width, which may change.
Place Across(Place place, float height, float from = 0, float to = 1);

}
