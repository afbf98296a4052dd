/*
 * Tells the log why As passed over a value of the configuration.
 */
#include "sdk/remoteconfigs/ConfigValues.h"

#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

void ConfigValues::LogUnreadable(const JsonError& error)
{
    ZandorraDebug::LogError("CONFIGS", "a value of the configuration can't be read: {}", error.what());
}

}
