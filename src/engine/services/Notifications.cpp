#include "engine/services/Notifications.h"

#include "base/DateTime.h"
#include "engine/services/Recorder.h"

namespace Engine::Notifications {

static std::vector<Notification> scheduled;
static std::string intent;
static int32_t lastId = 0;
static std::vector<int32_t> activityWindows;

static int64_t TimeAfter(int64_t delayMs)
{
    return DateTime::UtcNow().ToUnixMilliseconds() + delayMs;
}

int32_t Schedule(Notification notification)
{
    if (notification.id == 0)
        notification.id = ++lastId;
    int32_t id = notification.id;
    lastId = std::max(lastId, id);
    Recorder::Ask("notifications.schedule", {std::to_string(id), notification.title, notification.text});
    std::erase_if(scheduled, [&](const Notification& held) { return held.id == id; });
    notification.fireTime = TimeAfter(notification.delayMs);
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

static std::string AskForToken(const char* operation)
{
    ServiceAnswer answer = Recorder::Ask(operation);
    return answer.IsSuccess() ? answer.text : "";
}

std::string PushToken()
{
    return AskForToken("notifications.token");
}

std::string ApplePushToken()
{
    return AskForToken("notifications.appleToken");
}

void SetActivityWindows(const std::vector<int32_t>& seconds)
{
    Recorder::Ask("notifications.activityWindows", {fmt::format("{}", fmt::join(seconds, ","))});
    activityWindows = seconds;
}

int64_t NearestActivityTime(int64_t delayMs)
{
    constexpr int64_t day = 86'400'000;
    int64_t time = TimeAfter(delayMs), inDay = time % day, wait = activityWindows.empty() ? 0 : day;
    for (size_t i = 0; i + 1 < activityWindows.size(); i += 2) {
        int64_t start = activityWindows[i] * 1000LL, end = activityWindows[i + 1] * 1000LL;
        bool isInside = inDay >= start && inDay < end;
        wait = std::min(wait, isInside ? 0 : (start - inDay + day) % day);
    }
    return time + wait;
}

void Reset()
{
    scheduled.clear();
    intent.clear();
    lastId = 0;
    activityWindows.clear();
    TAPPED.Clear();
    MESSAGE_RECEIVED.Clear();
}

}
