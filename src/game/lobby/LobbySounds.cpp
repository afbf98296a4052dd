/*
 * Plays the lobby's music and sounds in answer to events. Both actions only subscribe in Do and
 * return false, which keeps them running until they are disposed.
 */
#include "game/lobby/LobbySounds.h"

#include "app/audio/AudioConfig.h"
#include "app/audio/IAudioManager.h"
#include "ui/core/PreloaderManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

bool LobbyMusicAction::Do()
{
    _windows->OPEN.Add(this, [this](WindowId, const AnyWindowData&) { PlayMusic(); });
    _windows->CLOSE.Add(this, [this](WindowId) { PlayMusic(); });
    PlayMusic();
    return false;
}

void LobbyMusicAction::PlayMusic()
{
    // A window without music of its own gets the main track.
    std::string_view music = _windows->Music().empty() ? "mus_main" : _windows->Music();
    // Stores the new name and compares the old one, so opening a window with the same music
    // doesn't restart the track. The name is empty at first, so the first call plays.
    if (std::exchange(_music, music) == music)
        return;
    _audio->Stop(AudioClipChannel::Music);
    _audio->Play(std::string(music), AudioClipChannel::Music, 1, true);
}

void LobbyMusicAction::Dispose()
{
    _audio->Stop(AudioClipChannel::Sound);
    _audio->Stop(AudioClipChannel::Music);
}

bool LobbySoundAction::Do()
{
    AudioHelper::OnTriggerPlay.Add(this, &LobbySoundAction::Play);
    AudioHelper::OnTriggerStop.Add(
        this, [this](AudioTrigger trigger) { AudioConfig::Stop(*_audio, trigger); });
    return false;
}

void LobbySoundAction::Play(AudioTrigger trigger, double delay)
{
    // Only the HUD's money counter is muted while the HUD is out of view; other triggers pass
    // regardless.
    bool isHudInView = !_preloader->IsVisible() && _windows->IsHudInView();
    if (trigger != AudioTrigger::MoneyCounterHud || isHudInView)
        AudioConfig::Do(*_audio, trigger, delay);
}

}
