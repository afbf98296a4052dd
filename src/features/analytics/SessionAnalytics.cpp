/*
 * Measures the steps of the start and reports the player's state, tracking consent and memory use.
 * Changes of the app's and the board's state call BeginStep, which closes the previous step and
 * queues it. Flush sends the queues once the Zandorra kit is ready, and until then they wait.
 * TellSession sends a snapshot of the player when the board initializes, after a long pause and at
 * midnight. The handlers share the time of the pause and the flag that the game has been seen, so
 * the order in which they are updated matters.
 */
#include "features/analytics/SessionAnalytics.h"

#include "app/helpers/MemoryTools.h"
#include "app/services/GameTimerManager.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "base/Time.h"
#include "engine/platform/App.h"
#include "features/analytics/BackOffice.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameDiceStats.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/items/InventoryManager.h"
#include "sdk/analytics/SessionManager.h"
#include "sdk/core/CoreService.h"
#include "sdk/shop/history/RfmService.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// A state without a row doesn't begin a step, so the step before it keeps running and its time
// includes that state.
static constexpr std::pair<AppState, const char*> appSteps[] = {
    {AppState::ATT, "ATT"},
    {AppState::Zandorra, "INIT_ZANDORRA"},
    {AppState::ConnectServer, "CONNECT_SERVER"},
    {AppState::ConnectServices, "CONNECT_SERVICES"},
    {AppState::Restart, "RESTART"},
    {AppState::RequirementUpdate, "REQUIREMENTS_UPDATE"},
    {AppState::Maintenance, "MAINTENANCE"},
    {AppState::ConnectionError, "CONNECTION_ERROR"},
    {AppState::SettingsUpdate, "SETTINGS_UPDATE"},
    {AppState::ChangeAccount, "CHANGE_ACCOUNT"},
};

void SessionAnalytics::Initialize()
{
    Manager::Initialize();
    _appStates->CHANGE_STATE.Add(this, [this](AppState state) {
        for (const auto& [known, name] : appSteps) {
            if (known == state)
                BeginStep(name);
        }
    });
    _states->CHANGE_STATE.Add(this, &SessionAnalytics::OnBoardStateChanged);
    // Sends what has gathered so far. The result isn't looked at, as Flush asks the kit itself.
    _zandorra->INITED.Add(this, [this](bool) { Flush(); });
    App::PAUSE.Add(this, &SessionAnalytics::OnPause);
    App::LOW_MEMORY.Add(this, &SessionAnalytics::TellMemory);
    App::TRACKING_ANSWERED.Add(this, [this](int32_t status) {
        // The answer may come before the kit is ready, so it is queued like the steps; if the kit
        // is ready, Flush sends it right away.
        _consents.push_back({.Status = status});
        Flush();
    });
    // The kit hears first that the player is back.
    _sessions->STARTED.Add(this, [this](const String&) {
        // Relies on OnPause running later, as it clears the time of the pause. With
        // interSessionTime at 30, a pause of 40 seconds sends a report and one of 20 doesn't.
        // Without a pause before, as on the first start, nothing is sent here.
        if (_pausedAt && Time::RealSinceStart() - *_pausedAt > _core->Data().interSessionTime)
            TellSession();
    });
    ScheduleMidnight();
}

void SessionAnalytics::OnBoardStateChanged(GameState state)
{
    if (state == GameState::Load)
        BeginStep("GAME_LOAD");
    else if (state == GameState::Init)
        BeginStep("GAME_INIT");
    else if (state.Any(GameState::Show, GameState::City))
        BeginStep({});
    // Has to follow the calls above: BeginStep does nothing once this is set, so setting it
    // earlier would lose the last step.
    _isGameSeen |= state.Any(GameState::Show, GameState::Idle, GameState::City);

    if (state != GameState::Init)
        return;
    TellSession();
    if (auto stats = _diceStats->GetSegmentationParams(); !stats.empty())
        _backOffice->Send(DiceStatsEvent{.DiceStats = stats});
}

void SessionAnalytics::OnPause(bool isPaused)
{
    double now = Time::RealSinceStart();
    // Pauses within one step add up. Pausing at 100 and returning at 130 adds 30, and a return
    // without a known pause adds 0.
    if (!isPaused)
        _stepPause += now - _pausedAt.value_or(now);
    _pausedAt = isPaused ? std::optional(now) : std::nullopt;
}

