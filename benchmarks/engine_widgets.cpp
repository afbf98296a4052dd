/*
 * Measures scrolling through a list of 100,000 entries whose rows are filled on demand. A view
 * with a sleeping row template is registered and instantiated, and the list then asks for rows
 * through an event. Each timed pass turns the wheel once and steps one frame.
 */
#include "engine/Runtime.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/ui/InfiniteScroll.h"

#include <benchmark/benchmark.h>

using namespace Engine;
using namespace Placement;

namespace {

class FriendRow : public Component {
public:
    SLOT(Text, name);
    SLOT(Text, points);
};

class FriendsView : public Component {
public:
    SLOT(InfiniteScroll, list);
    TEMPLATE(FriendRow, row);
};

void BuildFriends(Build& b)
{
    // The names list, row, name and points repeat those of the fields declared above, while
    // picture and visit have no field.
    b.Scroll("list", Size(900, 1500), [&] {
        b.Sleeping<FriendRow>("row", Size(900, 150), Theme::row, [&] {
            b.Image("picture", Left(20).Sized(110, 110), "avatar_001");
            b.Caption("name", Left(150).Sized(350, 80));
            b.Caption("points", Left(510).Sized(150, 80));
            b.Button("visit", Right(20).Sized(200, 110), "GO");
        });
    });
}

}

// A frame without drawing. Some two rows come into view in each.
static void ThrowLongList(benchmark::State& state)
{
    Runtime runtime({.manual = true});
    Views::Get().Add<FriendsView>("Friends", BuildFriends);
    auto canvas = SceneObject::Create("canvas")->Add<Canvas>()->Object();
    auto view = Assets::Load<ViewTemplate>("Friends")->Instantiate<FriendsView>(canvas);
    // Added before RebuildContent, so that rows requested while the content is built find the
    // handler. It takes a row made from the template and writes the text and height for the given
    // index.
    view->list->ROW_NEEDED.Add(view, [&](int32_t index) {
        Ref<FriendRow> row = view->list->Take(view->row);
        row->name->SetText(fmt::format("Player {}", index));
        row->points->SetText(std::to_string(index * 7));
        // Heights repeat as 130, 150 and 170, so positions can't be had by multiplying the index
        // with one row height.
        RectOf(*row)->SetSize(Axis::Y, 130.f + 20 * static_cast<float>(index % 3));
    });
    view->list->isEndless = true;
    view->list->RebuildContent(100'000);
    for (auto _ : state) {
        PointerEvent wheel{.wheel = -3};
        view->list->OnWheel(wheel);
        runtime.Step(1 / 60.f);
    }
}
BENCHMARK(ThrowLongList)->Unit(benchmark::kMillisecond);
