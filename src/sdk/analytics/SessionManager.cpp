/*
 * Keeps one session in the core data: its id, the account it began with, its start and its last
 * activity. StartSession fills these in, and FinishSession makes an event of them and clears them.
 * Pause and sleep lead to GoOn, which replaces the session after too long a gap. _isStarted tells
 * that this object began the session, as opposed to one it found in the data.
 */
#include "sdk/analytics/SessionManager.h"

#include "base/SecureRandom.h"
#include "engine/platform/App.h"
#include "sdk/analytics/AnalyticsManager.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

// Earlier versions left the end of a session here until they knew whether it goes on.
static const KitFile pendingFile{
    .name = "zandorra/db/pendingSessionFinished", .password = &KitPasswords::Core};

void SessionManager::Initialize()
{
    Manager::Initialize();
    App::PAUSE.Add(this, &SessionManager::OnPause);
    App::SLEPT.Add(this, &SessionManager::OnSlept);
}

void SessionManager::StartSession()
{
    // A session that is still there is kept, so a caller that wants a new one has to call
    // FinishSession first.
    if (!_core->Data().current.sessionId.empty())
        return;
    _isStarted = true;
    _core->Change([now = _clock->GetCurrentUnixTimeInt()](CoreLocalData& data) {
        data.current.sessionId = fmt::format("{}-{}", now, NewGuid());
        data.sessionToken = data.current.token;
        data.sessionUserId = data.current.userId;
        data.sessionStartTime = data.lastActiveTime = now;
    });
    ZandorraDebug::LogDebug("ANALYTICS", "session {} starts", _core->Data().current.sessionId);
    STARTED.Invoke(_core->Data().current.sessionId);
}

void SessionManager::FinishSession()
{
    const CoreLocalData& data = _core->Data();
    if (data.current.sessionId.empty())
        return ZandorraDebug::LogDebug("ANALYTICS", "There is no data about any session");

    if (!TakeOverPendingEvent()) {
        CustomParams params;
        params.Put("Start", data.sessionStartTime);
        // A start at 1000 and a last activity at 1090 give 90. If both are equal, or the clock
        // went back, it is 1.
        params.Put("Duration", std::max(data.lastActiveTime - data.sessionStartTime, 1));
        params.mapTimestamp = {}; // the server expects null here
        _analytics->CreateAndSaveEvent(sessionFinishedEvent, params);
    }
    // This clears the times that the event is made from, so it has to come last.
    ForgetSession();
}

bool SessionManager::TakeOverPendingEvent()
{
    auto pending = _files->Read<AnalyticsEventData>(pendingFile);
    // Activity after the file was written makes its event outdated. FinishSession then makes a new
    // one from the present times.
    bool isOver = pending && _core->Data().lastActiveTime < 1; // else the session went on
    if (isOver)
        _analytics->SaveEvent(*pending);
    // The file goes in both cases, or the same end could be reported again later.
    if (pending)
        _files->Delete(pendingFile);
    return isOver;
}

void SessionManager::ForgetSession()
{
    _core->Change([](CoreLocalData& data) {
        data.current.sessionId = {};
        data.sessionToken = {};
        data.sessionUserId = 0;
        data.sessionStartTime = data.lastActiveTime = 0;
    });
}

void SessionManager::UpdateLastActiveTime()
{
    // With automatic sessions, time counts only while a session of this run is active and not
    // paused. Without them each call counts.
    if (!_settings->IsAutoSessionManagementEnabled || (_isStarted && !_isPaused))
        _core->Change([this](CoreLocalData& data) { data.lastActiveTime = _clock->GetCurrentUnixTimeInt(); });
}

void SessionManager::OnPause(bool isPaused)
{
    if (!_settings->IsAutoSessionManagementEnabled || !_isStarted)
        return;
    if (isPaused) {
        ZandorraDebug::LogDebug("ANALYTICS", "Pause current session");
        // This has to come before _isPaused is set, or UpdateLastActiveTime would do nothing.
        UpdateLastActiveTime();
    }
    _isPaused = isPaused;
    if (!isPaused)
        GoOn();
}

void SessionManager::OnSlept(TimeSpan slept)
{
    if (!_settings->IsAutoSessionManagementEnabled || !_isStarted)
        return;
    _core->Change([=, this](CoreLocalData& data) { // something may have counted as activity since
        // If it is 5000 now and the device slept for 600 seconds, the last activity was at 4400.
        data.lastActiveTime = int32_t(_clock->GetCurrentUnixTimeInt() - int64_t(slept.TotalSeconds()));
    });
    GoOn();
}

// Begins another session if the player was away for long.
void SessionManager::GoOn()
{
    const CoreLocalData& data = _core->Data();
    // With a last activity at 4400 and an interSessionTime of 300, the session still goes on at
    // 4700 and is replaced from 4701 on.
    if (data.lastActiveTime + data.interSessionTime < _clock->GetCurrentUnixTimeInt()) {
        FinishSession();
        StartSession();
    }
}

void SessionManager::RestartSessionIfNecessary()
{
    if (!_settings->IsAutoSessionManagementEnabled)
        return;
    // Has no effect on a session from an earlier run, as _isStarted is still false then. Its
    // duration so leaves out the time until now.
    UpdateLastActiveTime();
    FinishSession();
    StartSession();
}

void SessionManager::StartLastActiveTimeUpdater()
{
    int32_t interval = _settings->LastActiveTimeUpdateInterval;
    // The flag is set only if the settings allow the task, and it keeps further calls from adding
    // a second one.
    if (_settings->IsLastActiveTimeUpdateEnabled && interval >= 1 && !std::exchange(_hasUpdater, true))
        _updates->AddTask(this, interval, [this] { UpdateLastActiveTime(); });
}

}
