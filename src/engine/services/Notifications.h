#pragma once

#include "base/Event.h"
#include "base/Record.h"
#include "base/Task.h"

namespace Engine {

RECORD(NotificationButton, Record, (String) title, (String) data);

struct Notification : Record {
    int32_t id = 0; // 0: a new one
    int64_t userId = 0;
    int64_t delayMs = 0;
    bool waitsForPlayer = false; // after the delay, until he is usually there
    String title;
    String text;
    String picture; // the address of a file, or a name that the system knows
    List<NotificationButton> buttons;
    String data;          // a JSON object, which `Intent` holds once it is tapped
    int64_t fireTime = 0; // when it is shown, in Unix milliseconds; set when it is scheduled

    FIELDS(Record, FIELD(id), FIELD(userId), FIELD(delayMs), FIELD(waitsForPlayer), FIELD(title), FIELD(text),
        FIELD(picture), FIELD(buttons), FIELD(data), FIELD(fireTime))
};

// Reminders that the system shows while nobody plays, also after the game was closed. Without `ShowOnDesktop`
// they are only listed.
namespace Notifications {

// From now on they are shown. `settings` is what the program was started with. Those that an earlier game has
// left are known again.
void ShowOnDesktop(const std::string& settings);

int32_t Schedule(Notification notification);
std::vector<Notification> Scheduled(); // whose time is still to come

void Cancel(int32_t id);
void CancelAll();
// Takes away a notification that is shown already.
void Clear(int32_t id);
void ClearAll();

// Says who plays. What is scheduled for others is taken back.
void SetUserId(int64_t userId);

// The data of the tapped notification that brought the player here, with its "notificationId" and "uid", and
// "actionId" and "buttonData" if it was a button; empty without one.
std::string& Intent();
inline Event<> TAPPED; // while the game was running
void Tap(const std::string& intent);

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
