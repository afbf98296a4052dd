/*
 * Turns three moments of the calendar into analytics events: opening the window while a day is
 * uncollected, taking a day and reaching a checkpoint. The first comes from the windows manager,
 * the other two from answers of the server. Describe builds each event from the calendar's state
 * at that moment.
 */
#include "clients/profile/PlayerRecords.h"
#include "features/analytics/AnalyticsMetadataManager.h"
#include "features/analytics/AnswerAnalytics.h"
#include "features/analytics/BackOffice.h"
#include "features/calendar/Calendar.h"
#include "features/calendar/CalendarWindow.h"
#include "features/calendar/GameCalendarManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// Reports the days and checkpoints that are collected, and that the calendar opens when there is one.
class CalendarAnalytics : public Manager {
    void Initialize() override;
    CalendarEvent Describe(CalendarStatus status, const String& transactionId = {}) const;

    Inject<AnswerAnalytics> _answers{this};
    Inject<BackOffice> _backOffice{this};
    Inject<GameCalendarManager> _calendar{this};
    Inject<WindowsManager> _windows{this};
};

void CalendarAnalytics::Initialize()
{
    Manager::Initialize();
    // Without a back office there is nowhere to send to, so no handler is added and the lambdas
    // below may use the pointer unchecked.
    if (!_backOffice)
        return;
    _windows->OPEN.Add(this, [this](WindowId id, const AnyWindowData&) {
        if (id == CalendarWindowData::Id() && _calendar->HasUncollectedDay())
            _backOffice->SendAlways(Describe(CalendarStatus::Opened));
    });
    // The type of the answer tells a day from a checkpoint. The id taken from the request's
    // payload links the event to that transaction; the opening has none and leaves it empty.
    _answers->AFTER_MOVEMENTS.Add(this, [this](const RpcMove& move) {
        if (move.Answer.Is<Profile::CalendarDailyRewardResponse>())
            _backOffice->Send(Describe(CalendarStatus::DayCollected, IdOf(move.Payload)));
        if (move.Answer.Is<Profile::CalendarCheckPointResponse>())
            _backOffice->Send(Describe(CalendarStatus::CheckpointCollected, IdOf(move.Payload)));
    });
}

CalendarEvent CalendarAnalytics::Describe(CalendarStatus status, const String& transactionId) const
{
    // Dereferenced unchecked, so the calendar's state must exist before an event is described.
    const Profile::CalendarState& calendar = *_calendar->GetState();
    return {.Day = _calendar->GetCurrentDayNumber(),
        .CheckpointProgress = calendar.CheckPointsTaken.Count(),
        .CheckpointPoints = calendar.TargetScore,
        .InternalTransactionId = transactionId,
        .Status = status};
}

}

void InstallCalendarAnalytics(IContext& game)
{
    game.Install<CalendarAnalytics>();
}

}
