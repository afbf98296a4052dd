#pragma once

#include "base/Namespaces.h"

namespace Engine {

enum class Reachability { None, Mobile, LocalNetwork };

struct DeviceFacts {
    std::string id; // made at the first start and kept
    std::string model;
    std::string type = "Desktop";
    std::string system;
    std::string processor;
    int32_t processors = 1;
    int32_t processorMegahertz = 0; // 0 when unknown
    int32_t memoryMegabytes = 1;
    std::string graphics = "Software";
    int32_t graphicsMegabytes = 0; // of its own
    std::string networkAddress;    // of the first card; may be empty
};

// In bytes.
struct HeapUse {
    int64_t reserved = 0; // got from the system
    int64_t allocated = 0;
};

// The machine under the game.
namespace Device {

// The same for the whole run.
const DeviceFacts& Facts();

float Battery();         // 0 to 1; -1 when unknown
int64_t FreeStorage();   // in bytes; -1 when unknown
int64_t ProcessMemory(); // in bytes
HeapUse Heap();

// Whether there is any way into a network. Tests may decide it.
Reachability GetReachability();
void InjectReachability(Reachability reachability);

void Reset();

}

}
