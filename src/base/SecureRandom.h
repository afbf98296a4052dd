#pragma once

#include "base/Namespaces.h"

namespace Base {

// Bytes that nobody can foretell, for keys and ids.
std::vector<uint8_t> RandomBytes(size_t count);

// A new id of 36 lower-case characters, such as "0f8fad5b-d9cb-469f-a165-70867728950e".
std::string NewGuid();

}
