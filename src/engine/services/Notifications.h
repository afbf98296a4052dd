#pragma once

#include "base/Namespaces.h"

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
// Of those shown already.
void Clear(int32_t id);
void ClearAll();

// What the tapped notification said that brought the player here; empty without one.
std::string& Intent();

// Scripted by "notifications.permission".
bool RequestPermission();

// For messages from a server; empty without such a service. Scripted by "notifications.token".
std::string PushToken();

// When the player is likely to be there; 0 when unknown.
int64_t NearestActivityTime(int64_t delayMs);

void Reset();

}

}
