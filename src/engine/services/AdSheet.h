#pragma once

#include "base/Task.h"

namespace Engine {

// Covers everything for two seconds, as an advertisement does.
Task<> ShowAdSheet();

}
