/*
 * Passes new journal records on to the notifications, but holds them back while the game state or
 * the windows leave no room for news. A new record, a change of state and a window that opens or
 * closes each trigger another attempt, so a waiting record needs no timer of its own.
 */
#include "game/journal/GameInternalNotificationManager.h"

#include "game/board/GameStateManager.h"
#include "game/journal/InternalNotifications.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void GameInternalNotificationManager::Initialize()
{
    Manager::Initialize();
    _journal->ADDED_RECORD.Add(this, &GameInternalNotificationManager::OnRecordAdded);
    _states->CHANGE_STATE.Add(this, [this](GameState) { TryShow(); });
    _windows->OPEN.Add(this, [this](WindowId, const AnyWindowData&) { TryShow(); });
    _windows->CLOSE.Add(this, [this](WindowId) { TryShow(); });
}

void GameInternalNotificationManager::OnRecordAdded(const JournalRecord& record)
{
    _waiting.push_back(JournalHelper::ToInfo(record));
    TryShow();
}

bool GameInternalNotificationManager::CanShow() const
{
    return _windows->AllowsNews() &&
           _states->Current().Any(GameState::Idle, GameState::Turn, GameState::City, GameState::GoIdle);
}

void GameInternalNotificationManager::TryShow()
{
    if (!CanShow())
        return;
    // The queue is emptied before the first item is shown, so a record that arrives during the
    // loop lands in a fresh queue and can't upset the iteration.
    for (const JournalItemInfo& info : std::exchange(_waiting, {}))
        _notifications->Show(info);
}

}
