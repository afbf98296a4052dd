/*
 * Keeps one number for each type of notification and tells listeners only when it changes.
 */
#include "game/lobby/GameBubbleNotificationManager.h"

namespace Game {

int32_t GameBubbleNotificationManager::GetNotificationState(BubbleNotificationType type) const
{
    auto count = _counts.find(type);
    return count == _counts.end() ? 0 : count->second;
}

void GameBubbleNotificationManager::SetNotificationState(BubbleNotificationType type, int32_t count)
{
    // A type without an entry starts at 0, so a first count of 0 stays silent.
    if (std::exchange(_counts[type], count) != count)
        CHANGE_STATE.Invoke(type, count);
}

}
