#pragma once

#include "app/services/MetricsController.h"
#include "engine/assets/Views.h"
#include "engine/ui/Button.h"
#include "engine/ui/InfiniteScroll.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Tabs.h"
#include "framework/log/Log.h"

#include <deque>

namespace Game {

// The log on the device, above all else. It shows the ring of `Log` itself: one kind of lines, with a word in
// them if one is wanted.
class ConsoleWindow : public Component {
public:
    bool IsOpen() const { return panel->Object()->IsActive(); }
    void Open() { SetActive(panel, true); }

    SLOT(Image, panel);
    SLOT(Tabs, kinds);
    SLOT(InputField, filter);
    SLOT(InfiniteScroll, list);
    TEMPLATE(Text, line);
    SLOT(Text, file); // where it was saved
    SLOT(Button, figures);
    SLOT(Button, menus); // hides those of the game
    SLOT(Button, narrow);
    SLOT(Button, clear);
    SLOT(Button, save);
    SLOT(Button, close);
    SLOT(MetricsController, metrics); // stays when the rest is closed

    void OnCreate() override;
    void OnUpdate() override;

private:
    void Narrow();
    void ShowAnew();
    void ShowCounts();
    bool Take(int32_t number);
    void ShowLine(int32_t index);
    void Save();

    std::string _word;
    int32_t _first = 0; // lines before it aren't shown
    int32_t _next = 0;  // to be read
    std::deque<int32_t> _shown;
    std::map<LineKind, int32_t> _counts;
};

void AddConsole(Views& views);

}
