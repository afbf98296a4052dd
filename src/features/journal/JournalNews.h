#pragma once

#include "features/journal/JournalHelper.h"
#include "framework/Manager.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class JournalNewsPanel;
class ModuleManager;
class WindowsQueueManager;

// A panel that tells what another player has just done. It slides in at the left, stays for a while, and
// leaves.
class JournalNews : public Manager {
public:
    void Show(const JournalItemInfo& info); // without waiting

protected:
    void Initialize() override;

private:
    Routine ShowSoon(JournalItemInfo info);

    Ref<JournalNewsPanel> _panel;

    Inject<GameJournalManager> _journal{this};
    Inject<ModuleManager> _modules{this};
    Inject<UILayers> _layers{this};
    Inject<WindowsQueueManager> _queue{this};
};

void AddJournalNews(Views& views);

}
