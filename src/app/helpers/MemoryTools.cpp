/*
 * Reports memory use of the process and the allocator, cut down to whole MiB.
 */
#include "app/helpers/MemoryTools.h"

#include "engine/platform/Device.h"

#include <malloc.h>

namespace Game::MemoryTools {

static int64_t ToMebibytes(size_t bytes)
{
    return int64_t(bytes / (1024 * 1024));
}

int64_t GetUsageMemory()
{
    return ToMebibytes(size_t(Device::ProcessMemory()));
}

int64_t GetAvailableMemory()
{
    return ToMebibytes(mallinfo2().fordblks);
}

int64_t GetGcMemory()
{
    auto memory = mallinfo2();
    // Large blocks that malloc maps separately are missing from uordblks, so they are added.
    return ToMebibytes(memory.uordblks + memory.hblkhd);
}

}