// --- The start

static int64_t ToMilliseconds(double seconds)
{
    // Cuts off fractions of a millisecond: 1.2345 seconds give 1234.
    return int64_t(seconds * 1000);
}

void SessionAnalytics::BeginStep(std::string_view name)
{
    if (_isGameSeen)
        return;
    double now = Time::Now();
    // A step is recorded when the next one begins. Started at 2.5 and ended at 4.0, it gets a
    // StartTime of 2500 and a Time of 1500. Without a name there is no step to record.
    if (!_step.empty())
        _steps.push_back({.State = _step,
            .StartTime = ToMilliseconds(_stepStart),
            .Time = ToMilliseconds(now - _stepStart),
            .PauseTime = ToMilliseconds(_stepPause)});
    // This is a view, not a copy, so names must outlive the step. The callers pass string
    // literals.
    _step = name;
    _stepStart = now;
    _stepPause = 0;
    Flush();
}

void SessionAnalytics::Flush()
{
    if (!_zandorra->IsInited())
        return;
    // The queue is emptied before the first event is sent, so a Flush that happens meanwhile can't
    // send the same steps again.
    for (const GameStateEvent& step : std::exchange(_steps, {}))
        _backOffice->Send(step);
    for (const AttStatusResultEvent& consent : std::exchange(_consents, {}))
        _backOffice->Send(consent);
}

// --- The player

void SessionAnalytics::ScheduleMidnight()
{
    constexpr int64_t day = 24 * 60 * 60;
    // The rest of the day is what remains after the seconds already gone: 82800 gone leave 3600.
    // Exactly at midnight it is a full day and not 0, so the timer doesn't fire again at once. The
    // timer runs once, hence the new one set inside it.
    _timers->ScheduleTimer(this, day - _clock->GetTime().dateTime.ToUnixSeconds() % day, [this] {
        TellSession();
        ScheduleMidnight();
    });
}

void SessionAnalytics::TellSession()
{
    if (!_kitCore->IsStarted())
        return Log::Warning(LogChannel::BackOfficeAnalytics,
            "[BackOfficeSessionStartAction.SendEvent] BackOffice is not initialized.");
    const GameState& state = _states->Current();
    // In these states the player's data may not be there, and below the board's state is
    // dereferenced without a check.
    if (!state || state.Any(GameState::None, GameState::Load, GameState::Dispose))
        return Log::Warning(LogChannel::BackOfficeAnalytics,
            "[BackOfficeSessionStartAction.SendEvent] current GameState is {} in forbidden list.",
            state.Name());
    SessionStartEvent event{.ShieldBalance = _play->GetState()->Shields->Current,
        .DiceBalance = _dices->Amount(),
        .MoneyBalance = _inventory->GetItemAmount(MoneyItem()),
        .Vibration = _settings->IsOn(Setting::Vibration),
        .Sound = _settings->IsOn(Setting::Sound),
        .Music = _settings->IsOn(Setting::Music)};
    if (auto payer = _rfm->GetResult()) {
        event.RFMID = payer->SegmentId;
        event.RFMCode = payer->RfmCode();
    }
    // Must come before sending: the event is passed by reference, and listeners add their fields
    // to it.
    SESSION_BEGINS.Invoke(event);
    _backOffice->Send(event);
}

void SessionAnalytics::TellMemory()
{
    std::string screen(_states->Current() ? _states->Current().Name() : _appStates->Current().Name());
    // Later names replace earlier ones: first the board's state, or the app's if there is none,
    // then the popup, then the window.
    for (WindowId id : {_windows->CurrentPopupId(), _windows->CurrentWindowId()}) {
        if (id != WindowId::Undefined)
            screen = NameOf(id);
    }
    _backOffice->Send(MemoryUsageEvent{.Time = int64_t(Time::Now()),
        .Screen = screen,
        .UsedRAM = MemoryTools::GetUsageMemory(),
        .FreeRAM = MemoryTools::GetAvailableMemory(),
        .GcRAM = MemoryTools::GetGcMemory()});
}

}
