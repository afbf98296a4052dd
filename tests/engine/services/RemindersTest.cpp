/*
 * A thread of the test plays the session bus and its desktop: it accepts connections on a local
 * socket, answers the D-Bus calls and notes the texts of those that change something. A test sets
 * which signals follow a notification, runs the program or schedules a reminder in its own thread,
 * and then compares the noted calls. The environment variable with the bus address leads the
 * tested code to this session, so it is set while the session lives and removed with it.
 */
#include "engine/services/Reminders.h"

#include "engine/Program.h"
#include "engine/Runtime.h"
#include "engine/net/LocalSocket.h"
#include "engine/platform/App.h"
#include "engine/platform/TemporaryRoot.h"

#include <gmock/gmock.h>

#include <thread>

#include <sys/stat.h>
#include <sys/wait.h>
#include <systemd/sd-bus.h>

namespace Engine {

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::StartsWith;

namespace {

// The bus of a user's session with a desktop on it, which answers what reminders ask.
class LocalSession {
public:
    // The socket is bound and the thread already serves by now, as their initialisers run before
    // this body. So a client that reads the address can connect at once.
    LocalSession()
    {
        std::string address = fmt::format("tcp:host=127.0.0.1,port={}", _socket.Port());
        setenv("DBUS_SESSION_BUS_ADDRESS", address.c_str(), 1);
    }
    ~LocalSession()
    {
        // Ends the waiting Accept with a closed socket, on which Serve returns; joining without it
        // would block forever. A client that is still connected is served until it leaves.
        _socket.ShutDown();
        _thread.join();
        unsetenv("DBUS_SESSION_BUS_ADDRESS");
    }

    // What the player does with a notification: the signals of the desktop, each with its text.
    std::vector<std::pair<const char*, const char*>> signals;
    bool isCalledOff = false; // ends the waiting process, as the game does when it cancels a reminder
    bool isEnding = false;    // after it has shown a notification
    std::string deleted;      // the player's folder, which goes while he sees the notification
    std::atomic<bool> hasTimers = true;

    // Method and texts of each call that changes something.
    std::vector<std::string> TakeCalls()
    {
        // The session's thread adds to the list while the test takes from it.
        std::lock_guard lock(_mutex);
        return std::exchange(_calls, {});
    }

private:
    void Serve()
    {
        // Clients are served one after another; the next is accepted when the connection of the
        // last has ended.
        for (LocalSocket client = _socket.Accept(); client.IsOpen(); client = _socket.Accept()) {
            sd_bus* bus = nullptr;
            sd_bus_new(&bus);
            // The client closes its own handle as well, so the bus gets a duplicate and each
            // closes one.
            int socket = dup(client.Handle()); // the bus closes it
            sd_bus_set_fd(bus, socket, socket);
            sd_bus_set_server(bus, true, {});
            sd_bus_set_anonymous(bus, true);
            // The filter sees each incoming message first, so one function can play the bus, the
            // desktop and the service manager.
            sd_bus_add_filter(bus, nullptr, &LocalSession::Answer, this);
            sd_bus_start(bus);
            // A positive result means that there may be more to process, zero that it is time to
            // wait, and a negative one that the connection is over.
            for (int result = 0; result >= 0;) {
                result = sd_bus_process(bus, nullptr);
                if (result == 0)
                    result = sd_bus_wait(bus, UINT64_MAX);
            }
            sd_bus_close_unref(bus);
        }
    }

    static int Answer(sd_bus_message* call, void* self, sd_bus_error*)
    {
        return static_cast<LocalSession*>(self)->Answer(call);
    }

    int Answer(sd_bus_message* call)
    {
        // Zero leaves the message to the further handling by the library.
        if (!sd_bus_message_is_method_call(call, nullptr, nullptr))
            return 0;
        std::string_view method = sd_bus_message_get_member(call);
        // The first call of every client, which asks the bus for its unique name. Without an
        // answer no other call would get through.
        if (method == "Hello")
            return sd_bus_reply_method_return(call, "s", ":1.1");
        // These capabilities decide what the notification holds: buttons because of actions, and
        // "&amp;" for "&" because of body-markup.
        if (method == "GetCapabilities")
            return sd_bus_reply_method_return(call, "as", 2, "actions", "body-markup");
        if (method == "AddMatch" || method == "RemoveMatch")
            return sd_bus_reply_method_return(call, nullptr);

        // Comes after the routine calls, so those don't turn up in what the tests compare, and
        // before the answer, so a caller that has its answer finds the call noted.
        Note(call);
        if (method == "Notify") {
            Files::DeleteFolder(deleted);
            // The reply goes out before the signals, because only through it does the program
            // learn that 7 is the number of its notification.
            sd_bus_reply_method_return(call, "u", 7);
            for (auto [name, text] : signals)
                Tell(call, desktop, name, "us", 7, text);
            // Says that the name of the notification service has lost its owner, as the bus does
            // when a service ends.
            if (isEnding)
                Tell(call, "org.freedesktop.DBus", "NameOwnerChanged", "sss", desktop, ":1.7", "");
            if (isCalledOff)
                pthread_kill(_player, SIGTERM);
            return 1;
        }
        // The answer of a bus on which nobody offers this service.
        if (method == "StartTransientUnit" && !hasTimers)
            return sd_bus_reply_method_errorf(call, SD_BUS_ERROR_SERVICE_UNKNOWN, "no such service");
        if (method == "CloseNotification")
            return sd_bus_reply_method_return(call, nullptr);
        // Starting or stopping a unit is answered with the object path of its job.
        return sd_bus_reply_method_return(call, "o", "/job");
    }

