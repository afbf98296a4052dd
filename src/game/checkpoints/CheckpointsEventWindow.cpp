#include "game/checkpoints/CheckpointsEventWindow.h"

#include "app/helpers/PriceFormat.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/motion/Tween.h"
#include "game/checkpoints/CheckpointsEventInfoPopup.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardsTooltip.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/TimedMediator.h"

namespace Game {

using namespace Placement;

namespace {

constexpr int32_t mostSteps = 6;

// A sign on the pole. The one that comes next is the largest.
struct CheckpointItemView : Component {
    SLOT(Text, points);
    SLOT(Image, sign);
    SLOT(RewardCellsView, rewards);
    SLOT(Image, completed);
};

class CheckpointsEventWindowView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, timer);
    SLOT(Button, info);
    SLOT(Button, mainPrize);
    SLOT(Text, mainPoints);
    SLOT(LayoutRect, more); // stands for the steps for which the pole has no room
    SLOT(Image, won);
    SLOT(Image, pole);
    SLOT(Image, way); // the part of the way that the player has done
    SLOT(Image, point);
    SLOT(Image, tent);
    TEMPLATE(CheckpointItemView, step);
};

class CheckpointsEventWindowMediator
    : public TimedMediator<CheckpointsEventWindowView, CheckpointsEventWindowData> {
    void Bind() override
    {
        const auto* visual = _checkPoints->GetVisualConfig();
        const auto& checkPoints = _checkPoints->GetCheckPoints();
        if (!visual || checkPoints.empty())
            return Close();
        _view->title->SetText(_texts->Get(visual->Name));
        _view->point->SetSprite(Assets::Load<Sprite>(visual->ObjectPrefab));
        _view->tent->SetSprite(Assets::Load<Sprite>(visual->Icon));
        _view->mainPoints->SetText(PriceFormat::Format(checkPoints.back().AggregatedPoints, 7));
        SetActive(_view->won, _checkPoints->IsCompleted());
        _view->info->CLICKED.Add(this, [this] { _windows->Open(CheckpointsEventInfoPopupData{}); });
        _view->mainPrize->CLICKED.Add(this, [this] {
            if (auto tooltip =
                    _tooltips->ShowTooltip<RewardsTooltipView>({.Target = _view->mainPrize->Object()}))
                tooltip->SetItems(_items->ToRewards(_checkPoints->GetCheckPoints().back().RewardItems));
        });
        _event = _checkPoints->GetState()->MilestoneRootKey;
        ShowTimeUntil(_checkPoints->GetEnd());
        ShowSteps();
    }

    void OnSecond() override
    {
        if (!_checkPoints->IsActive(_event))
            return Close();
        TimedMediator::OnSecond();
    }

    // Shows the last step that the player has reached, and those that come next. The main prize has its own
    // place.
    void ShowSteps()
    {
        const auto& checkPoints = _checkPoints->GetCheckPoints();
        int32_t taken = _checkPoints->GetState()->CheckPointsTaken.Count();
        int32_t end = checkPoints.Count() - 1;
        int32_t first = std::clamp(taken - 1, 0, std::max(end - mostSteps, 0));
        int32_t count = std::min(end - first, mostSteps);
        SetActive(_view->more, first + count < end);

        const float height = RectOf(*_view->pole)->Height();
        CheckPointStretch stretch = _checkPoints->GetStretch(_checkPoints->GetState()->ProgressCounter);
        int64_t next = stretch.Next ? stretch.Next - checkPoints.data() : checkPoints.Count();
        float part = std::min((float(next - first) + stretch.Part()) / float(std::max(count, 1)), 1.f);
        _view->way->SetFillAmount(0);
        Tween::Fill(_view->way, part, 0.8f);
        Tween::MoveAnchored(_view->point, Axis::Y, part * height, 0.8f);
        float side = SideOf(std::min<int64_t>(next - first, count - 1));
        RectOf(*_view->point)->SetAnchoredPosition(Axis::X, -110 * side);

        for (int32_t i = 0; i < count; ++i) {
            Ref<CheckpointItemView> step = Clone(_view->step, _view->pole->Object());
            RectOf(*step)->SetAnchoredPosition({0, height * float(i + 1) / float(count)});
            RectOf(*step->sign)->SetAnchoredPosition(Axis::X, 280 * SideOf(i));
            Show(*step, checkPoints[size_t(first + i)], first + i - next).After(0.06f * float(i));
        }
    }

    static float SideOf(int64_t step) { return step % 2 ? 1 : -1; }

    Tween Show(CheckpointItemView& step, const Profile::MilestoneCheckPointDto& checkPoint, int64_t ahead)
    {
        step.points->SetText(PriceFormat::Format(checkPoint.AggregatedPoints, 5));
        SetActive(step.completed, ahead < 0);
        if (ahead >= 0)
            step.rewards->SetItems(_items->ToRewards(checkPoint.RewardItems));
        if (ahead != 0)
            step.sign->SetPlate(Theme::glass);
        step.sign->GetTransform()->SetLocalScale({});
        return Tween::Scale(step.sign, ahead == 0 ? 1.2f : 1, 0.3f).With(Ease::OutBack);
    }

    String _event; // the event that the window shows

    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameTooltipsManager> _tooltips{this};
};

