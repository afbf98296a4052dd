#pragma once

#include "app/audio/AudioHelper.h"

namespace Game {

class IAudioManager;

// What each moment of the game sounds like.
namespace AudioConfig {

void Do(IAudioManager& audio, AudioTrigger trigger, double delay = 0);
void Stop(IAudioManager& audio, AudioTrigger trigger);

}

}
