/*
 * Brings the journal into the game: its manager, the sliding news, the popup and a lobby menu
 * entry with a count. The aggregator opens the popup by itself when there are unread records.
 */
#include "features/journal/Journal.h"

#include "features/journal/GameJournalManager.h"
#include "features/journal/JournalNews.h"
#include "features/journal/JournalPopup.h"
#include "game/lobby/LobbyMenus.h"
#include "game/queue/Aggregators.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

class JournalAggregator : public BaseAggregator {
    void Aggregate() override
    {
        // Uses the stored mark, not the session's, which SetState moves to the newest record
        // whenever a list arrives.
        if (_journal->GetCountOfUnreadMessages() > 0)
            AddWindow(JournalPopupData{}).AutoStart = true;
    }

    Inject<GameJournalManager> _journal{this};
};

}

void InstallJournal(IContext& game)
{
    game.Install<GameJournalManager>();
    game.Install<JournalNews>();
    AddJournalNews(Views::Get());
    AddJournalPopup(*game.Get<ModuleManager>());
    game.Get<LobbyMenus>()->Add(LobbyMenuEntry{.Place = 60,
        .Picture = "icon_journal",
        .Caption = "MENU_JOURNAL",
        .Window = JournalPopupData::Id(),
        .News = BubbleNotificationType::Journal,
        .CountsNews = true});
    game.Get<Aggregators>()->Add<JournalAggregator>(JournalPopupData::Id());
}

}
