#pragma once

#include "sdk/support/SupportRecords.h"

namespace ZandorraSDK {

// What the help desk knows about this game. In place of each picture's address stand the emoji that are on
// it.
List<Topic> ReadHelpDeskFaq();

}
