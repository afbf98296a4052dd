/*
 * Plays music and sounds through a fixed pool of sources on one object that outlives scene
 * changes. Initialize must run first, as it makes the sources that the other methods search. Play
 * takes a free source, and Find later recognises it by the name of its clip, so no handles are
 * given out. Requested music is remembered by name even while muted, which lets MuteMusic bring it
 * back; sounds are not.
 */
#include "app/audio/AudioManager.h"

#include "base/Delay.h"
#include "base/Find.h"
#include "base/Time.h"
#include "engine/assets/Assets.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "framework/log/Log.h"

namespace Game {

void AudioManager::Initialize()
{
    Manager::Initialize();
    _host = SceneObject::Create("AudioManager");
    Scenes::KeepAcross(_host);
    _host->Add<SoundListener>();
    for (int i = 0; i < 2; ++i)
        _music.push_back(_host->Add<SoundSource>());
    // Ten sounds can overlap, and two pieces of music. Play drops a request when no source is
    // free.
    for (int i = 0; i < 10; ++i)
        _sounds.push_back(_host->Add<SoundSource>());
    for (const auto& source : _music)
        source->SetGroup(&_musicGroup);
    for (const auto& source : _sounds)
        source->SetGroup(&_soundGroup);
    Button::TAPPED.Add(this, [this] { PlaySingle("ui_common_button_click", AudioClipChannel::Sound); });
}

void AudioManager::Dispose()
{
    Destroy(_host);
}

void AudioManager::Play(const SoundTrackInfo& sound, int32_t backupPriority)
{
    bool isMusic = sound.Channel == AudioClipChannel::Music;
    // Noted before the mute check, so music asked for in silence starts once it is unmuted.
    if (isMusic)
        _playedMusic.insert(sound.ID);
    Log::Info(LogChannel::Audio, "Requesting to play: {}", sound.ID);
    if (isMusic ? _isMusicMuted : _isSoundMuted)
        return;
    if (sound.Channel == AudioClipChannel::Sound && !TryOutrank(sound, backupPriority))
        return;

    const Sources& sources = isMusic ? _music : _sounds;
    auto free = std::ranges::find_if(sources, [](const auto& source) { return !source->IsPlaying(); });
    if (free == sources.end())
        return;
    Log::Info(LogChannel::Audio, "Playing: {}", sound.ID);
    SoundSource& source = **free;
    source.SetClip(Assets::Load<SoundClip>(sound.ID));
    source.SetVolume(sound.Volume);
    source.SetLoop(sound.Loop);
    source.Play();
}

// Settles which sounds may start in the same frame. A negative priority always plays; from 0 up
// the sound is a backup, and the lower number wins. Silent sounds neither win nor lose.
bool AudioManager::TryOutrank(const SoundTrackInfo& sound, int32_t priority)
{
    if (sound.Volume <= 0)
        return true;
    int64_t frame = Time::Frame();
    bool hasBackups = _backups.frame == frame;
    // A backup gives way to anything audible earlier in the frame, except backups of its own or a
    // higher number. After a 2, a 1 may play, but then another 2 is refused.
    if (priority >= 0 && _lastFrame == frame && !(hasBackups && priority <= _backups.priority))
        return false;

    _lastFrame = frame;
    // The newcomer outranks the backups already started, so they are stopped. A negative priority
    // stored here shuts out later backups for the rest of the frame.
    if (hasBackups && priority < _backups.priority) {
        for (const SoundTrackInfo& backup : std::exchange(_backups.sounds, {}))
            Stop(backup.ID, backup.Channel);
        _backups.priority = priority;
    }
    if (priority >= 0) {
        if (!hasBackups)
            _backups = {frame, priority};
        _backups.sounds.push_back(sound);
    }
    return true;
}

void AudioManager::PlaySingle(const std::string& id, AudioClipChannel channel)
{
    if (!IsPlayed(id, channel))
        Play(id, channel, 1, false);
}

void AudioManager::PlayWithDelay(const std::string& id, AudioClipChannel channel, double delay, bool isLoop)
{
    // The name is copied into the lambda, as the caller's string may be gone by then. Muting is
    // checked when the delay ends.
    Delay(this, delay, [=, this] { Play(id, channel, 1, isLoop); });
}

bool AudioManager::IsPlayed(const std::string& id, AudioClipChannel channel) const
{
    return Find(id, channel) != nullptr;
}

void AudioManager::Stop(const std::string& id, AudioClipChannel channel)
{
    Log::Info(LogChannel::Audio, "Stopping: {}", id);
    if (channel == AudioClipChannel::Music)
        _playedMusic.erase(id);
    if (Ref<SoundSource> source = Find(id, channel))
        source->Stop();
    else
        Log::Warning(LogChannel::Audio, "No audio clip with ID of '{}' is currently playing.", id);
}

void AudioManager::Stop(AudioClipChannel channel)
{
    Log::Info(LogChannel::Audio, "Stopping channel: {}", NameOf(channel));
    if (channel == AudioClipChannel::Music)
        _playedMusic.clear();
    for (const auto& source : SourcesOf(channel))
        source->Stop();
}

void AudioManager::AdjustVolume(const std::string& id, AudioClipChannel channel, float volume)
{
    if (Ref<SoundSource> source = Find(id, channel))
        source->SetVolume(volume);
    else
        Log::Warning(LogChannel::Audio, "No audio clip with ID of '{}' is currently playing.", id);
}

void AudioManager::AdjustTime(AudioClipChannel channel, float seconds)
{
    for (const auto& source : SourcesOf(channel))
        source->SetTime(seconds);
}

void AudioManager::ChangeMixerSnapshot(MixerSnapshot snapshot, float seconds)
{
    struct Volumes {
        MixerSnapshot snapshot;
        float master, music, sound;
    };
    static constexpr Volumes snapshots[] = {
        {MixerSnapshot::Snapshot, 1, 1, 1},
        {MixerSnapshot::QuarterVolume, 0.25f, 1, 1},
        {MixerSnapshot::QuarterVolumeAllChannels, 1, 0.25f, 0.25f},
        {MixerSnapshot::QuarterSoundVolume, 1, 1, 0.25f},
        {MixerSnapshot::QuarterMusicVolume, 1, 0.25f, 1},
    };
    const Volumes& volumes = RowOf(snapshots, snapshot, &Volumes::snapshot);
    for (auto [group, volume] : {std::pair(&_masterGroup, volumes.master), {&_musicGroup, volumes.music},
             {&_soundGroup, volumes.sound}}) {
        // An older fade must end first, or both would set the same volume. The new one starts from
        // the current volume, so nothing jumps.
        Tween::KillAll(group);
        Tween::Change<float>(
            group, group->Volume(), volume, seconds, [group](float now) { group->SetVolume(now); });
    }
}

void AudioManager::MuteMusic(bool isMuted)
{
    // Unmuting twice would otherwise start the same music in the second source as well.
    if (std::exchange(_isMusicMuted, isMuted) == isMuted)
        return;
    if (isMuted) {
        // Stopping the whole channel through Stop would also clear the remembered names.
        for (const auto& source : _music)
            source->Stop();
    } else {
        // Music restarts from its name alone, at volume 1 and looping, however it was first
        // requested.
        for (const std::string& id : _playedMusic)
            Play(id, AudioClipChannel::Music, 1, true);
    }
}

void AudioManager::MuteSound(bool isMuted)
{
    _isSoundMuted = isMuted;
    if (isMuted)
        Stop(AudioClipChannel::Sound);
}

const AudioManager::Sources& AudioManager::SourcesOf(AudioClipChannel channel) const
{
    // FX has no sources to search. The empty list is static because a reference to it is returned.
    static const Sources none;
    return channel == AudioClipChannel::Music ? _music : channel == AudioClipChannel::FX ? none : _sounds;
}

Ref<SoundSource> AudioManager::Find(const std::string& id, AudioClipChannel channel) const
{
    for (const auto& source : SourcesOf(channel)) {
        if (source->IsPlaying() && source->Clip()->Name() == id)
            return source;
    }
    return nullptr;
}

}
