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
}
