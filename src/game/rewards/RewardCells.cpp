#include "game/rewards/RewardCells.h"

#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "framework/log/Log.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardKind.h"

namespace Game {

using namespace Placement;

static constexpr Vec2 cellSize{250, 300};

// The places of one picture to five, from the back to the front.
static const std::array<std::vector<Place>, 5> heaps{{
    {Size(170, 170)},
    {Centre(-34, 16).Sized(132, 132).Turned(8), Centre(34, -12).Sized(132, 132).Turned(-6)},
    {Centre(-42, 16).Sized(118, 118).Turned(10), Centre(42, 16).Sized(118, 118).Turned(-10),
        Centre(0, -16).Sized(124, 124)},
    {Centre(0, 40).Sized(100, 100), Centre(-50, 12).Sized(104, 104).Turned(8),
        Centre(50, 12).Sized(104, 104).Turned(-8), Centre(0, -24).Sized(110, 110)},
    {Centre(-30, 42).Sized(94, 94), Centre(30, 42).Sized(94, 94), Centre(-56, 2).Sized(98, 98).Turned(6),
        Centre(56, 2).Sized(98, 98).Turned(-6), Centre(0, -26).Sized(106, 106)},
}};

// --- RewardCellView

void RewardCellView::Show(const Reward& reward)
{
    _reward = reward;
    const Item& item = reward.Item.Template;
    const RewardKind* kind = FindRewardKind(GetItemType(item));

    std::string picture = "reward_unknown";
    if (kind)
        picture = kind->Picture ? kind->Picture(*_game, item) : ItemsHelper::PictureOf(kind->Type);
    const auto& heap = heaps[kind ? GetHeap() - 1 : 0];
    for (size_t i = 0; i < heaps.size(); ++i) {
        SetActive(pictures[i], i < heap.size());
        if (i >= heap.size())
            continue;
        pictures[i]->SetSprite(Assets::Load<Sprite>(picture));
        heap[i].ApplyTo(*RectOf(*pictures[i]));
    }
    words->SetText(GetWords());

    if (kind && kind->Explain)
        Object()->GetOrAdd<Button>()->CLICKED.Add(
            this, [this, kind] { kind->Explain(*_game, _reward.Item.Template, Object()); });
}

std::string RewardCellView::GetWords() const
{
    constexpr int32_t digits = 5;
    const auto& [item, maxAmount, credit] = _reward;
    const RewardKind* kind = FindRewardKind(GetItemType(item.Template));
    if (!kind)
        return {};
    if (maxAmount > item.Amount)
        return Format(
            "{0}-{1}", PriceFormat::Format(item.Amount, digits), PriceFormat::Format(maxAmount, digits));
    if (!kind->Name)
        return PriceFormat::Format(item.Amount, digits);
    return item.Amount > 1 ? Format("×{0}", item.Amount) : _game->Get<LocalizationManager>()->Get(kind->Name);
}

int32_t RewardCellView::GetHeap() const
{
    const ItemDefinition& item = _reward.Item;
    const RewardKind& kind = *FindRewardKind(GetItemType(item.Template));
    if (!kind.Income)
        return int32_t(std::clamp<int64_t>(item.Amount, 1, 3));
    auto income = _game->Get<GameItemsManager>()->Convert({{kind.Income(), 1}});
    if (income.empty() || income[0].Amount < 1)
        return 1;
    return 1 +
           int32_t(std::ranges::upper_bound(kind.Heaps, item.Amount / income[0].Amount) - kind.Heaps.begin());
}

// --- RewardCellsView

void RewardCellsView::SetItems(const Rewards& rewards)
{
    for (const Ref<RewardCellView>& old : std::exchange(_cells, {}))
        Destroy(old->Object());
    _items = rewards;
    for (const Reward& reward : rewards) {
        ItemType type = GetItemType(reward.Item.Template);
        if (reward.Item.Template && !FindRewardKind(type)) {
            Log::Warning(LogChannel::Game, "No cell can show {}", reward.Item.ToString());
            continue;
        }
        _cells.push_back(Clone(cell, Object()));
        _cells.back()->Show(reward);
    }
    Arrange();
}

// Tries all numbers of columns for the one with the largest cells.
void RewardCellsView::Arrange()
{
    constexpr float largest = 1.3f;
    if (!_room)
        _room = RectOf(*this)->Size();
    auto count = int32_t(_cells.size());
    auto sizeOf = [&](int32_t columns) {
        int32_t rows = (count + columns - 1) / columns;
        return Vec2(columns, rows) * (cellSize + Theme::gap) - Theme::gap;
    };
    int32_t columns = 1;
    _scale = 0;
    for (int32_t tried = 1; tried <= count; ++tried) {
        Vec2 room = *_room / sizeOf(tried);
        float scale = std::min({room.x, room.y, largest});
        if (scale > _scale) {
            _scale = scale;
            columns = tried;
        }
    }

    _size = _cells.empty() ? Vec2(0) : sizeOf(columns) * _scale;
    RectOf(*this)->SetSize(_size);
    MarkForRebuild(RectOf(*this));
    Vec2 step = (cellSize + Theme::gap) * _scale;
    for (int32_t i = 0; i < count; ++i) {
        int32_t row = i / columns, inRow = std::min(columns, count - row * columns);
        Vec2 place((float(i % columns) - float(inRow - 1) / 2) * step.x,
            (_size.y - cellSize.y * _scale) / 2 - float(row) * step.y);
        RectOf(*_cells[size_t(i)])->SetAnchoredPosition(place);
        RectOf(*_cells[size_t(i)])->SetLocalScale(Vec3(_scale));
    }
}

LayoutSize RewardCellsView::WishedSize(Axis axis) const
{
    float size = _size[int(axis)];
    return {size, size};
}

Routine RewardCellsView::PopUp()
{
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

static void BuildCells(Build& b, const Plate& plate, float pictureScale)
{
    b.Sleeping<RewardCellView>("cell", Size(cellSize.x, cellSize.y), [&] {
        b.Panel("plate", Fill(), plate, [&] {
            b.Box("heap", Top(24).Sized(170, 170).Scaled(pictureScale),
                [&] { b.Repeat(int(heaps.size()), [&] { b.Image("pictures", Fill(), "icon_money"); }); });
            b.Caption("words", Bottom(24).Sized(206, 70), Theme::buttonSize);
        });
    });
}

void AddRewardCells(Views& views)
{
    views.Add<RewardCellsView>([](Build& b) { BuildCells(b, Theme::row, 1); });
    views.Add<BareRewardCellsView>([](Build& b) { BuildCells(b, Theme::clear, 1.25f); });
}

}
