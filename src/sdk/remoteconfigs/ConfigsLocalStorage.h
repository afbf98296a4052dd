#pragma once

#include "sdk/files/KitFiles.h"
#include "sdk/remoteconfigs/RuntimeConfig.h"

namespace ZandorraSDK {

// Keeps the configuration between runs, and takes over what earlier versions of the kit have kept.
class ConfigsLocalStorage {
public:
    static ConfigsLocalData Load(KitFiles& files);
    static void Save(KitFiles& files, const ConfigsLocalData& data);
};

}
