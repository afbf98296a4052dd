#pragma once

#include "devtools/console/ConsoleCommands.h"
#include "devtools/console/FpsCounter.h"
#include "engine/assets/Views.h"
#include "framework/log/Log.h"

#include <deque>

namespace Game {

// The log on the device, above all else. It shows the ring of `Log` itself: one kind of lines, with a word in
// them if one is wanted. What is typed below is a kind of its own.
class ConsoleWindow : public Component {
public:
    Event<const std::string&> COMMAND;

    bool IsOpen() const { return panel->Object()->IsActive(); }
    void Open() { SetActive(panel, true); }
    void Close() { SetActive(panel, false); }
    void ShowExceptions();
    void AddCommands(const std::vector<std::string>& commands); // adds them to what was typed before
    void SendLogToService(); // writes it to a file that is ready to be sent, and tells its name

    SLOT(Image, panel);
    SLOT(LayoutRect, log);
    SLOT(Tabs, kinds);
    SLOT(InputField, filter);
    SLOT(Toggle, updates); // whether new lines are shown as they come
    SLOT(InfiniteScroll, list);
    TEMPLATE(Text, line);
    SLOT(ConsoleCommandsComponent, commands); // shown in place of the log
    SLOT(InputField, command);
    SLOT(Text, file);    // tells where the log was saved
    SLOT(Button, forms); // changes between the log and the commands
    SLOT(Button, figures);
    SLOT(Button, menus); // hides those of the game
    SLOT(Button, narrow);
    SLOT(Button, clear);
    SLOT(Button, save);
    SLOT(Button, desktop); // saves it where a developer finds it at once
    SLOT(Button, report);
    SLOT(Button, close);
    SLOT(FpsCounter, metrics); // stays when the rest is closed

    void OnCreate() override;
    void OnUpdate() override;

private:
    void Narrow();
    void ShowForms(bool areShown);
    void ShowAnew();
    void ShowCounts();
    void Send(const std::string& text);
    bool ShowsCommands() const;
    bool HasWord(const std::string& text) const;
    bool Take(int32_t number);
    void ShowLine(int32_t index);
    void SaveTo(const std::string& folder);

    std::string _word;
    int32_t _first = 0; // lines before it aren't shown
    int32_t _next = 0;  // the number of the next line to read
    int32_t _news = 0;  // lines from here on have come since all were shown
    std::deque<int32_t> _shown;
    std::map<LineKind, int32_t> _counts;
    std::vector<std::string> _commands;
};

// All lines that are left of the log, whatever the console shows of them, for a file.
std::string GetAllLogs();

void AddConsole(Views& views);

}
