/*
 * Shows the journal as a scrolling list with the newest record first, or a picture and a text when
 * it is empty. Opening it marks everything as read. The list asks for rows as they are needed, and
 * the names of players are requested in batches, one for all rows that appear in the same frame.
 */
#include "features/journal/JournalPopup.h"

#include "base/Waits.h"
#include "engine/ui/InfiniteScroll.h"
#include "features/journal/GameJournalManager.h"
#include "features/journal/JournalRow.h"
#include "ui/widgets/CardOfRows.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

constexpr float highest = 1520;

class JournalPopupView : public Component {
public:
    SLOT(InfiniteScroll, list);
    SLOT(LayoutRect, empty);
    TEMPLATE(JournalRow, row);
};

class JournalPopupMediator : public WindowMediator<JournalPopupView, JournalPopupData> {
    void Bind() override
    {
        ShowRecords();
        // The session's mark has to move first, because ResetUnreadMessages then sets the badge
        // from it. In the other order the badge would keep its old count.
        _journal->ResetUnreadMessagesInSession();
        _journal->ResetUnreadMessages();
    }

    void ShowRecords()
    {
        // Works on a copy, so the indexes of the rows stay valid when a new record reaches the
        // manager while the popup is open.
        _records = _journal->GetRecords();
        std::ranges::stable_sort(
            _records, std::greater(), [](const JournalRecord& record) { return record->CreatedAt; });
        SetActive(_view->empty, _records.empty());
        FitCardToRows(*_view->list, *_view->row, _records.Count(), highest);
        // ShowRow is connected before the list is rebuilt, so that no request for a row is missed.
        _view->list->ROW_NEEDED.Add(this, &JournalPopupMediator::ShowRow);
        _view->list->RebuildContent(_records.Count());
    }

    void ShowRow(int32_t index)
    {
        Ref<JournalRow> row = _view->list->Take(_view->row);
        row->Show(JournalHelper::ToInfo(_records[index]));
        // Only the first row of a batch starts the routine, and later ones just join the list. Six
        // rows in one frame lead to one request.
        if (_unnamed.empty())
            Start(Introduce());
        _unnamed.push_back(row);
    }

    // Asks for the names of all players whose rows have come into view together.
    Routine Introduce()
    {
        co_await EndOfFrame();
        // Rows that have gone by the end of the frame are dropped. The exchange then empties the
        // list, so the next row starts a new batch.
        std::erase(_unnamed, nullptr);
        auto rows = std::exchange(_unnamed, {});
        if (!rows.empty())
            Start(JournalRow::Introduce(std::move(rows)));
    }

    List<JournalRecord> _records;
    std::vector<Ref<JournalRow>> _unnamed;

    Inject<GameJournalManager> _journal{this};
};

void BuildJournalPopup(Build& b)
{
    b.Window(Size(980, highest), [&] {
        b.Title("WINDOW_EVENT_LOG_TITLE");
        b.CloseButton();
        b.Scroll("list", Stretch(40, 110, 40, 40));
        b.Box("empty", Size(800, 400), [&] {
            b.Image("picture", Top().Sized(260, 260), "icon_journal");
            b.Text("words", Bottom(20).Sized(800, 80), Theme::textSize, "WINDOW_EVENT_LOG_EMPTY");
        });
        b.Sleeping<JournalRow>("row", Size(900, 190), Theme::row, [&] { JournalRow::Build(b); });
    });
}

}

void AddJournalPopup(ModuleManager& modules)
{
    modules.AddWindow<JournalPopupMediator>(BuildJournalPopup);
}

}
