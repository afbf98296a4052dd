#pragma once

#include "base/Namespaces.h"

namespace Game {

// What other players have written, such as their names, for use in any text: it stays on its line, and what
// looks like a tag is shown as it stands.
//
//     Format(_texts->Get("FRIEND_REMOVE_CONFIRMATION"), Harmless(friend.Name))
std::string Harmless(std::string_view text);

}
