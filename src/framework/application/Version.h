#pragma once

#include "base/Namespaces.h"

namespace ZandorraSDK {

// Answers the game's version, with the number of its build where it has one: "1.4.2.317".
std::string GetVersion();

}
