/*
 * Fills a column beside the board with buttons and slides, scrolls and removes them. The mediator
 * starts a fill: it empties the column and invokes FILL, whose listeners call AddItem, which comes
 * back here through MakePlace and Insert. Insert raises ADDED, and the mediator then binds modules
 * to the new view. Each view sits in a place of its own in the list, so the place keeps the room
 * while the view slides sideways within it.
 */
#include "game/lobby/HudItemsContainer.h"

#include "app/states/AppStateManager.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/board/BoardFeatures.h"
#include "game/board/GameStateManager.h"
#include "ui/windows/ModuleContainer.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

using namespace Placement;

constexpr float slideSeconds = 0.3f;
// Both the place in the list and the root of the view have this size; change them together, or the
// view no longer fits its place.
constexpr Vec2 itemSize{180, 190};

// --- What is in it

Ref<SceneObject> HudItemsContainerView::MakePlace()
{
    auto place = SceneObject::Create("place", list->content->Object())->Add<LayoutRect>();
    place->SetSize(itemSize);
    return place->Object();
}

void HudItemsContainerView::Insert(const Item& item)
{
    // Finds the first item that isn't lower. With 1, 3, 5 in the column, a new 3 gets index 1 and
    // stands above the older 3; a 7 finds none and goes to the end.
    auto next =
        std::ranges::find_if(_items, [&](const Item& other) { return other.priority >= item.priority; });
    item.place->SetSiblingIndex(int32_t(next - _items.begin()));
    _items.insert(next, item);
    // Starts outside, so that Move has a way to go. In a hidden column its target is hiddenX too,
    // and the button waits there for the next Show.
    RectOf(*item.view)->SetAnchoredPosition(Axis::X, hiddenX);
    Move(item, slideSeconds);
    ADDED.Invoke(*item.view);
}

void HudItemsContainerView::DeleteItem(const Ref<BaseHudItemView>& view)
{
    constexpr float seconds = 0.2f;
    auto item = std::ranges::find(_items, view, &Item::view);
    if (item == _items.end())
        return;
    // Taken out before the erase, which invalidates the iterator.
    Ref<SceneObject> place = item->place;
    // Leaves the list before its animation ends, so a second call for the same view returns early
    // and later slides pass it by.
    _items.erase(item);
    Tween::Scale(view, 0, seconds);
    // Only the height shrinks, which lets the buttons below close the gap gradually. The place is
    // destroyed after the same 0.2 seconds.
    Tween::Resize(place, {itemSize.x, 0}, seconds);
    Destroy(place, seconds);
}

void HudItemsContainerView::Clear()
{
    for (const Item& item : std::exchange(_items, {}))
        Destroy(item.place);
}

// --- How it slides

void HudItemsContainerView::Slide(bool isVisible, bool immediately)
{
    _isVisible = isVisible;
    // A pass that is still under way would start the same views again, even after an immediate
    // slide has put them in place.
    Stop(_slide);
    if (!immediately) {
        _slide = Start(SlideOneByOne());
        return;
    }
    for (const Item& item : _items)
        Move(item, 0);
}

// The buttons start 0.05 seconds apart: of five, the last starts after about 0.2 seconds and
// arrives after about 0.5.
Routine HudItemsContainerView::SlideOneByOne()
{
    // A copy, because buttons may be added or deleted during the waits, which would invalidate the
    // iteration.
    auto items = _items;
    for (const Item& item : items) {
        // The copy can outlive a deleted button's view.
        if (item.view)
            Move(item, slideSeconds);
        co_await Seconds(0.05);
    }
}

void HudItemsContainerView::Move(const Item& item, float seconds) const
{
    // Ends an opposite slide first, or two tweens would pull at the same position.
    Tween::KillAll(item.view->GetTransform());
    Tween::MoveAnchored(item.view, Axis::X, _isVisible ? 0 : hiddenX, seconds);
}

// --- How it scrolls

void HudItemsContainerView::OnCreate()
{
    up->CLICKED.Add(this, [this] { Tween::Scroll(list, {0, 1}, 0.5f); });
    down->CLICKED.Add(this, [this] { Tween::Scroll(list, {0, 0}, 0.5f); });
}

// Where there is nothing to scroll, touches reach the board between the buttons.
void HudItemsContainerView::OnLateUpdate()
{
    bool scrolls = _isVisible && list->content->Height() > RectOf(*list)->Height();
    float position = list->Position().y;
    list->Object()->Get<Graphic>()->receivesTouches = scrolls;
    // The arrows vanish a little before the ends, at 0.98 for the top and 0.02 for the bottom, so
    // a position that isn't exactly 1 or 0 leaves none behind.
    up->Object()->SetActive(scrolls && position < 0.98f);
    down->Object()->SetActive(scrolls && position > 0.02f);
}

// --- When it is filled

namespace {

class HudItemsContainerMediator : public Mediator<HudItemsContainerView> {
    void Bind() override
    {
        _view->ADDED.Add(this,
            [this](BaseHudItemView& item) { item.Object()->GetOrAdd<ModuleContainer>()->Bind(*_modules); });
        _states->CHANGE_STATE.Add(this, [this](GameState state) {
            if (state == GameState::Show)
                Fill();
        });
        // The only service here that may be absent; the column then fills on the board's state
        // alone.
        if (_tutorials)
            _tutorials->TUTORIAL_FINISHED.Add(this, [this](TutorialType tutorial) {
                if (tutorial == TutorialType::Main)
                    Fill();
            });
        _appStates->CHANGE_STATE.Add(this, [this](AppState state) {
            if (state != AppState::Lobby && state != AppState::OfflineGame)
                _view->Clear();
        });
    }

    void Fill()
    {
        // The listeners add all their buttons anew, so what is left from the last fill would
        // appear twice.
        _view->Clear();
        _view->FILL.Invoke();
    }

    Inject<ModuleManager> _modules{this};
    Inject<GameStateManager> _states{this};
    Inject<AppStateManager> _appStates{this};
    Inject<ITutorials> _tutorials{this};
};

}

// --- How it looks

static void BuildContainer(Build& b)
{
    b.Scroll("list", Fill());
    b.Button("up", Top(-56).Sized(110, 60), "▲", Theme::tab);
    b.Button("down", Bottom(-56).Sized(110, 60), "▼", Theme::tab);
}

static void BuildItem(Build& b)
{
    b.Lie(Size(itemSize.x, itemSize.y));
    b.Button("button", Size(136, 160), Theme::pictureButton, [&] {
        b.Image("icon", Top(10).Sized(92, 92), "icon_event");
        b.Caption("timer", Bottom(6).Sized(124, 38), Theme::smallSize);
        b.Badge("news").Hidden();
    });
}

void AddHudItemsContainer(ModuleManager& modules)
{
    modules.Add<HudItemsContainerMediator>();
    Views::Get().Add<HudItemsContainerView>(BuildContainer);
    Views::Get().Add<BaseHudItemView>("HudItem", BuildItem);
}

}
