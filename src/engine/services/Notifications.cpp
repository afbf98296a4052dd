#include "engine/services/Notifications.h"

#include "engine/services/Recorder.h"

namespace Engine::Notifications {

static std::vector<Notification> scheduled;
static std::string intent;
static int32_t lastId = 0;

int32_t Schedule(Notification notification)
{
    if (notification.id == 0)
        notification.id = ++lastId;
    int32_t id = notification.id;
    lastId = std::max(lastId, id);
    Recorder::Ask("notifications.schedule", {std::to_string(id), notification.title, notification.text});
    std::erase_if(scheduled, [&](const Notification& held) { return held.id == id; });
    scheduled.push_back(std::move(notification));
    return id;
}

const std::vector<Notification>& Scheduled()
{
    return scheduled;
}

void Cancel(int32_t id)
{
    Recorder::Ask("notifications.cancel", {std::to_string(id)});
    std::erase_if(scheduled, [&](const Notification& held) { return held.id == id; });
}

void CancelAll()
{
    Recorder::Ask("notifications.cancelAll");
    scheduled.clear();
}

void Clear(int32_t id)
{
    Recorder::Ask("notifications.clear", {std::to_string(id)});
}

void ClearAll()
{
    Recorder::Ask("notifications.clearAll");
}

std::string& Intent()
{
    return intent;
}

void SetUserId(int64_t userId)
{
    Recorder::Ask("notifications.userId", {std::to_string(userId)});
}

bool IsPermitted()
{
    return Recorder::Ask("notifications.isPermitted").IsSuccess();
}

Task<Permission> RequestPermission()
{
    ServiceAnswer answer = co_await Recorder::AskLater("notifications.permission");
    if (answer.IsSuccess())
        co_return Permission::Granted;
    co_return answer.code == int32_t(Permission::DeniedForGood) ? Permission::DeniedForGood
                                                                : Permission::Denied;
}

std::string PushToken()
{
    ServiceAnswer answer = Recorder::Ask("notifications.token");
    return answer.IsSuccess() ? answer.text : "";
}

void SetActivityWindows(const std::vector<int32_t>& seconds)
{
    Recorder::Ask("notifications.activityWindows", {fmt::format("{}", fmt::join(seconds, ","))});
}

void Reset()
{
    scheduled.clear();
    intent.clear();
    lastId = 0;
    TAPPED.Clear();
}

}
