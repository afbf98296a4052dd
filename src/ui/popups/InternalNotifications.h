#pragma once

#include "app/helpers/JournalHelper.h"
#include "framework/Manager.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class IPrefabManager;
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

    Inject<IPrefabManager> _prefabs{this};
    Inject<UILayers> _layers{this};
    Inject<Injector> _injector{this};
};

void AddInternalNotifications(Views& views);

}
