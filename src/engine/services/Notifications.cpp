/*
 * Keeps one list of notifications, `held`, in which the fire time alone tells those still to come
 * from those already shown. Schedule adds to it, and cancelling and clearing take out one side or
 * the other through Forget. Once ShowOnDesktop has set `reminder`, changes are also saved to the
 * preferences and passed on to Reminders; before that the list lives only in memory.
 */
#include "engine/services/Notifications.h"

#include "base/Console.h"
#include "base/DateTime.h"
#include "engine/platform/Preferences.h"
#include "engine/services/Recorder.h"
#include "engine/services/Reminders.h"

namespace Engine::Notifications {

static constexpr const char* heldKey = "notifications";

static std::vector<Notification> held;             // scheduled, or shown and not cleared yet
static std::optional<Reminders::Program> reminder; // none: nothing is shown
static std::string intent;
static int32_t lastId = 0;
static std::vector<int32_t> activityWindows;

static int64_t TimeAfter(int64_t delayMs)
{
    return DateTime::UtcNow().ToUnixMilliseconds() + delayMs;
}

static bool IsShown(const Notification& notification)
{
    return notification.fireTime < TimeAfter(0);
}

static void Remember()
{
    // Without a reminder program the saved list stays as an earlier game left it.
    if (reminder)
        Preferences::Set(heldKey, ToJson(List<Notification>(held)));
}

// Cancels these notifications, and removes those that are shown already.
static void Forget(const std::function<bool(const Notification&)>& isMeant)
{
    std::erase_if(held, [&](const Notification& notification) {
        if (!isMeant(notification))
            return false;
        if (reminder)
            Reminders::Stop(notification);
        return true;
    });
    Remember();
}

void ShowOnDesktop(const std::string& settings)
try {
    reminder = Reminders::Program::Running(settings);
    std::string left = Preferences::GetText(heldKey);
    held = left.empty() ? List<Notification>() : FromJson<List<Notification>>(left);
    // New ids must start above those left from earlier, else Schedule would replace such a
    // notification.
    for (const Notification& notification : held)
        lastId = std::max(lastId, notification.id);
} catch (const std::exception&) {
    Console::CaughtException("earlier reminders are not known any more");
}

int32_t Schedule(Notification notification)
{
    // With a last id of 4, a new notification gets 5. One that brings its own id 9 moves the count
    // on, so the next new one gets 10.
    if (notification.id == 0)
        notification.id = ++lastId;
    int32_t id = notification.id;
    lastId = std::max(lastId, id);
    Recorder::Ask("notifications.schedule", {std::to_string(id), notification.title, notification.text});
    // The same id replaces the old notification, shown or not.
    Forget([&](const Notification& other) { return other.id == id; });
    notification.fireTime = notification.waitsForPlayer ? NearestActivityTime(notification.delayMs)
                                                        : TimeAfter(notification.delayMs);
    held.push_back(std::move(notification));
    Remember();
    // If it can't be started, reminders are off from here on: later ones are listed, but neither
    // shown nor saved.
    if (reminder && !Reminders::Start(*reminder, held.back()))
        reminder.reset();
    return id;
}

std::vector<Notification> Scheduled()
{
    std::vector<Notification> scheduled = held;
    std::erase_if(scheduled, IsShown);
    return scheduled;
}

void Cancel(int32_t id)
{
    Recorder::Ask("notifications.cancel", {std::to_string(id)});
    Forget([&](const Notification& other) { return other.id == id && !IsShown(other); });
}

void CancelAll()
{
    Recorder::Ask("notifications.cancelAll");
    Forget([](const Notification& other) { return !IsShown(other); });
}

void Clear(int32_t id)
{
    Recorder::Ask("notifications.clear", {std::to_string(id)});
    Forget([&](const Notification& other) { return other.id == id && IsShown(other); });
}

void ClearAll()
{
    Recorder::Ask("notifications.clearAll");
    Forget(IsShown);
}

std::string& Intent()
{
    return intent;
}

void Tap(const std::string& newIntent)
{
    // Set first, so that listeners of TAPPED can read it.
    intent = newIntent;
    TAPPED.Invoke();
}

void SetUserId(int64_t userId)
{
    Recorder::Ask("notifications.userId", {std::to_string(userId)});
    // A notification with user id 0 belongs to nobody in particular and stays, as do those already
    // shown.
    Forget([&](const Notification& other) {
        return other.userId != 0 && other.userId != userId && !IsShown(other);
    });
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
    // A failure's text may hold its reason, which must not pass for a token.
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
    // The time of day counts from midnight UTC. With windows given, the wait starts at a whole day
    // and shrinks to that of the nearest one.
    int64_t time = TimeAfter(delayMs), inDay = time % day, wait = activityWindows.empty() ? 0 : day;
    for (size_t i = 0; i + 1 < activityWindows.size(); i += 2) {
        int64_t start = activityWindows[i] * 1000LL, end = activityWindows[i + 1] * 1000LL;
        bool isInside = inDay >= start && inDay < end;
        // Adding a day before the remainder handles a start that has passed: at 72,000,000 with a
        // window from 28,800,000, the wait is 43,200,000, or twelve hours. Inside a window it is
        // 0.
        wait = std::min(wait, isInside ? 0 : (start - inDay + day) % day);
    }
    return time + wait;
}

void Reset()
{
    // The saved list is left alone, so a later ShowOnDesktop finds it again.
    held.clear();
    reminder.reset();
    intent.clear();
    lastId = 0;
    activityWindows.clear();
    TAPPED.Clear();
    MESSAGE_RECEIVED.Clear();
}

}
