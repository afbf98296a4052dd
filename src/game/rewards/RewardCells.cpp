/*
 * Turns a list of rewards into cells that fit a given room. SetItems clones the sleeping template
 * once for each reward, lets the clone fill itself from the reward's kind, and then asks the
 * virtual Arrange for places and scale: a grid by default, a row or column in a line. What Arrange
 * returns becomes the size that the layout around it sees. The build functions at the end give
 * each kind of view its own template, and leave out pack parts where they aren't wanted.
 */
#include "game/rewards/RewardCells.h"

#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "framework/log/Log.h"
#include "game/rewards/RewardKind.h"
#include "ui/widgets/FittedGrid.h"

namespace Game {

using namespace Placement;

// The places of one picture to five, from the back to the front.
static const std::array<std::vector<Place>, 5> heaps{{
    {Size(170, 170)},
    {Centre(-34, 16).Sized(132, 132).Turned(8), Centre(34, -12).Sized(132, 132).Turned(-6)},
    {Centre(0, 30).Sized(118, 118), Centre(-42, -16).Sized(118, 118).Turned(10),
        Centre(42, -16).Sized(118, 118).Turned(-10)},
    {Centre(0, 40).Sized(100, 100), Centre(-50, 12).Sized(104, 104).Turned(8),
        Centre(50, 12).Sized(104, 104).Turned(-8), Centre(0, -24).Sized(110, 110)},
    {Centre(-30, 42).Sized(94, 94), Centre(30, 42).Sized(94, 94), Centre(-56, 2).Sized(98, 98).Turned(6),
        Centre(56, 2).Sized(98, 98).Turned(-6), Centre(0, -26).Sized(106, 106)},
}};

// --- RewardCellView

void RewardCellView::Show(const Reward& reward)
{
    _reward = reward;
    const ItemDefinition& item = reward.Item;
    // Needs a known kind; SetItems leaves out rewards without one.
    const RewardKind& kind = *RewardKind::Of(item.Template);

    Ref<Sprite> picture = Assets::Load<Sprite>(kind.GetPicture(*_game, item.Template));
    // The count must be from 1 to 5: for any other, at() throws.
    const auto& heap = heaps.at(size_t(kind.CountPictures(*_game, item) - 1));
    for (size_t i = 0; i < heaps.size(); ++i)
        SetActive(pictures[i], i < heap.size());
    for (size_t i = 0; i < heap.size(); ++i) {
        pictures[i]->SetSprite(picture);
        heap[i].ApplyTo(*RectOf(*pictures[i]));
    }

    std::string shine = kind.Glow ? kind.Glow(*_game, item.Template) : "";
    SetActive(glow, !shine.empty());
    if (!shine.empty())
        glow->SetSprite(Assets::Load<Sprite>(shine));

    std::string amount = kind.GetWords(*_game, item);
    // A reward whose amount isn't fixed shows both ends, joined by a hyphen.
    if (reward.MaxAmount > item.Amount)
        amount += "-" + kind.GetWords(*_game, {item.Template, reward.MaxAmount});
    words->SetText(amount);

    ShowContent(kind);
    // The reward is read at the tap, not now, so the button explains what the cell holds by then.
    if (kind.Explain)
        Object()->GetOrAdd<Button>()->CLICKED.Add(
            this, [this, &kind] { kind.Explain(*_game, _reward.Item.Template, Object()); });
}

void RewardCellView::ShowContent(const RewardKind& kind)
{
    // Cells of a line have no pack parts at all. Those of a tooltip have the texts but no
    // packInfo.
    if (!packStars)
        return;
    PackContent content = kind.Content ? kind.Content(*_game, _reward.Item.Template) : PackContent();
    packStars->SetText(content.WriteStars());
    packCount->SetText(content.WriteCount());
    if (packInfo)
        packInfo->SetActive(kind.Content != nullptr);
}

// --- RewardCellsView

void RewardCellsView::SetItems(const Rewards& rewards)
{
    for (const Ref<RewardCellView>& old : std::exchange(_cells, {}))
        Destroy(old->Object());
    _items = rewards;
    for (const Reward& reward : rewards) {
        // A reward that is skipped stays in _items, so its indexes needn't match those of _cells.
        if (!RewardKind::Of(reward.Item.Template)) {
            Log::Warning(LogChannel::Game, "No cell can show {}", reward.Item.ToString());
            continue;
        }
        _cells.push_back(Clone(cell, Object()));
        _cells.back()->Show(reward);
    }
    // The room is kept from the first call, since SetSize below replaces it with what the cells
    // take. Otherwise a few rewards now would leave too little room for many later.
    if (!_room)
        _room = RectOf(*this)->Size();
    _size = Arrange(*_room);
    RectOf(*this)->SetSize(_size);
    MarkForRebuild(RectOf(*this));
}

Vec2 RewardCellsView::Arrange(const Vec2& room)
{
    FittedGrid grid(_cells.size(), RectOf(*cell)->Size(), room, 1.3f);
    // PopUp lets the cells grow to this scale.
    _scale = grid.Scale();
    for (size_t i = 0; i < _cells.size(); ++i) {
        RectOf(*_cells[i])->SetAnchoredPosition(grid.PlaceOf(i));
        RectOf(*_cells[i])->SetLocalScale(Vec3(_scale));
    }
    return grid.Size();
}

LayoutSize RewardCellsView::WishedSize(Axis axis) const
{
    float size = _size[int(axis)];
    return {size, size};
}

// Widens each cell to hold its words, then compares two ways to place them all at one scale: as a
// column or as a row. The row is the default and is only ever shrunk, not enlarged.
Vec2 RewardLineView::Arrange(const Vec2& room)
{
    constexpr float gap = 22;
    // Starts at -gap because n cells have only n - 1 gaps between them. The 1 keeps the division
    // below valid when there are no cells.
    float width = -gap, widest = 1;
    for (const Ref<RewardCellView>& shown : Cells()) {
        const ItemDefinition& item = shown->Content().Item;
        if (item.Amount == 1 && RewardKind::Of(item.Template)->Name)
            shown->words->SetText(""); // the picture says it
        // The text must be final by now, as its width decides that of the cell.
        float words = WishedSizeOf(*shown->words->Object(), Axis::X).preferred;
        RectOf(*shown)->SetSizeDelta(Axis::X, RectOf(*cell)->Size().x + words);
        width += RectOf(*shown)->Size().x + gap;
        widest = std::max(widest, RectOf(*shown)->Size().x);
    }
    float height = RectOf(*cell)->Size().y, count = float(Cells().size());
    // Three cells of 160 by 84 in a room of 170 by 140: a column fits at min(1.06, 0.56) = 0.56, a
    // row 524 wide only at 0.32, so they are stacked.
    float stacked = std::min(room.x / widest, room.y / (height * count));
    if (stacked < 1 && stacked > room.x / width) {
        float y = (count - 1) / 2;
        for (const Ref<RewardCellView>& shown : Cells()) {
            // Lines up the left edges: where the widest is 160, a cell of 120 moves to x = -20,
            // and both begin at -80.
            float x = (RectOf(*shown)->Size().x - widest) / 2; // their pictures stand below each other
            RectOf(*shown)->SetAnchoredPosition({x * stacked, height * stacked * y--});
            RectOf(*shown)->SetLocalScale(Vec3(stacked));
        }
        return {widest * stacked, room.y};
    }

    // From here x is the left edge of the next cell, before scaling. Two cells of 200 make a width
    // of 422, so x starts at -211 and their centres lie at -111 and 111.
    float scale = width > room.x ? room.x / width : 1, x = -width / 2;
    for (const Ref<RewardCellView>& shown : Cells()) {
        float own = RectOf(*shown)->Size().x;
        RectOf(*shown)->SetAnchoredPosition({(x + own / 2) * scale, 0});
        RectOf(*shown)->SetLocalScale(Vec3(scale));
        x += own + gap;
    }
    // Without cells the width is still -22, hence the lower limit of 0.
    return {std::max(width * scale, 0.f), room.y};
}

Routine RewardCellsView::PopUp()
{
    // Up to four cells follow each other at 0.12 seconds; ten share the half second at 0.05 each.
    // _cells has to stay unchanged until the routine ends, as the loop keeps its place in it
    // across the waits.
    constexpr double seconds = 0.5; // between the first and the last
    for (const Ref<RewardCellView>& shown : _cells)
        shown->GetTransform()->SetLocalScale({});
    for (const Ref<RewardCellView>& shown : _cells) {
        Tween::Scale(shown, _scale, 0.35f).With(Ease::OutBack);
        co_await Seconds(std::min(0.12, seconds / double(_cells.size())));
    }
    co_await Seconds(0.3);
}

// --- How they look

// What a cell tells of a pack.
enum class Details { None, Content, All };

// Returns the texts that lie on the ground.
static std::vector<Part<Text>> BuildHeap(Build& b, const Place& place, Details details = Details::All)
{
    std::vector<Part<Text>> texts;
    b.Box("heap", place, [&] {
        b.Image("glow", Size(230, 230)).Hidden();
        // One picture for each place in the largest heap, since Show goes through all of them and
        // hides those it doesn't need.
        b.Repeat(int(heaps.size()), [&] { b.Image("pictures", Fill(), "icon_money"); });
        if (details == Details::None)
            return;
        b.Caption("packStars", Bottom(2).Sized(160, 40), 32);
        texts.push_back(b.Caption("packCount", Corner(Edge::Right, Edge::Top, -40, -14).Sized(100, 44), 36));
        if (details == Details::All)
            b.Panel("packInfo", Corner(Edge::Left, Edge::Top, -20, -12).Sized(42, 42),
                {.color = Theme::azure, .corners = Theme::round},
                [&] { b.Caption("packMark", Fill(), 32, "?")->SetColor(Colors::white); });
    });
    return texts;
}

static std::vector<Part<Text>> BuildCells(
    Build& b, const Plate& plate, float pictureScale, Details details = Details::All)
{
    // Filled by the callbacks through a reference, so they have to run before this function
    // returns.
    std::vector<Part<Text>> texts;
    b.Sleeping<RewardCellView>("cell", Size(250, 300), [&] {
        b.Panel("plate", Fill(), plate, [&] {
            texts = BuildHeap(b, Top(24).Sized(170, 170).Scaled(pictureScale), details);
            texts.push_back(b.Caption("words", Bottom(24).Sized(206, 70), Theme::buttonSize));
        });
    });
    return texts;
}

static void BuildStanding(Build& b)
{
    b.Sleeping<RewardCellView>("cell", Size(296, 560), [&] {
        b.Panel("plate", Fill(), Theme::clear); // a finger may also land between the two
        BuildHeap(b, Centre(0, 152).Sized(170, 170).Scaled(1.4f));
        b.Panel("tag", Centre(0, -112).Sized(280, 130), {.color = Theme::cream, .corners = 32, .shadow = 8},
            [&] { b.Caption("words", Size(250, 110), 92); });
    });
}

static void BuildLine(Build& b)
{
    b.Sleeping<RewardCellView>("cell", Size(100, 84), [&] {
        // The heap keeps the 170 units for which its places are laid out and is scaled as a whole:
        // 170 * 0.47 is about 80, which fits the height of 84.
        BuildHeap(b, Left(-38).Sized(170, 170).Scaled(0.47f), Details::None);
        b.Caption("words", Left(104).Sized(130, 70), 56);
    });
}

void AddRewardCells(Views& views)
{
    views.Add<RewardCellsView>([](Build& b) { BuildCells(b, Theme::row, 1); });
    views.Add<BareRewardCellsView>([](Build& b) { BuildCells(b, Theme::clear, 1.25f); });
    views.Add<TooltipRewardCellsView>([](Build& b) { BuildCells(b, Theme::clear, 1.25f, Details::Content); });
    views.Add<PaperRewardCellsView>([](Build& b) {
        // Only the amount and the count of a pack are returned and turn dark; the stars, which lie
        // on the picture, keep their look.
        for (Part<Text>& text : BuildCells(b, Theme::clear, 1.25f)) {
            text->SetColor(Theme::ink);
            text->SetShadow(0);
        }
    });
    views.Add<StandingRewardCellsView>(BuildStanding);
    views.Add<RewardLineView>(BuildLine);
}

}
