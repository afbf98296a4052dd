#pragma once

#include "base/Enum.h"
#include "base/Event.h"
#include "framework/Manager.h"

#include <map>

namespace Game {

ENUM(BubbleNotificationType, (DailyQuests), (CityUpgrade), (CardSafe), (Calendar), (Journal),
    (FriendsRequests));

// How many things wait behind the buttons around the board. Each feature counts its own:
//
//     _badges->SetNotificationState(BubbleNotificationType::Calendar, CountUncollected());
class GameBubbleNotificationManager : public Manager {
public:
    Event<BubbleNotificationType, int32_t> CHANGE_STATE;

    // Returns how many things wait. Below 0 something waits that has no number.
    int32_t GetNotificationState(BubbleNotificationType type) const;
    void SetNotificationState(BubbleNotificationType type, int32_t count);

private:
    std::map<BubbleNotificationType, int32_t> _counts;
};

}
