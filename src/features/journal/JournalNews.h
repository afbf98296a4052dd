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
class ZandorraManager;

// A panel that tells what another player has just done. It slides in at the left, stays for a while, and
// leaves. It waits while the board loads, a window allows no news, or the pages of the kit cover the game.
class JournalNews : public Manager {
public:
    void Show(const JournalItemInfo& info); // without waiting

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
    Inject<ZandorraManager> _zandorra{this};
};

void AddJournalNews(Views& views);

}
