#pragma once

#include "base/Namespaces.h"

// All sizes are in MiB.
namespace Game::MemoryTools {

int64_t GetUsageMemory();     // of the process
int64_t GetAvailableMemory(); // that the allocator holds unused
int64_t GetGcMemory();        // that it has given out

}