    // Sends a signal to whoever has called.
    static void Tell(
        sd_bus_message* call, const char* sender, const char* name, const char* types, auto... content)
    {
        sd_bus* bus = sd_bus_message_get_bus(call);
        sd_bus_message* signal = nullptr;
        sd_bus_message_new_signal(bus, &signal, "/org/freedesktop/Notifications", sender, name);
        // Normally the bus fills in the sender. Here no bus stands between, so it is set by hand
        // for clients that check it.
        sd_bus_message_set_sender(signal, sender);
        sd_bus_message_append(signal, types, content...);
        sd_bus_send(bus, signal, nullptr);
        sd_bus_message_unref(signal);
    }

    void Note(sd_bus_message* call)
    {
        std::string words = sd_bus_message_get_member(call);
        AddTexts(call, words);
        // The texts are gathered before, so the lock is held just for the list.
        std::lock_guard lock(_mutex);
        _calls.push_back(std::move(words));
    }

    // All texts within the message, however deep.
    static void AddTexts(sd_bus_message* call, std::string& words)
    {
        char type = 0;
        const char* content = nullptr;
        while (sd_bus_message_peek_type(call, &type, &content) > 0) {
            const char* text = nullptr;
            // Content is set for containers only, such as arrays, structures and variants, whose
            // elements are gathered by a call of this same function. Numbers are skipped, so a
            // Notify with two actions ends in "default Game 0 Take it", the pairs of key and label
            // in a row.
            if (content) {
                sd_bus_message_enter_container(call, type, content);
                AddTexts(call, words);
                sd_bus_message_exit_container(call);
            } else if (type == 's' && sd_bus_message_read(call, "s", &text) > 0) {
                words += fmt::format(" {}", text);
            } else if (type != 's') {
                // Reading goes on only past a consumed value; without the skip the loop would see
                // the same one forever.
                sd_bus_message_skip(call, std::string(1, type).c_str());
            }
        }
    }

    static constexpr const char* desktop = "org.freedesktop.Notifications";

    LocalSocket _socket = LocalSocket::Bind(SOCK_STREAM);
    // The session is created in the thread of the test, which later runs the program.
    pthread_t _player = pthread_self();
    std::mutex _mutex;
    std::vector<std::string> _calls;
    // Has to stay the last member: the thread starts here and uses all those above.
    std::thread _thread{[this] { Serve(); }};
};

struct RemindersTest : testing::Test {
    // Runs the program as the session starts it for a reminder. Answers what brought the player to the game,
    // or "no game".
    std::string Remind(const Notification& notification)
    {
        // The intent changes only if the game really starts, as the start function is the one to
        // set it.
        std::string text = ToJson(notification), intent = "no game";
        const char* arguments[] = {"game", "--headless", "--frames", "1", "--data", root.path.c_str(),
            "--settings", "", "--reminder", text.c_str()};
        auto start = [&] { intent = Notifications::Intent(); };
        // The program must end with 0 in either case, whether the player came to the game or not.
        EXPECT_EQ(RunProgram(std::size(arguments), arguments, "Game", start), 0);
        return intent;
    }

