#pragma once

#include "base/Namespaces.h"

// By their codes players become friends: "482193057316", which they read as "482-193-057-316".
namespace Game::FriendCode {

// In groups of three, without what isn't part of a code.
std::string Write(std::string_view text);

// Letters and digits alone, as the service wants them.
std::string Clean(std::string_view text);

// The code in a link from a friend. Empty: there is none.
std::string FindIn(std::string_view link);

}
