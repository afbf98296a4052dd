/*
 * Lists the journal's records in a window, newest first, or a picture with a text if there are
 * none. Opening the window also counts as reading: once the rows are made, both unread counters of
 * the journal are reset.
 */
#include "game/journal/JournalPopup.h"

#include "game/journal/GameJournalManager.h"
#include "game/journal/JournalRow.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class JournalPopupView : public Component {
public:
    SLOT(ScrollView, list);
    SLOT(LayoutRect, empty);
    TEMPLATE(JournalRow, row);
};

class JournalPopupMediator : public WindowMediator<JournalPopupView, JournalPopupData> {
    void Bind() override
    {
        ShowRecords();
        _journal->ResetUnreadMessagesInSession();
        _journal->ResetUnreadMessages(); // which tells the badge to count again
    }

    void ShowRecords()
    {
        List<JournalRecord> records = _journal->GetRecords();
        // Descending by time of creation. Because the sort is stable, records with equal times
        // keep the order in which the journal gave them.
        std::ranges::stable_sort(
            records, std::greater(), [](const JournalRecord& record) { return record->CreatedAt; });
        SetActive(_view->empty, records.empty());

        std::vector<Ref<JournalRow>> rows;
        for (const JournalRecord& record : records) {
            rows.push_back(Clone(_view->row, _view->list->content->Object()));
            rows.back()->Show(JournalHelper::ToInfo(record));
        }
        // The rows are collected first so that one call introduces them together, instead of one
        // routine for each row.
        Start(JournalRow::Introduce(rows));
    }

    Inject<GameJournalManager> _journal{this};
};

void BuildJournalPopup(Build& b)
{
    b.Window(Size(980, 1520), [&] {
        b.Title("WINDOW_EVENT_LOG_TITLE");
        b.CloseButton();
        b.Scroll("list", Stretch(40, 110, 40, 40));
        b.Box("empty", Size(800, 400), [&] {
            b.Image("picture", Top().Sized(260, 260), "icon_journal");
            b.Text("words", Bottom(20).Sized(800, 80), Theme::textSize, "WINDOW_EVENT_LOG_EMPTY");
        });
        // The template lies outside the scroll list and sleeps; ShowRecords puts its clones into
        // the list's content.
        b.Sleeping<JournalRow>("row", Size(900, 190), Theme::row, [&] { JournalRow::Build(b); });
    });
}

}

void AddJournalPopup(ModuleManager& modules)
{
    modules.AddWindow<JournalPopupMediator>(BuildJournalPopup);
}

}
