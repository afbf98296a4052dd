/*
 * Runs the window in which a chest falls, bursts and throws out its prizes. The mediator settles
 * what there is to show, either by opening a chest that the player has or from the items it was
 * handed, and then plays one routine: fall, burst, fill the cells, throw them, offer to collect.
 * The cells must be filled before the throw, because that reads their places in the grid and bends
 * them into an arch.
 */
#include "game/rewards/OpenChestRewardWindow.h"

#include "app/audio/IAudioManager.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "game/items/GameChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/ChestView.h"
#include "game/rewards/CollectMediator.h"

namespace Game {

using namespace Placement;

namespace {

class OpenChestRewardWindowView : public Component {
public:
    SLOT(ChestView, chest);
    SLOT(RewardCellsView, rewards);
    TEMPLATE(Image, dot);
    SLOT(Confetti, confetti);
    SLOT(Button, collect);

    Routine ThrowOut();
};

// Lets each prize fly out of the chest. Golden dots stay where it has flown, unless they would cross the last
// row. Those in the middle fly highest.
Routine OpenChestRewardWindowView::ThrowOut()
{
    constexpr float arch = 140, larger = 1.2f; // than in a row on paper
    const auto& prizes = rewards->Cells();
    bool isOneRow =
        RectOf(*prizes.front())->AnchoredPosition().y == RectOf(*prizes.back())->AnchoredPosition().y;
    // A lone row bends three times as much: a prize at x = 250 rises by 140 - 420 * 0.25 = 35, one
    // in the middle by the full 140. With more rows the one at 250 still rises by 105.
    float bend = isOneRow ? 3 * arch : arch;
    Vec2 mouth(rewards->GetTransform()->ToLocal(chest->mouth->Position()));
    for (const Ref<RewardCellView>& prize : rewards->Cells()) {
        Vec2 place = RectOf(*prize)->AnchoredPosition();
        // Decided before the prize's own y is bent, and while the last cell, which moves last,
        // still lies in its grid place. Prizes above the last row get no dots.
        int32_t dots = place.y > RectOf(*rewards->Cells().back())->AnchoredPosition().y ? 0 : 9;
        float aside = place.x / 500;
        place.y += arch - bend * aside * aside;
        // Read before the cell shrinks to 0.1, for until then it holds the scale that the grid
        // gave it.
        Vec3 scale = prize->GetTransform()->LocalScale() * larger;
        RectOf(*prize)->SetAnchoredPosition(mouth);
        prize->GetTransform()->SetLocalScale(Vec3(0.1f));
        Tween::MoveAnchored(prize, place, 0.4f).With(Ease::OutBack);
        Tween::Scale(prize, scale, 0.4f).With(Ease::OutBack);
        // Makes seven dots, from 2/9 to 8/9 of the way, larger and later the further out they lie.
        for (int32_t i = 2; i < dots; ++i) {
            float way = float(i) / dots;
            Ref<Image> mark = Clone(dot, rewards->Object());
            mark->Object()->SetSiblingIndex(0);
            RectOf(*mark)->SetAnchoredPosition(Mix(mouth, place - Vec2(0, 190) * scale.y, way));
            mark->GetTransform()->SetLocalScale({});
            Tween::Scale(mark, 0.4f + 0.6f * way, 0.2f).After(0.25f * way);
        }
        co_await Seconds(0.12);
    }
    // Together with the 0.12 before it, this outlasts the 0.4 seconds of the last flight.
    co_await Seconds(0.3);
}

class OpenChestRewardWindowMediator
    : public CollectMediator<OpenChestRewardWindowView, OpenChestRewardWindowData> {
    void Bind() override
    {
        Rewards items = _data->Items;
        // A chest takes precedence over the items in the data.
        if (_data->Chest)
            items = _items->Owe(_chests->OpenChest(_data->Chest));
        if (items.empty())
            return Close();
        if (!HasToShow(items))
            return;
        const auto* chest = _chests->FindChest(_data->Chest);
        _view->chest->SetKind(chest ? chest->Animation : _data->Animation);
        _view->collect->CLICKED.Add(
            this, [this] { _audio->Play("sfx_safe_disappear", AudioClipChannel::Sound); });
        Start(Open(BestAbove(items)));
    }

    // Moves the best prize, which comes last, to the middle of the first row.
    static Rewards BestAbove(Rewards items)
    {
        // From a, b, c, d come c, d, b, a. Two rewards end up in their old order.
        std::ranges::reverse(items);
        if (items.size() > 1)
            std::swap(items[0], items[1]);
        return items;
    }

    Routine Open(Rewards items)
    {
        _audio->Play("sfx_safe_falls", AudioClipChannel::Sound);
        co_await _view->chest->Fall();
        _audio->Play("sfx_safe_jumps_opens", AudioClipChannel::Sound);
        _view->chest->Burst();
        SetActive(_view->confetti, true);
        _view->rewards->SetItems(items);
        _audio->Play("sfx_safe_reward_flying_out", AudioClipChannel::Sound);
        co_await _view->ThrowOut();
        OfferToCollect();
    }

    Inject<GameChestManager> _chests{this};
    Inject<GameItemsManager> _items{this};
    Inject<IAudioManager> _audio{this};
};

void BuildOpenChestRewardWindow(Build& b)
{
    b.Panel("scene", Fill(), {.color = Color::Hex(0x1f7c88), .top = Color::Hex(0x1a4658)});
    b.Box("safe", Fill(), [&] {
         b.Confetti("confetti").Hidden();
         b.Box("room", Upright(1080), [&] {
             b.Rays("rays", Centre(0, -270).Sized(2800, 2800), Theme::sea.WithAlpha(0.12f));
             b.Box("ground", Bottom(Tall(350, 460)).Sized(770, 700).Scaled(Tall(1, 1.15f)),
                 [&] { b.Use<ChestView>("chest"); });
             b.Use<BareRewardCellsView>("rewards", Centre(0, Tall(440, 530)).Sized(1000, Tall(560, 640)));
             b.Sleeping<Image>("dot", Size(40, 40))
                 ->SetPlate({.color = Mix(Theme::light, Colors::white, 0.35f), .corners = Theme::round});
             BuildCollectButton(b);
         });
     }).With<SafeArea>();
}

}

void AddOpenChestRewardWindow(ModuleManager& modules)
{
    modules.AddWindow<OpenChestRewardWindowMediator>(BuildOpenChestRewardWindow);
}

}
