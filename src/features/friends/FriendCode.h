#pragma once

#include "base/Namespaces.h"

// The codes by which players become friends, such as "482193057316". The player sees it as "482-193-057-316".
namespace Game::FriendCode {

// In groups of three, without what isn't part of a code.
std::string Write(std::string_view text);

// Letters and digits alone, as the service wants them.
std::string Clean(std::string_view text);

// The code in a link from a friend. Empty if there is none.
std::string FindIn(std::string_view link);

}
