#pragma once

#include "base/Record.h"

namespace Shared::Profile {

RECORD(TutorialStateProgressItem, Record,
    (int32_t) Type,  // of the tutorial
    (int32_t) Step); // how many of its steps are done

RECORD(TutorialState, Record, (List<TutorialStateProgressItem>) Progress);

}
