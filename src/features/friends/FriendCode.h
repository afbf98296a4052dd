#pragma once

#include "base/Namespaces.h"

// The codes by which players become friends, such as "482193057316". The player sees it as "482-193-057-316".
namespace Game::FriendCode {

// Writes a code in groups of three, without what isn't part of it.
std::string Write(std::string_view text);

// Leaves only letters and digits, as the service wants them.
std::string Clean(std::string_view text);

// Returns the code in a link from a friend, or an empty text if there is none.
std::string FindIn(std::string_view link);

}
