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
    int32_t memoryMegabytes = 1;
    std::string graphics = "Software";
    std::string networkAddress; // of the first card; may be empty
};

// The machine under the game.
namespace Device {

// The same for the whole run.
const DeviceFacts& Facts();

float Battery();         // 0 to 1; -1 when unknown
int64_t FreeStorage();   // in bytes; -1 when unknown
int64_t ProcessMemory(); // in bytes

// Whether there is any way into a network. Tests may decide it.
Reachability GetReachability();
void InjectReachability(Reachability reachability);

void Reset();

}

}
