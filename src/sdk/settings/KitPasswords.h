#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// What the kit's files are encrypted with.
RECORD(KitPasswords, Record,
    (Secret) Core, // for the core's file and the account's
    (Secret) Shop, // for the shop's files and the game's settings
    (Secret) Configs,
    (Secret) Ads);

}
