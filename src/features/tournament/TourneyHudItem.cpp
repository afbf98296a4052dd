/*
 * Keeps the lobby button of one tourney up to date. The place comes from its own request or from a
 * leaderboard that somebody else has loaded, the words from a tick each second. Info.Key holds the
 * tourney's id, and the data is looked up by it each time, because the tourney may be gone by
 * then.
 */
#include "features/tournament/TourneyHudItem.h"

#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Theme.h"
#include "features/tournament/TournamentWindow.h"
#include "features/tournament/TourneyPointsProcessor.h"
#include "framework/application/TimerManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void TourneyHudItem::Bind()
{
    // From here on the tourney has a button, so its waiting points may fly.
    _points->SetButton(Info.Key, _view);
    _points->SHOWN.Add(this, [this](const TourneyPointsProcessor::Points& points) {
        // The event comes for other tourneys, too. Landed points may have changed the place, so it
        // is asked for again.
        if (points.TourneyId == Info.Key)
            Start(AskForPlace());
    });
    _tourneys->ON_LEADERBOARD_RECEIVED.Add(this, [this](const TourneyLeaderboardInfo& board) {
        const auto* own = FindBy(board.Items, &LeaderboardItem::Member, _tourneys->GetOwnMember());
        if (board.TourneyId == Info.Key && own)
            ShowPlace(own->Place);
    });
    _tourneys->ON_SETTINGS_CHANGED.Add(this, &TourneyHudItem::ShowPicture);
    _timer->ONE_SECOND_TICK.Add(this, &TourneyHudItem::ShowTime);
    ShowTime();
    Start(AskForPlace());
}

void TourneyHudItem::ShowPicture()
{
    if (auto tourney = _tourneys->GetVisualInfo(Info.Key))
        _view->picture->SetSprite(Assets::Load<Sprite>(tourney->CustomData.IconBtnImage));
}

void TourneyHudItem::ShowTime()
{
    auto tourney = _tourneys->GetVisualInfo(Info.Key);
    // A tourney that can't be found any more reads as finished, like one that is over.
    bool isActive = tourney && _tourneys->GetState(tourney->Item) == TourneyState::Active;
    _view->SetWords(
        isActive ? _times->FormatShort(_tourneys->GetSecondsLeft(tourney->Item)) : _texts->Get("FINISHED"));
}

// Shows the place where other buttons have their news, but in another colour.
void TourneyHudItem::ShowPlace(int64_t place)
{
    _view->news->Show(int32_t(place));
    _view->news->Object()->Get<Image>()->SetColor(Theme::azure);
}

Routine TourneyHudItem::AskForPlace()
{
    auto tourney = _tourneys->GetVisualInfo(Info.Key);
    // Without an answer the button keeps the place it had.
    auto place = tourney ? co_await _tourneys->GetOwnPlace(tourney->Info) : std::nullopt;
    if (place)
        ShowPlace(*place);
}

void TourneyHudItem::OnClick()
{
    if (auto tourney = _tourneys->GetVisualInfo(Info.Key))
        _windows->Open(TournamentWindowData{.Tourney = *tourney});
}

}
