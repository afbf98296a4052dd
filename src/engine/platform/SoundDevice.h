#pragma once

#include "engine/platform/SoundClip.h"

// The device that plays all sounds. It opens with the first sound while there is a window; without one all
// calls do nothing.
namespace Engine::SoundDevice {

// Answers the sound's number for the calls below; -1 when it is not heard.
int32_t Play(const SoundClip& clip, float volume, bool isLoop);
void SetVolume(int32_t voice, float volume);
// Goes on at another place of its clip. A tune that is still being composed begins at its start.
void SetTime(int32_t voice, const SoundClip& clip, float seconds);
void SetPaused(int32_t voice, bool isPaused);
void Stop(int32_t voice);

void Close();

}
