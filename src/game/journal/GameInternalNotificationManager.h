#pragma once

#include "framework/Manager.h"
#include "game/journal/JournalHelper.h"

#include <vector>

namespace Game {

class GameStateManager;
class InternalNotifications;
class WindowsManager;

// Shows at once what another player does to this one. While that would be out of place it waits.
class GameInternalNotificationManager : public Manager {
protected:
    void Initialize() override;

private:
    void OnRecordAdded(const JournalRecord& record);
    bool CanShow() const;
    void TryShow();

    std::vector<JournalItemInfo> _waiting;

    Inject<GameJournalManager> _journal{this};
    Inject<GameStateManager> _states{this};
    Inject<InternalNotifications> _notifications{this};
    Inject<WindowsManager> _windows{this};
};

}