    TemporaryRoot root;
    LocalSession session;
};

}

TEST_F(RemindersTest, AClickOpensTheGameWithTheReminder)
{
    Notification notification{
        .id = 3, .title = "Dice", .text = "6 & more", .data = R"({"eventType":"gift"})"};
    notification.buttons = {{.title = "Take it", .data = "all"}};
    // A click sends all three, and the closing at the end must not undo the choice made before it.
    session.signals = {{"ActivationToken", "x"}, {"ActionInvoked", "default"}, {"NotificationClosed", ""}};
    // The reminder's own data is kept, and its number and uid are added to it.
    EXPECT_EQ(Remind(notification), R"({"eventType":"gift","notificationId":3,"uid":0})");
    EXPECT_THAT(session.TakeCalls(), ElementsAre(HasSubstr("Dice 6 &amp; more default Game 0 Take it")));

    // The action is the index of the button, through which the button's data is found.
    session.signals = {{"ActionInvoked", "0"}};
    EXPECT_THAT(Remind(notification), HasSubstr(R"("actionId":"0","buttonData":"all")"));
    session.signals = {{"NotificationClosed", ""}};
    EXPECT_EQ(Remind(notification), "no game");
    session.TakeCalls();

    session.signals = {};
    session.isEnding = true;
    EXPECT_EQ(Remind(notification), "no game");
    // With the desktop gone there is nothing left to close, so only the Notify is noted.
    EXPECT_THAT(session.TakeCalls(), ElementsAre(StartsWith("Notify")));

    session.isEnding = false;
    session.isCalledOff = true;
    EXPECT_EQ(Remind(notification), "no game");
    // When called off, the program takes its notification from the screen before it ends.
    EXPECT_THAT(session.TakeCalls(), ElementsAre(StartsWith("Notify"), "CloseNotification"));
}

TEST_F(RemindersTest, WhoeverIsDeletedIsForgotten)
{
    session.signals = {{"ActionInvoked", "default"}};
    session.deleted = root.path;
    // The player clicks, but the folder went while the notification was showing, so the game
    // doesn't start. The next reminder isn't even shown, and neither run may create the folder
    // anew.
    EXPECT_EQ(Remind({.id = 3}), "no game");
    EXPECT_THAT(session.TakeCalls(), ElementsAre(StartsWith("Notify")));
    EXPECT_EQ(Remind({.id = 3}), "no game");
    EXPECT_THAT(session.TakeCalls(), IsEmpty());
    EXPECT_FALSE(Files::FolderExists(root.path));
}

TEST_F(RemindersTest, TheSessionKnowsThemUntilTheyAreTakenBack)
{
    {
        Runtime runtime({.manual = true, .root = root.path});
        Notifications::Schedule({.delayMs = 60'000, .title = "headless"});
        // Until ShowOnDesktop is called, scheduling doesn't reach the session.
        EXPECT_THAT(session.TakeCalls(), IsEmpty());
        Notifications::ShowOnDesktop("a b.json");
        Notifications::Schedule({.id = 7, .delayMs = 60'000, .title = "Dice; $(reboot)"});
        auto calls = session.TakeCalls();
        ASSERT_EQ(calls.size(), 1);
        EXPECT_THAT(calls[0], StartsWith("StartTransientUnit board-game-reminder-7-"));
        // The file name keeps its space and comes with its full path, followed by the reminder as
        // JSON.
        EXPECT_THAT(calls[0], HasSubstr("/a b.json --reminder {\"id\":7,"));
    }
    Runtime runtime({.manual = true, .root = root.path}); // the game was closed meanwhile
    Notifications::ShowOnDesktop("");
    // The new runtime has read the reminder back from the same root; only the one given to the
    // desktop is listed.
    ASSERT_EQ(Notifications::Scheduled().size(), 1);
    Notifications::CancelAll();
    // Taking back this one reminder stops two units whose names begin alike.
    EXPECT_THAT(session.TakeCalls(), ElementsAre(StartsWith("StopUnit board-game-reminder-7-"),
                                         StartsWith("StopUnit board-game-reminder-7-")));
    EXPECT_THAT(Notifications::Scheduled(), IsEmpty());
}

TEST_F(RemindersTest, WaitBesideTheGameWithoutTimers)
{
    session.hasTimers = false;
    std::string program = root.path + "/program", started = root.path + "/started";
    // The sixth argument is the reminder. With exec the sleep takes over the process of the shell,
    // so that stopping this process leaves no sleep behind.
    Files::Write(program, fmt::format("#!/bin/sh\necho \"$6\" > '{}'\nexec sleep 600\n", started));
    chmod(program.c_str(), 0700);
    Notification notification{.id = 5};
    EXPECT_TRUE(Reminders::Start({.path = program}, notification));
    // The shell creates the file before echo writes to it, so existing alone is not enough.
    while (!Files::Exists(started) || Files::Read(started).empty())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(Files::Read(started), ToJson(notification) + "\n");
    Reminders::Stop(notification); // and waits for its end
}

TEST_F(RemindersTest, LeaveNoProcessBehind)
{
    session.hasTimers = false;
    EXPECT_TRUE(Reminders::Start({.path = "/bin/true"}, {.id = 5}));
    siginfo_t ended{};
    // Waits until the child has ended but, because of WNOWAIT, leaves it as a zombie for the code
    // under test to collect.
    ASSERT_EQ(waitid(P_ALL, 0, &ended, WEXITED | WNOWAIT), 0);
    EXPECT_TRUE(Reminders::Start({.path = "/bin/true"}, {.id = 6}));
    // Signal 0 only asks whether the process exists. A zombie still does, so the failure shows
    // that the second Start has collected the first child.
    EXPECT_EQ(kill(ended.si_pid, 0), -1);
    Reminders::Stop({.id = 6});
}

TEST(Reminders, AreLeftOutWithoutADesktop)
{
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    // Start reports false when the bus can't be reached, instead of throwing.
    EXPECT_FALSE(Reminders::Start({}, {}));
    unsetenv("DBUS_SESSION_BUS_ADDRESS");
}

}
