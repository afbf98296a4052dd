#pragma once

#include "base/Record.h"

namespace Game {

RECORD(ZandorraLogChannelLevel, Record, (String) Channel, (String) Level);

// How much the game shall log, as the remote configuration "log_levels" says.
RECORD(ZandorraLogLevels, Record,
    (String) Level,
    (List<ZandorraLogChannelLevel>) ChannelLevels, // where it differs
    (bool) EngineDebugMode); // the rules of the board tell what they do

// What is written to the log.
namespace GameLog {

// Switches it on. In a build for developers a file on the device may name the channels, one in each line.
void Start();

std::string ChosenChannelsFile();

// Levels that don't exist change nothing, and neither does any level where a developer has chosen.
void SetLevels(const ZandorraLogLevels& levels);

}

}
