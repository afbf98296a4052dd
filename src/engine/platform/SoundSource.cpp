/*
 * Keeps a sound's place by the clock: `_playing.start` is the moment at which the clip would have
 * begun, and the place and the end follow from it and the clip's length. So a source plays on even
 * when the device gave it no voice. The device is merely told of starts, stops, pauses, jumps and
 * volume.
 */
#include "engine/platform/SoundSource.h"

#include "base/Time.h"
#include "engine/platform/SoundDevice.h"

#include <cmath>

namespace Engine {

void SoundSource::SetClip(Ref<SoundClip> clip)
{
    if (clip != _clip)
        Stop();
    _clip = clip;
}

void SoundSource::SetVolume(float volume)
{
    _volume = volume > 0 ? std::min(volume, 1.f) : 0; // what is no number is silent
    ShowVolume();
}

void SoundSource::SetGroup(const Ref<SoundGroup>& group)
{
    if (_group)
        _group->CHANGED.Remove(this, &SoundSource::ShowVolume);
    _group = group;
    if (_group)
        _group->CHANGED.Add(this, &SoundSource::ShowVolume);
    ShowVolume();
}

void SoundSource::ShowVolume()
{
    SoundDevice::SetVolume(_playing.voice, HeardVolume());
}

void SoundSource::SetLoop(bool isLoop)
{
    float time = GetTime();
    // A clip that ran out leaves `isOn` set. Clearing it keeps a loop switched on afterwards from
    // bringing it back.
    if (!IsPlaying())
        Stop();
    _isLoop = isLoop;
    _playing.start = Time::RealSinceStart() - time; // earlier rounds don't count
}

void SoundSource::Play()
{
    Stop();
    if (!_clip || !IsActiveAndEnabled())
        return;
    _playing.isOn = true;
    _playing.start = Time::RealSinceStart();
    _playing.voice = SoundDevice::Play(*_clip, HeardVolume(), _isLoop);
}

void SoundSource::Stop()
{
    SoundDevice::Stop(_playing.voice);
    _playing = {};
}

void SoundSource::OnPause(bool isPaused)
{
    SoundDevice::SetPaused(_playing.voice, isPaused);
    // The start moves on by the length of the pause, so the place stays the same.
    if (isPaused)
        _playing.pausedAt = Time::RealSinceStart();
    else if (_playing.pausedAt)
        _playing.start += Time::RealSinceStart() - *std::exchange(_playing.pausedAt, std::nullopt);
}

double SoundSource::Elapsed() const
{
    return Time::RealSinceStart() - _playing.start;
}

bool SoundSource::IsPlaying() const
{
    return _playing.isOn && _clip && (_isLoop || Elapsed() < _clip->Length());
}

float SoundSource::GetTime() const
{
    return IsPlaying() ? float(std::fmod(Elapsed(), _clip->Length())) : 0;
}

void SoundSource::SetTime(float seconds)
{
    if (!IsPlaying())
        return;
    // Wraps into the clip, backwards too: with 2 seconds, 5 becomes 1 and -0.5 becomes 1.5.
    seconds -= _clip->Length() * std::floor(seconds / _clip->Length());
    // While paused it counts from the pause, since resuming adds the time since then.
    _playing.start = _playing.pausedAt.value_or(Time::RealSinceStart()) - seconds;
    SoundDevice::SetTime(_playing.voice, *_clip, seconds);
}

}
