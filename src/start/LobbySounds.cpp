/*
 * Plays music and sounds in the lobby, both driven by events. LobbyMusicAction starts the main
 * theme and changes it as windows with music of their own open and close. LobbySoundAction passes
 * triggers on to the audio and holds back that of the money counter while the HUD is out of view.
 */
#include "start/LobbySounds.h"

#include "app/audio/AudioConfig.h"
#include "app/audio/IAudioManager.h"
#include "ui/core/PreloaderManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// Empty for windows without any of their own.
static std::string_view MusicOf(WindowId window)
{
    return window == WindowId::PoliceWindow          ? "mus_police"
           : window == WindowId::EventThimblesWindow ? "mus_thimbles_theme"
                                                     : "";
}

bool LobbyMusicAction::Do()
{
    PlayMusic("mus_main");
    _windows->OPEN.Add(this, [this](WindowId window, const AnyWindowData&) {
        if (auto music = MusicOf(window); !music.empty())
            PlayMusic(music);
    });
    _windows->CLOSE.Add(this, [this](WindowId window) {
        if (!MusicOf(window).empty())
            PlayMusic("mus_main");
    });
    return false;
}

void LobbyMusicAction::PlayMusic(std::string_view music)
{
    // Stores the new name and compares the old one with it, so the same music plays on instead of
    // starting over.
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
    if (trigger != AudioTrigger::MoneyCounterHud || IsHudInView())
        AudioConfig::Do(*_audio, trigger, delay);
}

bool LobbySoundAction::IsHudInView() const
{
    if (_preloader->IsVisible() || _windows->TotalOpened() > 1)
        return false;
    // At most one window is open here, so IsOpened tells which one it is. CityWindow alone leaves
    // the HUD in view; together with a second window it has already failed above.
    return _windows->TotalOpened() == 0 || _windows->IsOpened(WindowId::CityWindow) ||
           _windows->IsOpened(WindowId::DailyQuestsWindow);
}

}
