/*
 * Shows notifications on the desktop at a given time. Start asks systemd, over the bus of the
 * user's session, to run this program again at the `fireTime`; when that fails it spawns the
 * process at once, as a child that sleeps until then. Show is what runs in that process: it puts
 * the notification up, waits in an event loop for a signal from the desktop or a SIGTERM, and
 * gives back what was clicked. The name made by NameOf ties these together, since Stop finds the
 * child or the units by it.
 */
#include "engine/services/Reminders.h"

#include "base/Console.h"
#include "base/Text.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"

#include <chrono>
#include <filesystem>
#include <map>
#include <thread>

#include <spawn.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <systemd/sd-bus.h>

namespace Engine::Reminders {

namespace {

struct Freeing {
    void operator()(sd_bus* bus) const { sd_bus_flush_close_unref(bus); }
    void operator()(sd_bus_message* message) const { sd_bus_message_unref(message); }
    void operator()(sd_event* loop) const { sd_event_unref(loop); }
};
template <class T> using Owned = std::unique_ptr<T, Freeing>;

// The sd-bus functions answer a failure with a negative errno, so zero and above pass as success.
void Check(int result)
{
    if (result < 0)
        throw std::system_error(-result, std::generic_category());
}

// Somebody on the bus of the user's session.
struct Service {
    const char *name, *path, *interface;

