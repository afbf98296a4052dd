#pragma once

#include "sdk/core/CoreStorage.h"
#include "sdk/time/INtpTimer.h"
#include "sdk/updates/UpdateManager.h"

namespace ZandorraSDK {

class AnalyticsManager;

// Cuts the time that a player plays into sessions, each reported with its length when it is over. One that
// was open when the program was killed is reported by the next run, up to the player's last known activity.
class SessionManager final : public Manager {
public:
    Event<const String&> STARTED; // with its id

    void StartSession();
    void FinishSession();
    void UpdateLastActiveTime();

    // Begins a session for another account, where the kit manages the sessions by itself.
    void RestartSessionIfNecessary();
    // From now on notes regularly that the player is still there.
    void StartLastActiveTimeUpdater();

protected:
    void Initialize() override;

private:
    void OnPause(bool isPaused);
    void OnSlept(TimeSpan slept);
    void GoOn();
    bool TakeOverPendingEvent();
    void ForgetSession();

    Inject<ZandorraSettings> _settings{this};
    Inject<CoreStorage> _core{this};
    Inject<KitFiles> _files{this};
    Inject<INtpTimer> _clock{this};
    Inject<UpdateManager> _updates{this};
    Inject<AnalyticsManager> _analytics{this};

    bool _isStarted = false; // a session of this run, not just one that the last run left open
    bool _isPaused = false;
    bool _hasUpdater = false;
};

}
