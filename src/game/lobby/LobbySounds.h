#pragma once

#include "app/audio/AudioHelper.h"
#include "framework/actions/ActionBase.h"

// What is heard in the lobby. Both play until somebody ends them.
namespace Game {

class IAudioManager;
class PreloaderManager;
class WindowsManager;

class LobbyMusicAction : public ActionBase {
public:
    bool Do() override;

protected:
    void Dispose() override;

private:
    void PlayMusic();

    std::string_view _music;

    Inject<IAudioManager> _audio{this};
    Inject<WindowsManager> _windows{this};
};

// Gives the moments of the game their sounds.
class LobbySoundAction : public ActionBase {
public:
    bool Do() override;

private:
    void Play(AudioTrigger trigger, double delay);

    Inject<IAudioManager> _audio{this};
    Inject<WindowsManager> _windows{this};
    Inject<PreloaderManager> _preloader{this};
};

}
