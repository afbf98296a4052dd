#pragma once

#include "framework/Manager.h"
#include "game/journal/JournalHelper.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class Injector;
class UILayers;
}

namespace Game {

class InternalNotificationsPanel;

// What another player has just done slides in at the left, stays for a while, and leaves.
class InternalNotifications : public Manager {
public:
    void Show(const JournalItemInfo& info);

private:
    Ref<InternalNotificationsPanel> _panel;

    Inject<UILayers> _layers{this};
    Inject<Injector> _injector{this};
};

void AddInternalNotifications(Views& views);

}
