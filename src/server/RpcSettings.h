#pragma once

#include "base/Record.h"

namespace Game {

// The addresses of the services.
RECORD(RpcHosts, Record, (String) Board, (String) City, (String) Profile);

// What the build says of its services. It lies in the content folder as "Rpc/RpcSettings". The file of
// `App::SettingsFile` may replace parts of it, under "Rpc".
RECORD(RpcSettings, Record,
    (bool) Online, // else the game plays on its own
    (RpcHosts) Develop,
    (RpcHosts) Stage,
    (RpcHosts) Production);

// How the services want to be asked; the remote configuration "rpc".
RECORD(RpcConfig, Record,
    (int32_t) RetryLimit, // attempts beyond the first one, followed redirects included
    (int32_t) RedirectLimit, // redirects that each attempt may follow besides
    (int32_t) BatchLimit, // city upgrades in one request; 0: all that wait
    (bool) UseGameSettingsCaching,
    (bool) UseGameStateRequests); // each state by itself instead of the whole game at once

// How long the game waits for its services, in seconds.
namespace RpcWaits {

constexpr int32_t Answer = 10;       // to an attempt, until it counts as lost
constexpr double NextAttempt = 1;    // since the last one began: whoever is in trouble needs a moment
constexpr double Patience = 2;       // of others with a deed, until they overtake it
constexpr double Rest = 0.5;         // of changes from taking deeds along; over before one is repeated
constexpr double FirstPause = 5;     // until undecided deeds are told again, then twice as long,
constexpr double LongestPause = 60;  // up to this one
constexpr double Lacking = 60;       // for the deed for lack of which a vital request was refused
constexpr double Persistence = 3600; // with a deed that is refused, until it is given up
constexpr double Start = 5;          // for what the last games have left, until the states are fetched
constexpr double Purchases = 2;      // for their list, until the game begins without it

}

}
