/*
 * Shows each notification as a row that slides in from the left, stays and slides out again. The
 * manager makes one panel at the first notification and keeps it for later ones. The panel stacks
 * the rows by place, and each row runs its own routine, which ends by destroying it.
 */
#include "game/journal/InternalNotifications.h"

#include "base/Waits.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "framework/context/Injector.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"
#include "game/journal/JournalRow.h"

namespace Game {

using namespace Placement;

class InternalNotificationsPanel : public Component {
public:
    TEMPLATE(JournalRow, row);

    // Each gets the first free place.
    void Show(const JournalItemInfo& info)
    {
        // Nothing here clears an entry: a place counts as free because the Ref to a destroyed row
        // compares equal to nullptr. With places 0 and 2 taken, the next row gets 1; with none
        // free, the list grows by one.
        auto place = std::ranges::find(_rows, nullptr);
        if (place == _rows.end())
            place = _rows.insert(place, nullptr);
        *place = Clone(row, Object());
        (*place)->Show(info);
        Start(JournalRow::Introduce({*place}));
        Start(Pass(RectOf(**place), float(place - _rows.begin())));
    }

private:
    static Routine Pass(Ref<LayoutRect> row, float place)
    {
        constexpr float away = -1000, seconds = 0.3f;
        row->SetAnchoredPosition({away, -place * (row->Height() + Theme::gap)});
        co_await Tween::MoveAnchored(row, Axis::X, 10, seconds);
        // A row holds its place for about 3.6 seconds: 0.3 to come in, 3 to be read and 0.3 to
        // leave.
        co_await Seconds(3);
        co_await Tween::MoveAnchored(row, Axis::X, away, seconds);
        Destroy(row->Object());
    }

    std::vector<Ref<JournalRow>> _rows;
};

void AddInternalNotifications(Views& views)
{
    views.Add<InternalNotificationsPanel>([](Build& b) {
        b.Lie(Corner(Edge::Left, Edge::Top, 0, 340).Sized(0, 0));
        b.Sleeping<JournalRow>(
            "row", Corner(Edge::Left, Edge::Top).Sized(900, 190), Theme::row, [&] { JournalRow::Build(b); });
    });
}

void InternalNotifications::Show(const JournalItemInfo& info)
{
    if (!_panel) {
        _panel = _layers->Show<InternalNotificationsPanel>(UILayer::NOTIFICATION);
        _panel->Object()->SetSiblingIndex(0); // below toasts, and below the frames of a wide window
        // The template row is injected once, before the panel's Show makes the first clone of it.
        _injector->Inject(*_panel->row);
    }
    _panel->Show(info);
}

}