    Owned<sd_bus_message> NewCall(sd_bus& bus, const char* method) const
    {
        sd_bus_message* call = nullptr;
        Check(sd_bus_message_new_method_call(&bus, &call, name, path, interface, method));
        return Owned<sd_bus_message>(call);
    }
};
constexpr Service desktop{
    "org.freedesktop.Notifications", "/org/freedesktop/Notifications", "org.freedesktop.Notifications"};
constexpr Service timers{
    "org.freedesktop.systemd1", "/org/freedesktop/systemd1", "org.freedesktop.systemd1.Manager"};

// Waits for the answer; the timeout of 0 takes the one that OpenBus has set. The bus's own words
// for a failure, if there are any, go before the bare error number.
Owned<sd_bus_message> Ask(sd_bus& bus, sd_bus_message& call)
{
    sd_bus_error error{};
    sd_bus_message* answer = nullptr;
    int result = sd_bus_call(&bus, &call, 0, &error, &answer);
    std::string reason = error.message ? error.message : "";
    sd_bus_error_free(&error);
    if (result < 0 && !reason.empty())
        throw std::runtime_error(reason);
    Check(result);
    return Owned<sd_bus_message>(answer);
}

Owned<sd_bus> OpenBus()
{
    sd_bus* opened = nullptr;
    if (sd_bus_open_user(&opened) < 0)
        throw std::runtime_error("the user's session has no bus");
    Owned<sd_bus> bus(opened);
    // In microseconds, so 3 seconds for each call.
    Check(sd_bus_set_method_call_timeout(opened, 3'000'000)); // the game stands still meanwhile
    return bus;
}

// Throws when there is no desktop to show anything.
bool TakesMarkup(sd_bus& bus)
{
    auto answer = Ask(bus, *desktop.NewCall(bus, "GetCapabilities"));
    Check(sd_bus_message_enter_container(answer.get(), 'a', "s"));
    const char* capability = nullptr;
    while (sd_bus_message_read(answer.get(), "s", &capability) > 0) {
        if (std::string_view(capability) == "body-markup")
            return true;
    }
    return false;
}

// Start, Stop and Show each work it out anew, so id and time must stay the same between them. Id 7
// at 1500 gives "board-game-reminder-7-1500".
std::string NameOf(const Notification& notification)
{
    return fmt::format("board-game-reminder-{}-{}", notification.id, notification.fireTime);
}

std::string own;                       // name, in the process of a reminder
std::map<std::string, pid_t> children; // where the session has no timers

using Arguments = std::array<const char*, 7>;

void StartTimer(sd_bus& bus, const Notification& notification, const Arguments& command)
{
    std::string timer = NameOf(notification) + ".timer", service = NameOf(notification) + ".service";
    // Rounded up to whole seconds, so that the timer isn't early: 1500 ms gives (1500 + 999) /
    // 1000 = 2, and 2000 stays 2.
    std::string time = fmt::format("@{}", (notification.fireTime + 999) / 1000);
    auto call = timers.NewCall(bus, "StartTransientUnit");
    // The bare numbers count what follows and must fit it: 3 properties, 1 calendar entry. The
    // accuracy is 0.1 s, where systemd would otherwise allow itself a minute. Without
    // RemainAfterElapse the timer is unloaded once it has gone off.
    Check(sd_bus_message_append(call.get(), "ssa(sv)", timer.c_str(), "fail", 3, "TimersCalendar", "a(ss)", 1,
        "OnCalendar", time.c_str(), "AccuracyUSec", "t", uint64_t(100'000), "RemainAfterElapse", "b", false));
    // Variadic arguments can't take the array itself, so its 7 words are passed singly, the path
    // twice: as the file to run and as argv[0].
    const auto& [path, data, folder, settings, file, reminder, text] = command;
    // The process may become the game. What that has opened, such as a browser, shall outlive it.
    Check(sd_bus_message_append(call.get(), "a(sa(sv))", 1, service.c_str(), 3, "CollectMode", "s",
        "inactive-or-failed", "KillMode", "s", "process", "ExecStartEx", "a(sasas)", 1, path,
        int(command.size()), path, data, folder, settings, file, reminder, text, 1,
        "no-env-expand")); // else a "$" in the text would mean something
    Ask(bus, *call);
}

}

Program Program::Running(const std::string& settings)
{
    namespace fs = std::filesystem;
    return {.path = fs::read_symlink("/proc/self/exe"),
        .data = fs::absolute(Files::EnginePath()).parent_path(),
        .settings = settings.empty() ? "" : fs::absolute(settings).string()};
}

bool Start(const Program& program, const Notification& notification)
try {
    Owned<sd_bus> bus = OpenBus();
    // Asked only because it throws without a desktop, which leads to the outer catch; the answer
    // isn't needed here.
    TakesMarkup(*bus);

    std::string text = ToJson(notification);
    // In the order that StartTimer unpacks. The pointers lead into `program` and `text`, which
    // must live until the process is started.
    Arguments command{program.path.c_str(), "--data", program.data.c_str(), "--settings",
        program.settings.c_str(), "--reminder", text.c_str()};
    try {
        StartTimer(*bus, notification, command);
        return true;
    } catch (const std::exception& error) {
        Console::Log(fmt::format("the session has no timers: {}", error.what()), "reminders");
    }
    if (App::IsQuitting()) // the process would end with the game
        return true;
    std::array<char*, std::tuple_size<Arguments>() + 1> arguments{};
    std::ranges::transform(
        command, arguments.begin(), [](const char* word) { return const_cast<char*>(word); });
    pid_t child = 0;
    // posix_spawn returns its error number as a positive value, and Check wants it negative.
    Check(-posix_spawn(&child, arguments[0], nullptr, nullptr, arguments.data(), environ));
    // Collects children that have ended by themselves, which would otherwise stay as zombies;
    // waitpid gives 0 for one still running.
    std::erase_if(children, [](const auto& shown) { return waitpid(shown.second, nullptr, WNOHANG) > 0; });
    children[NameOf(notification)] = child;
    return true;
} catch (const std::exception& error) {
    Console::Warn(fmt::format("the desktop shows no reminders: {}", error.what()));
    return false;
}

// A child of this game is told to end and is waited for. Other reminders are stopped through their
// units, unless this process is that very reminder.
void Stop(const Notification& notification)
try {
    std::string name = NameOf(notification);
    if (auto child = children.extract(name)) {
        kill(child.mapped(), SIGTERM);
        waitpid(child.mapped(), nullptr, 0);
    } else if (name != own) { // else the player has clicked it, and the game runs in its process
        Owned<sd_bus> bus = OpenBus();
        // The timer goes first, or it could set off the service after that was stopped. Failures
        // are ignored, so the service gets its turn regardless.
        for (const char* kind : {".timer", ".service"}) {
            auto call = timers.NewCall(*bus, "StopUnit");
            Check(sd_bus_message_append(call.get(), "ss", (name + kind).c_str(), "replace"));
            sd_bus_call(bus.get(), call.get(), 0, nullptr, nullptr); // fails where it has ended by itself
        }
    }
} catch (const std::exception& error) {
    Console::Warn(fmt::format("a reminder may still appear: {}", error.what()));
}

namespace {

// What becomes of the notification on the screen.
struct Fate {
    uint32_t number = 0; // given by the desktop
    bool isGone = false;
    std::string action; // that the player has clicked
};

int Hear(sd_bus_message* message, void* data, sd_bus_error*)
{
    auto& fate = *static_cast<Fate*>(data);
    bool isClick = sd_bus_message_is_signal(message, desktop.interface, "ActionInvoked");
    uint32_t number = 0;
    if ((!isClick && !sd_bus_message_is_signal(message, desktop.interface, "NotificationClosed")) ||
        sd_bus_message_read(message, "u", &number) < 0 || number != fate.number)
        return 0;
    const char* action = "";
    if (isClick)
        sd_bus_message_read(message, "s", &action);
    // The first signal decides: a close that follows a click carries no action and must not wipe
    // out the one clicked.
    if (!fate.isGone)
        fate.action = action;
    fate.isGone = true;
    return sd_event_exit(sd_bus_get_event(sd_bus_message_get_bus(message)), 0);
}

// A desktop that ends takes its notifications along and says nothing of them.
int HearOfOwner(sd_bus_message* message, void* data, sd_bus_error*)
{
    const char *name = nullptr, *former = nullptr, *owner = nullptr;
    if (sd_bus_message_read(message, "sss", &name, &former, &owner) < 0 || *former == '\0')
        return 0; // it has only now been started
    static_cast<Fate*>(data)->isGone = true;
    return sd_event_exit(sd_bus_get_event(sd_bus_message_get_bus(message)), 0);
}

constexpr const char* wholeNotification = "default"; // the action of a click beside the buttons

uint32_t Put(sd_bus& bus, const std::string& title, const Notification& notification)
{
    std::string text = notification.text;
    // The ampersand goes first, or the one that the second replacement puts in would be escaped
    // again.
    if (TakesMarkup(bus))
        text = Replace(Replace(text, "&", "&amp;"), "<", "&lt;");
    auto call = desktop.NewCall(bus, "Notify");
    sd_bus_message* words = call.get();
    Check(sd_bus_message_append(words, "susss", title.c_str(), 0,
        notification.picture.empty() ? "applications-games" : notification.picture.c_str(),
        notification.title.c_str(), text.c_str()));
    Check(sd_bus_message_open_container(words, 'a', "s"));
    // Actions are a flat list of keys and labels. A button's key is its index, by which
    // DescribeClick finds it again.
    Check(sd_bus_message_append(words, "ss", wholeNotification, title.c_str()));
    for (size_t i = 0; i < notification.buttons.size(); ++i)
        Check(sd_bus_message_append(
            words, "ss", std::to_string(i).c_str(), notification.buttons[i].title.c_str()));
    Check(sd_bus_message_close_container(words));
    Check(sd_bus_message_append(words, "a{sv}i", 0, -1));
    uint32_t number = 0;
    Check(sd_bus_message_read(Ask(bus, *words).get(), "u", &number));
    return number;
}

// Starts from the notification's own data, so the keys set here win over equal ones in it. Action
// "1" adds the data of the second button; "default" is no number and adds no button.
std::string DescribeClick(const Notification& notification, const std::string& action)
{
    auto click = FromJson<Map<String, Json>>(notification.data.empty() ? "{}" : notification.data);
    click["notificationId"] = Json::Of(notification.id);
    click["uid"] = Json::Of(notification.userId);
    if (auto button = ParseNumber<size_t>(action); button && *button < notification.buttons.size()) {
        click["actionId"] = Json::Of(String(action));
        click["buttonData"] = Json::Of(notification.buttons[*button].data);
    }
    return ToJson(click);
}

}

std::string Show(const std::string& title, const std::string& text)
{
    prctl(PR_SET_PDEATHSIG, SIGTERM); // the game or the session, whichever has started it
    auto notification = FromJson<Notification>(text);
    own = NameOf(notification);
    std::this_thread::sleep_until(
        std::chrono::system_clock::time_point(std::chrono::milliseconds(notification.fireTime)));

    sd_event* newLoop = nullptr;
    Check(sd_event_new(&newLoop));
    Owned<sd_event> loop(newLoop);
    // From here on SIGTERM ends the loop, as no handler is given, instead of killing the process,
    // so the notification can still be taken down below.
    Check(sd_event_add_signal(newLoop, nullptr, SIGTERM | SD_EVENT_SIGNAL_PROCMASK, nullptr, nullptr));
    Owned<sd_bus> bus = OpenBus();
    Check(sd_bus_attach_event(bus.get(), newLoop, 0));
    Check(sd_bus_set_exit_on_disconnect(bus.get(), true));

    Fate fate;
    // Both matches come before Put, so that a quick click isn't missed. Signals that arrive while
    // Put waits are queued until the loop runs, when the number is known.
    Check(sd_bus_match_signal(
        bus.get(), nullptr, desktop.name, desktop.path, desktop.interface, nullptr, &Hear, &fate));
    Check(sd_bus_add_match(bus.get(), nullptr,
        "type='signal',sender='org.freedesktop.DBus',member='NameOwnerChanged',"
        "arg0='org.freedesktop.Notifications'",
        &HearOfOwner, &fate));
    fate.number = Put(*bus, title, notification);
    sd_event_loop(newLoop); // closes the bus in the end
    // The loop has ended without word from the desktop, such as by Stop, so the notification may
    // still be up.
    if (!fate.isGone) {
        bus = OpenBus();
        auto call = desktop.NewCall(*bus, "CloseNotification");
        Check(sd_bus_message_append(call.get(), "u", fate.number));
        Ask(*bus, *call);
    }
    return fate.action.empty() ? "" : DescribeClick(notification, fate.action);
}

}
