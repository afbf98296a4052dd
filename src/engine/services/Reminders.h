#pragma once

#include "engine/services/Notifications.h"

// Notifications on a desktop. Each is shown by a process of its own: this program, which the user's session
// starts again when the time has come, even if the game was closed meanwhile. Where the session has no timers
// the process waits beside the game, and ends with it.
namespace Engine::Reminders {

// How the program is started for a reminder, so that a click opens the same game.
struct Program {
    std::string path;
    std::string data;     // its folder for what is saved
    std::string settings; // as in `ProgramOptions`

    // The one that runs, which has been given these settings.
    static Program Running(const std::string& settings);
};

// Sees to it that the notification is shown at its `fireTime`. False, with a line in the log, when there is
// no desktop that could.
bool Start(const Program& program, const Notification& notification);

// Ends its process, which takes it from the screen, or keeps it from being started.
void Stop(const Notification& notification);

// What that process does: it shows the notification, given as JSON, and waits until the player has clicked
// it, or doesn't want it. Answers the data of the click; empty without one.
std::string Show(const std::string& title, const std::string& notification);

}
