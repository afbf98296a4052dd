#pragma once

#include "framework/Manager.h"
#include "shared/Items.h"

namespace Game {

class GameSettingsManager;
class GameThimblesManager;

// Knows what the currencies of events are worth now. While its event is on, a currency can be won; after
// that what is left can only be exchanged.
class GameEventsManager : public Manager {
public:
    bool IsEventActive(const String& resourceKey) const;
    std::string GetEventResourceIcon(const String& resourceKey) const;

    // What an item gives now. Event containers hold other things while their event is on.
    ItemDefinitionList OpenEventContainer(const ItemDefinition& item) const;

private:
    Inject<GameSettingsManager> _settings{this};
    Inject<GameThimblesManager> _thimbles{this};
};

}
