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
    std::string data;     // all else that is to be shown or told, as the caller writes it
    int64_t fireTime = 0; // when it is shown, in Unix milliseconds; set when it is scheduled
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

// A message from a server, as it came, while the game was running.
inline Event<const std::string&> MESSAGE_RECEIVED;

enum class Permission : int32_t { Granted, Denied, DeniedForGood };

// Scripted by "notifications.isPermitted".
bool IsPermitted();
// Shows the system's question. Scripted by "notifications.permission": a failure is a no, with the code of
// DeniedForGood a last one.
Task<Permission> RequestPermission();

// The address for messages from a server, by either of the two services that phones have; empty without that
// service. Scripted by "notifications.token" and "notifications.appleToken".
std::string PushToken();
std::string ApplePushToken();

// Tells when the player is usually there, in seconds of the day: start, end, start, end.
void SetActivityWindows(const std::vector<int32_t>& seconds);
// The first such time after the delay, in Unix milliseconds. Without any it is the end of the delay.
int64_t NearestActivityTime(int64_t delayMs);

void Reset();

}

}