// --- A pole on a fairground, with the main prize on top

void BuildGround(Build& b)
{
    constexpr Color grass = Color::Hex(0xaedb92), farGrass = (grass * 0.92f).WithAlpha(1);
    auto addHill = [&](float x, float y, const Color& color) {
        b.Panel("hill", Bottom().Moved(x, y - 900).Sized(900, 900).Scaled(2.6f, 0.8f),
            {.color = color, .corners = Theme::round});
    };
    // Continues the pole on tall screens.
    b.Panel("post", Centre(0, -980).Sized(46, 640), {.color = Theme::cream});
    b.Image("wheel", Bottom(255).Moved(410, 0).Sized(240, 240), "fair_wheel");
    for (float side : {-1.f, 1.f}) // wide windows show both sides
        addHill(side * 1950, 420, farGrass);
    addHill(500, 390, farGrass);
    addHill(-350, 350, grass);
    b.Image("tent", Bottom(70).Moved(-380, 0).Sized(260, 260), "event_fair");
}

void BuildStep(Build& b)
{
    b.Panel("mark", Size(124, 64), {.color = Theme::azure, .corners = 32, .edge = 8, .shadow = 4},
        [&] { b.Caption("points", Centre(0, 3).Sized(108, 50), 40); });
    b.Panel("sign", Size(330, 120), Theme::row, [&] {
        b.Use<RewardLineView>("rewards", Size(290, 90));
        b.Image("completed", Size(80, 80), "icon_check");
    });
}

void BuildCheckpointsEventWindow(Build& b)
{
    b.Page(Color::Hex(0xd9f0ee), Color::Hex(0x6db6d8), [&] {
        b.Rays("light", Top(-800).Sized(2600, 2600), Colors::white.WithAlpha(0.16f));
        BuildGround(b);
        b.Title({}, Theme::coral);
        b.InfoButton();
        b.CloseButton();
        BuildTimer(b, Top(96));
        b.Box("room", Upright(980), [&] {
            b.Panel("pole", Stretch(467, 680, 467, 230), {.color = Theme::cream, .corners = 23, .shadow = 8},
                [&] {
                    b.Panel("way", Fill(), {.color = Theme::amber, .corners = 23})
                        ->SetFill(FillMethod::Vertical);
                    b.Sleeping<CheckpointItemView>(
                        "step", On(Edge::Bottom).Sized(0, 0), [&] { BuildStep(b); });
                    b.Image("point", On(Edge::Bottom).Sized(130, 130), "event_object_balloon");
                });
            b.Button("mainPrize", Top(200).Sized(420, 420), Theme::clear, [&] {
                b.Glow("glow", Size(700, 700), Theme::light.WithAlpha(0.7f));
                b.Image("prize", Top(10).Sized(320, 320), "icon_reward");
                b.Image("won", Top(190).Moved(130, 0).Sized(130, 130), "icon_check");
                b.Box("more", Bottom(-18).Sized(14, 58), [&] {
                    for (float y : {0.f, 22.f, 44.f})
                        b.Panel("dot", Bottom(y).Sized(14, 14), {.color = Theme::cream, .corners = 7});
                });
                b.Panel("goal", Bottom(50).Sized(220, 80),
                    {.color = Theme::coral, .corners = 40, .edge = 10, .shadow = 6},
                    [&] { b.Caption("mainPoints", Centre(0, 4).Sized(200, 60), 52); });
            });
        });
    });
}

}

void AddCheckpointsEventWindow(ModuleManager& modules)
{
    modules.AddWindow<CheckpointsEventWindowMediator>(BuildCheckpointsEventWindow);
}

}
