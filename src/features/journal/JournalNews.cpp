/*
 * Slides a short notice in at the left when a journal record is added. JournalNews turns the
 * record into a line, waits for the windows queue and hands the line to a panel that it creates on
 * first use. The panel clones a row for each notice, stacks the rows by place and destroys each
 * one after its time.
 */
#include "features/journal/JournalNews.h"

#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "features/journal/JournalRow.h"
#include "framework/views/UILayers.h"
#include "game/queue/WindowsQueueManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

using namespace Placement;

class JournalNewsPanel : public Component {
public:
    TEMPLATE(JournalRow, row);

    // Puts the news into the first free place.
    void Show(const JournalItemInfo& info)
    {
        // A place falls free when Pass destroys its row. With three rows of which the second has
        // gone, the next notice takes index 1; the list grows only when no place is free.
        auto place = std::ranges::find(_rows, nullptr);
        if (place == _rows.end())
            place = _rows.insert(place, nullptr);
        *place = Clone(row, Object());
        (*place)->lossColor = "#ff0000"; // brighter, because there are only seconds to see it
        (*place)->Show(info);
        Start(JournalRow::Introduce({*place}));
        Start(Pass(RectOf(**place), float(place - _rows.begin())));
    }

private:
    static Routine Pass(Ref<LayoutRect> row, float place)
    {
        constexpr float away = -1000, seconds = 0.3f;
        // Starts beyond the left edge, as the row is 900 wide and begins at -1000. Place 2 lies
        // two row heights and two gaps below the first.
        row->SetAnchoredPosition({away, -place * (row->Height() + Theme::gap)});
        co_await Tween::MoveAnchored(row, Axis::X, 10, seconds);
        // With both moves of 0.3 seconds, a row is there for about 3.6 seconds.
        co_await Seconds(3);
        co_await Tween::MoveAnchored(row, Axis::X, away, seconds);
        Destroy(row->Object());
    }

    std::vector<Ref<JournalRow>> _rows;
};

void AddJournalNews(Views& views)
{
    views.Add<JournalNewsPanel>([](Build& b) {
        b.Lie(Corner(Edge::Left, Edge::Top, 0, 340).Sized(0, 0));
        // The notices lie over the game, and touches must go through to what is below.
        b.Root()->Add<CanvasGroup>()->blocksTouches = false;
        b.Sleeping<JournalRow>(
            "row", Corner(Edge::Left, Edge::Top).Sized(900, 190), Theme::row, [&] { JournalRow::Build(b); });
    });
}

// --- When it comes

void JournalNews::Initialize()
{
    Manager::Initialize();
    _journal->ADDED_RECORD.Add(
        this, [this](const JournalRecord& record) { Start(ShowSoon(JournalHelper::ToInfo(record))); });
}

// Takes the line by value, because it has to outlast the wait.
Routine JournalNews::ShowSoon(JournalItemInfo info)
{
    co_await _queue->Await(Peace::Glance);
    Show(info);
}

void JournalNews::Show(const JournalItemInfo& info)
{
    if (!_panel) {
        _panel = _layers->Show<JournalNewsPanel>(UILayer::NOTIFICATION);
        _panel->Object()->SetSiblingIndex(0); // below toasts, and below the frames of a wide window
        // Fills the template itself, before the panel makes its first clone from it.
        _modules->FillFields(*_panel->row);
    }
    _panel->Show(info);
}

}
