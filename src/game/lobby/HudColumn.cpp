/*
 * Runs a column of HUD buttons that is sorted by priority, slides in and out, scrolls by whole
 * rows and can lift one golden button out of the list. `_items` holds the order, and `Arrange`
 * carries it over to the scene after an insertion or a new golden button. `OnLateUpdate` fits the
 * list to its content in each frame, and from that follow the arrow, the badge, the settling and
 * the touches. `_isVisible` steers both the slides and whether the column scrolls at all.
 */
#include "game/lobby/HudColumn.h"

#include "base/Time.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"

namespace Game {

using namespace Placement;

constexpr Vec2 itemSize{172, 148};
// The step from one button to the next. Pages and resting places are counted in it, so it has to
// match the spacing in the list.
const float rowHeight = itemSize.y + Theme::gap;

// --- HudItemView

void HudItemView::SetTitle(std::string_view text)
{
    _title = text;
    ShowTexts();
}

void HudItemView::SetWords(std::string_view text)
{
    _words = text;
    ShowTexts();
}

void HudItemView::ShowTexts()
{
    // A single text goes to the lower caption, whichever of the two it is: a title "A" without
    // words appears in `words`. With both, the picture shrinks to 0.72 to make room; with none, it
    // moves down into the free space.
    bool hasBoth = !_title.empty() && !_words.empty(), hasNone = _title.empty() && _words.empty();
    title->SetText(hasBoth ? _title : "");
    words->SetText(_words.empty() ? _title : _words);
    RectOf(*picture)->SetAnchoredPosition(Axis::Y, hasNone ? -27 : -8);
    RectOf(*picture)->SetLocalScale(Vec3(hasBoth ? 0.72f : 1));
}

// --- What is in the column

Ref<HudItemView> HudColumnView::Add(int32_t priority)
{
    auto item = Views::Make<HudItemView>(list->content->Object());
    item->priority = priority;
    // `lower_bound` inserts before equals: a new 3 among 1, 3, 3 lands at index 1, nearer to the
    // thumb than the older ones.
    _items.insert(std::ranges::lower_bound(_items, priority, {}, &HudItemView::priority), item);
    Arrange();
    // Starts outside and slides to where `_isVisible` puts it, so in a hidden column it stays
    // outside.
    item->body->SetAnchoredPosition(Axis::X, hiddenX);
    Slide(item, 0.3f);
    return item;
}

void HudColumnView::Remove(const Ref<HudItemView>& item)
{
    constexpr float seconds = 0.2f;
    // The manager asks both columns to remove a view, and the one that doesn't have it stops here.
    // `_golden` isn't touched, so a new golden button must be chosen before this call.
    if (std::erase(_items, item) == 0)
        return;
    Tween::Scale(item->body, 0, seconds);
    // Shrinking the height lets the neighbours close the gap smoothly; the object goes when both
    // tweens end.
    Tween::Resize(item, {itemSize.x, 0}, seconds);
    Destroy(item->Object(), seconds);
}

void HudColumnView::Clear()
{
    for (const Ref<HudItemView>& item : std::exchange(_items, {}))
        Destroy(item->Object());
}

void HudColumnView::SetGolden(const Ref<HudItemView>& golden)
{
    // Stays null unless the view is found in this column, so passing a button of the other column
    // clears it here.
    _golden = nullptr;
    for (const Ref<HudItemView>& item : _items) {
        item->SetGolden(item == golden);
        item->GetTransform()->SetLocalScale(Vec3(item == golden ? 1.25f : 1));
        if (item == golden)
            _golden = item;
    }
    Arrange();
}

void HudColumnView::Arrange()
{
    int32_t place = 0;
    for (const Ref<HudItemView>& item : _items) {
        bool isGolden = item == _golden;
        Ref<SceneObject> home = isGolden ? Object() : list->content->Object();
        if (item->Object()->Parent() != home)
            item->Object()->SetParent(home);
        // Only buttons in the list count up `place`. For a, golden, b the list gets a at 0 and b
        // at 1, while the golden one takes index 1 of the column, between arrow and list.
        item->Object()->SetSiblingIndex(isGolden ? 1 : place++); // below the arrow
    }
}

// --- How it slides

void HudColumnView::Show(bool isVisible, bool atOnce)
{
    _isVisible = isVisible;
    Stop(_slide);
    if (!atOnce) {
        _slide = Start(SlideOneByOne());
        return;
    }
    for (const Ref<HudItemView>& item : _items)
        Slide(item, 0);
}

Routine HudColumnView::SlideOneByOne()
{
    // Works on a copy, since buttons can come and go during the waits. One that was destroyed
    // meanwhile is skipped.
    auto items = _items;
    for (const Ref<HudItemView>& item : items) {
        if (item)
            Slide(item, 0.3f);
        co_await Seconds(0.05);
    }
}

void HudColumnView::Slide(const Ref<HudItemView>& item, float seconds) const
{
    // Ends a slide that still runs, or two tweens would pull at the same x.
    Tween::KillAll(item->body);
    Tween::MoveAnchored(item->body, Axis::X, _isVisible ? 0 : hiddenX, seconds);
}

// --- How it scrolls

void HudColumnView::OnCreate()
{
    arrow->CLICKED.Add(this, &HudColumnView::TurnPage);
}

// Returns the height of a page. Beside the golden button, which is larger, there is room for one less.
float HudColumnView::PageHeight() const
{
    return (_golden ? 2 : 3) * rowHeight;
}

// How far the list can scroll. `TurnPage` and `Settle` divide by it, so they need content that is
// higher than the list.
float HudColumnView::HiddenHeight() const
{
    return list->content->Height() - RectOf(*list)->Height();
}

bool HudColumnView::IsAtLastPage() const
{
    // 0 is the bottom and 1 the top. The margin accepts a list that stopped just short of the end.
    return list->Position().y > 0.98f;
}

void HudColumnView::TurnPage()
{
    // Turns a page into a share of the scroll range. With 7 rows, 3 seen and 4 hidden, a step is 3
    // / 4: from 0 to 0.75, then to 1 by the limit, then back to 0.
    float next = IsAtLastPage() ? 0 : std::min(1.f, list->Position().y + PageHeight() / HiddenHeight());
    Tween::Scroll(list, {0, next}, 0.5f);
}

// Moves the list on to where no button is cut, once the wheel or a finger has left it elsewhere.
void HudColumnView::Settle()
{
    constexpr double pause = 0.2;
    constexpr float slow = 200; // units in a second, with which it would still creep on for seconds
    float hidden = HiddenHeight(), scrolled = list->Position().y * hidden;
    // Notes the time only when the position differs from that of the last frame. A list can move
    // without a velocity, and then it counts as moving until 0.2 seconds after its last change.
    if (std::exchange(_scrolled, scrolled) != scrolled)
        _scrolledAt = Time::Now();
    float speed = std::abs(list->Velocity().y);
    bool isMoving = speed > 0 ? speed > slow : Time::Now() < _scrolledAt + pause;
    // Rounds to the nearest row: 1.4 rows go to 1, 1.6 to 2. The limit keeps the target within the
    // range when the last row isn't a full step.
    float wanted = std::min(std::round(scrolled / rowHeight) * rowHeight, hidden);
    if (list->IsDragged() || isMoving || std::abs(wanted - scrolled) < 1)
        return;
    list->StopMovement();
    // Counts the tween as a movement from its start, so that the next frame doesn't begin another
    // one.
    _scrolledAt = Time::Now();
    Tween::Scroll(list, {0, wanted / hidden}, float(pause));
}

// Returns whether a prize waits on another page than the one that is seen.
bool HudColumnView::HidesPrize() const
{
    Rect seen = RectOf(*list)->GetRect();
    return std::ranges::any_of(_items, [&](const Ref<HudItemView>& item) {
        // The golden button stands outside the list and is seen without scrolling.
        if (!item->hasPrize || item == _golden)
            return false;
        float height = list->GetTransform()->ToLocal(item->GetTransform()->Position()).y;
        return height < seen.Min().y || height > seen.Max().y;
    });
}

void HudColumnView::OnLateUpdate()
{
    // Must come before the rest, which relies on the new height. A short list is only as high as
    // its content.
    RectOf(*list)->SetSize({itemSize.x, std::min(PageHeight(), list->content->Height())});

    // The spare unit keeps rounding from turning a list that fits into one that scrolls. It also
    // makes sure that `Settle` has a hidden height to divide by.
    bool scrolls = _isVisible && list->content->Height() > PageHeight() + 1;
    if (scrolls)
        Settle();
    SetActive(arrow, scrolls);
    arrow->SetCaption(IsAtLastPage() ? "▼" : "▲");
    hiddenPrizes->Show(scrolls && HidesPrize() ? -1 : 0);
    // Where there is nothing to scroll, touches reach the board between the buttons.
    list->Object()->Get<Graphic>()->receivesTouches = scrolls;
}

// --- How it looks

static void BuildItem(Build& b)
{
    const Plate plate{.color = Theme::cream, .corners = 42, .edge = 10, .shadow = 8};
    b.Lie(Size(itemSize.x, itemSize.y));
    // The column lays out the root, so the slides move this inner box, whose place no layout sets.
    b.Box("body", Fill(), [&] {
        LobbyButtonView::BuildRays(b, 380);
        b.Button("button", Stretch(28, 0, 28, 0), plate, [&] {
            b.Image("frame", Fill()).Hidden();
            b.Image("picture", Top(8).Sized(84, 84), "icon_event");
            b.Caption("words", Bottom(4).Sized(108, 46), 38);
            b.Caption("title", Bottom(44).Sized(102, 34), Theme::smallSize);
            auto rewards = b.Use<RewardLineView>("rewards", Stretch(10, 30, 10, 12));
            rewards->cell->words->SetColor(Theme::ink);
            rewards->cell->words->SetShadow(0);
            SetActive(rewards, false);
            b.Badge("news").Hidden();
            Plate grape{.color = Theme::grape, .corners = Theme::round, .shadow = 6};
            b.Panel("ad", Corner(Edge::Right, Edge::Top, -18, -18).Sized(64, 64), grape, [&] {
                 b.Image("television", Size(44, 44), "icon_ad");
             }).Hidden();
        });
    });
}

static void BuildColumn(Build& b)
{
    Ref<Column> column = b.Root()->Add<Column>();
    column->SetSpacing(Theme::gap);
    column->SetChildAlignment(Alignment::LowerCenter);
    column->SetUsesScale(Axis::Y, true); // the golden one is larger
    // Has to stay the first child: `Arrange` puts the golden button at index 1, right after it.
    b.Button("arrow", Size(116, 90), Theme::tab, [&] {
         b.Caption("way", Fill(), Theme::buttonSize);
         b.Badge("hiddenPrizes").Hidden();
     }).Hidden();
    auto list = b.Scroll("list", Size(itemSize.x, 0));
    // Anchored at the bottom, so that the content grows upwards and scroll position 0 shows the
    // buttons by the thumb.
    Place{.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 0}}.Sized(0, 0).ApplyTo(*list->content);
    Ref<Column> items = list->content->Object()->Get<Column>();
    // Both paddings add up to one gap, so with that gap between them n buttons are n * `rowHeight`
    // high.
    items->SetPadding({.top = Theme::gap - 10, .bottom = 10});
    // Puts child 0 at the bottom, as the order of `_items` needs it.
    items->SetReversed(true);
}

void AddHudColumn(Views& views)
{
    views.Add<HudItemView>(BuildItem);
    views.Add<HudColumnView>(BuildColumn);
}

}
