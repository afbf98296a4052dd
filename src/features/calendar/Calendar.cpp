/*
 * Plugs the daily calendar into the game: its manager, analytics, window, lobby menu entry and
 * queue aggregator. The aggregator asks the manager whether a day is still uncollected and only
 * then adds the window, marked to start by itself. The menu entry and the aggregator refer to the
 * window by the same id.
 */
#include "features/calendar/Calendar.h"

#include "features/calendar/CalendarWindow.h"
#include "features/calendar/GameCalendarManager.h"
#include "game/lobby/LobbyMenus.h"
#include "game/queue/Aggregators.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

class CalendarAggregator : public BaseAggregator {
    void Aggregate() override
    {
        if (_calendar->HasUncollectedDay())
            AddWindow(CalendarWindowData{}).AutoStart = true;
    }

    Inject<GameCalendarManager> _calendar{this};
};

}

void InstallCalendar(IContext& game)
{
    game.Install<GameCalendarManager>();
    InstallCalendarAnalytics(game);
    AddCalendarWindow(*game.Get<ModuleManager>());
    game.Get<LobbyMenus>()->Add(LobbyMenuEntry{40, "icon_calendar", "MENU_CALENDAR", CalendarWindowData::Id(),
        FeatureType::Calendar, BubbleNotificationType::Calendar});
    game.Get<Aggregators>()->Add<CalendarAggregator>(CalendarWindowData::Id());
}

}
