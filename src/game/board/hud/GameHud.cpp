/*
 * Builds the strip at the top of the screen and switches its parts between board and city. Shields
 * and stars occupy the same place, and SwitchHudMode() fades one in while the other goes. The
 * shield row grows by cloning a template picture and is reused from then on.
 */
#include "game/board/hud/GameHud.h"

#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "framework/views/UILayers.h"

namespace Game {

using namespace Placement;

// --- HudShieldsView

void HudShieldsView::SetShields(int32_t count, int32_t capacity)
{
    constexpr float step = 28, single = 124;
    _count = count;
    _capacity = std::max(capacity, 0);
    // Clones are added but not destroyed. If the capacity falls from 5 to 3, the last two are
    // hidden and serve again when it rises.
    while (std::ssize(_shields) < _capacity)
        _shields.push_back(Clone(shield, Object(), Vec3(step * _shields.size(), 0, 0), true));
    for (int32_t i = 0; i < std::ssize(_shields); ++i) {
        _shields[i]->Object()->SetActive(i < _capacity);
        _shields[i]->SetAlpha(i < _count ? 1 : 0.25f);
    }
    // The first shield takes 124 and each further one 28, so a capacity of 3 gives 124 + 2 * 28 =
    // 180, the width given in BuildGameHud(). A capacity of 0 keeps the width of one.
    RectOf(*this)->SetSizeDelta(Axis::X, single + step * std::max(_capacity - 1, 0));
}

void HudShieldsView::AddShield(int32_t count)
{
    // With 4 of 5 shields, adding 3 gives 5.
    SetShields(std::min(_count + count, _capacity), _capacity);
}

// --- GameHudView

void GameHudView::SwitchHudMode(HudMode mode)
{
    auto show = [](const Component& panel, bool isShown) {
        Ref<CanvasGroup> group = panel.Object()->Get<CanvasGroup>();
        // Touches switch at once while the fade takes a quarter of a second, so the panel on its
        // way out doesn't catch touches meant for the other.
        group->blocksTouches = isShown;
        Tween::Fade(group, isShown ? 1 : 0, 0.25f);
    };
    show(*shields, mode == HudMode::Game);
    show(*stars, mode == HudMode::Meta);
}

void GameHudView::SetOverWindows(bool isOver, bool isClickable)
{
    Ref<Canvas> canvas = Object()->Get<Canvas>();
    canvas->overridesOrder = isOver;
    canvas->order = int32_t(UILayer::WINDOWS) + 1;
    // Touches are off only when the strip is over the windows and not clickable; back in its usual
    // order it takes them again.
    Object()->Get<Toucher>()->SetEnabled(!isOver || isClickable);
}

// --- How it looks

static void BuildGameHud(Build& b)
{
    b.Lie({.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .size = {0, 150}, .hasSize = true});
    b.Root()->Add<CanvasGroup>();
    b.Root()->Add<Toucher>();

    b.Button("experience", Corner(Edge::Left, Edge::Top, 28, 36).Sized(262, 84), Theme::pill, [&] {
        b.Progress("level", Right(20).Sized(160, 44));
        b.Image("icon", Left(8).Sized(72, 72), "icon_experience");
    });

    Place beside = Corner(Edge::Left, Edge::Top, 314, 36).Sized(180, 84);
    b.Panel("shields", beside, Theme::pill, [&] {
         b.Image("shield", Left(24).Sized(76, 76), "icon_shield");
     }).With<CanvasGroup>();
    b.Counter("stars", beside, "icon_star").With<CanvasGroup>([](CanvasGroup& group) {
        group.SetVisible(false);
    });

    b.Counter("money", Corner(Edge::Right, Edge::Top, 148, 36).Sized(300, 84), "icon_money",
        [&] { b.PlusButton("addMoney"); });
    b.Button("menu", Corner(Edge::Right, Edge::Top, 28, 28).Sized(100, 100), Theme::pictureButton, [&] {
        b.Caption("sign", Fill(), 72)->SetText("≡");
        b.Badge("news");
    });
}

void AddGameHud(ModuleManager& modules)
{
    Views::Get().Add<GameHudView>("GameHud", BuildGameHud);
}

}
