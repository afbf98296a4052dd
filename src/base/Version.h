#pragma once

#include "base/Namespaces.h"

namespace Base {

// The parts of a version, which compare as versions do: 1.2 comes before 1.2.0, and 1.9 before 1.10. None for
// other texts.
std::optional<std::vector<int32_t>> ReadVersion(std::string_view text);

}
