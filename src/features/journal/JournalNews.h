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

class GameStateManager;
class JournalNewsPanel;
class ModuleManager;
class WindowsManager;

// What another player has just done slides in at the left, stays for a while, and leaves. While that would be
// out of place it waits.
class JournalNews : public Manager {
public:
    void Show(const JournalItemInfo& info); // at once

protected:
    void Initialize() override;

private:
    void OnRecordAdded(const JournalRecord& record);
    void TryShow();

    std::vector<JournalItemInfo> _waiting;
    Ref<JournalNewsPanel> _panel;

    Inject<GameJournalManager> _journal{this};
    Inject<GameStateManager> _states{this};
    Inject<ModuleManager> _modules{this};
    Inject<UILayers> _layers{this};
    Inject<WindowsManager> _windows{this};
};

void AddJournalNews(Views& views);

}
