#pragma once

#include "app/audio/IAudioManager.h"
#include "engine/platform/SoundSource.h"
#include "framework/Manager.h"

#include <set>

namespace Game {

// How loud music and sounds are together: as usual, or a quarter of it for all or some of them.
ENUM(MixerSnapshot, (Snapshot), (QuarterVolume), (QuarterVolumeAllChannels), (QuarterSoundVolume),
    (QuarterMusicVolume));

// Plays up to two pieces of music and ten sounds at a time.
class AudioManager : public Manager, public IAudioManager {
public:
    using IAudioManager::Play;
    void Play(const SoundTrackInfo& sound, int32_t backupPriority) override;
    void PlaySingle(const std::string& id, AudioClipChannel channel) override;
    void PlayWithDelay(const std::string& id, AudioClipChannel channel, double delay, bool isLoop) override;
    bool IsPlayed(const std::string& id, AudioClipChannel channel) const override;
    void Stop(const std::string& id, AudioClipChannel channel) override;
    void Stop(AudioClipChannel channel) override;
    void AdjustVolume(const std::string& id, AudioClipChannel channel, float volume) override;
    void AdjustTime(AudioClipChannel channel, float seconds) override;
    void MuteMusic(bool isMuted) override;
    void MuteSound(bool isMuted) override;

    // For a window that wants to be heard above the rest; none does so far.
    void ChangeMixerSnapshot(MixerSnapshot snapshot, float seconds);
    // For sources in a scene that play by themselves.
    void InitAudioSourceMixerToMaster(SoundSource& source) { source.SetGroup(&_masterGroup); }

    void Dispose() override;

protected:
    void Initialize() override;

private:
    using Sources = std::vector<Ref<SoundSource>>;

    const Sources& SourcesOf(AudioClipChannel channel) const;
    Ref<SoundSource> Find(const std::string& id, AudioClipChannel channel) const;
    // Silences what is less important in this frame. False: the sound itself is.
    bool TryOutrank(const SoundTrackInfo& sound, int32_t priority);

    // The sounds with a priority that have begun in one frame.
    struct Backups {
        int64_t frame = -1;
        int32_t priority = 0;
        std::vector<SoundTrackInfo> sounds;
    };

    Ref<SceneObject> _host;
    SoundGroup _masterGroup, _musicGroup{&_masterGroup}, _soundGroup{&_masterGroup};
    Sources _music;
    Sources _sounds;
    std::set<std::string> _playedMusic; // goes on when it is no longer muted
    Backups _backups;
    int64_t _lastFrame = -1; // in which a sound has begun
    bool _isMusicMuted = false;
    bool _isSoundMuted = false;
};

}
