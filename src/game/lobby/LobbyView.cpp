#include "game/lobby/LobbyView.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "engine/ui/SafeArea.h"
#include "game/lobby/HudItems.h"

namespace Game {

using namespace Placement;

constexpr float belowCounters = 188; // keeps clear of the counters and the boosters below them

// --- How its parts come and go

static Tween Slide(const Ref<LayoutRect>& panel, float y, bool atOnce)
{
    Tween::KillAll(panel);
    return Tween::MoveAnchored(panel, Axis::Y, y, atOnce ? 0 : 0.5f);
}

// Moves a part in or out. Hidden buttons take no touches.
static Tween Slide(const Ref<CanvasGroup>& group, bool isShown, float hiddenY, bool atOnce)
{
    if (isShown)
        group->SetVisible(true);
    Tween slide = Slide(RectOf(*group), isShown ? 0 : hiddenY, atOnce);
    return isShown ? slide : slide.Then(group.Get(), [group] { group->SetVisible(false); });
}

Tween LobbyView::ShowHud(bool isShown, bool atOnce)
{
    return Slide(gameHud->Object()->Get<CanvasGroup>(), isShown, 400, atOnce);
}

Tween LobbyView::ShowMenu(bool isShown, bool atOnce)
{
    return Slide(bottom, isShown, -1000, atOnce);
}

Tween LobbyView::ShowTopCenter(bool isShown, bool atOnce)
{
    return Slide(topCenter, isShown ? -belowCounters : 1000, atOnce);
}

void LobbyView::ShowItems(bool isShown, bool atOnce)
{
    leftItems->Show(isShown, atOnce);
    rightItems->Show(isShown, atOnce);
}

void LobbyView::ShowAll(bool isShown)
{
    ShowHud(isShown);
    ShowTopCenter(isShown);
    ShowItems(isShown);
    ShowMenu(isShown);
}

bool LobbyView::IsSliding() const
{
    return Tween::AnyRunning(RectOf(*gameHud)) || Tween::AnyRunning(RectOf(*bottom));
}

Task<> LobbyView::SwitchToBoard()
{
    ShowHud(true); // a party in the city hides the HUD
    ShowItems(true);
    ShowTopCenter(true);
    co_await ShowMenu(true);
    co_await gameHud->SwitchHudMode(HudMode::Game);
}

void LobbyView::SwitchToCity()
{
    ShowMenu(false);
    ShowItems(false);
    ShowTopCenter(false);
    gameHud->SwitchHudMode(HudMode::Meta);
}

// Moves the parts to where the new size has room for them. A wide window has the menu and the dice in its
// corners, so that the board lies free between them.
void LobbyView::OnSizeChanged()
{
    constexpr float phone = 1080, menu = 1030;
    bool isWide = Screen::IsWide();
    Object()->Get<SafeArea>()->leastWidth = isWide ? menu + phone : 0;
    float room = std::max(RectOf(*this)->Width() - phone, menu);
    RectOf(*gameMenu)->SetAnchoredPosition(Axis::X, isWide ? -room / 2 : 0);
    dice->SetAnchoredPosition(isWide ? Vec2(room / 2, -194) : Vec2());
    RectOf(*checkPoints)->SetAnchoredPosition(Axis::Y, isWide ? 166 : 0);
}

// --- How it looks

static void BuildLobby(Build& b)
{
    b.Root()->Get<SafeArea>()->maxSize.x = 4600; // to the edges of all but the widest screens
    b.Box(
        "topCenter", Top(belowCounters).Sized(640, 112), [&] { b.Use<GameCheckPointsView>("checkPoints"); });
    for (auto [name, edge, hiddenX] :
        {std::tuple("leftItems", Edge::Left, -300.f), {"rightItems", Edge::Right, 300.f}}) {
        Place aboveDice = Corner(edge, Edge::Bottom, 0, 468).Sized(172, 800);
        b.Use<HudColumnView>(name, aboveDice)->hiddenX = hiddenX;
    }
    b.Group("bottom", Fill(), [&] {
        b.Box("dice", Fill(), [&] {
            b.Use<PlayButtonView>("playButton"); // its light lies behind the others
            b.Use<DiceProgressView>("diceProgress");
            b.Use<PlayMultiplierView>("multiplier");
        });
        b.Use<GameMenuView>("gameMenu");
    });
    b.Use<GameHudView>("gameHud");
}

void AddLobbyView(Views& views)
{
    views.Add<SafeArea, LobbyView>("LobbyView", BuildLobby);
}

}
