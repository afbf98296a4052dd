#pragma once

#include "base/Task.h"

namespace Game {

// A version of the game can be moved to another release stage after it was built: by a file beside its
// content on the web, or by that of `App::SettingsFile`:
//
//     {"Overrides": {"1.0.0": "STAGE"}}
//
// Without an answer within a few seconds the stage stays as it is.
Task<> OverrideEnvironment();

}
