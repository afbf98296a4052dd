#pragma once

#include "base/Event.h"
#include "base/Task.h"

namespace Engine {

struct Notification {
    int32_t id = 0; // 0: a new one
    int64_t userId = 0;
    int64_t delayMs = 0;
    std::string title;
    std::string text;
    std::string data; // all else that is to be shown or told, as the caller writes it
};

// The phone's own reminders. The stand-in keeps them in a list and shows none; everything answers at once.
namespace Notifications {

int32_t Schedule(Notification notification);
const std::vector<Notification>& Scheduled();

void Cancel(int32_t id);
void CancelAll();
// Takes away a notification that is shown already.
void Clear(int32_t id);
void ClearAll();

// Says who plays. The notifications of others are not shown.
void SetUserId(int64_t userId);

// The data of the tapped notification that brought the player here; empty without one.
std::string& Intent();
inline Event<> TAPPED; // while the game was running

enum class Permission : int32_t { Granted, Denied, DeniedForGood };

// Scripted by "notifications.isPermitted".
bool IsPermitted();
// Shows the system's question. Scripted by "notifications.permission": a failure is a no, with the code of
// DeniedForGood a last one.
Task<Permission> RequestPermission();

// For messages from a server; empty without such a service. Scripted by "notifications.token".
std::string PushToken();

// When the player is usually there, in seconds of the day: start, end, start, end.
void SetActivityWindows(const std::vector<int32_t>& seconds);

void Reset();

}

}
