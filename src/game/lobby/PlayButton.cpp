/*
 * Shows the play button in the look that fits its mode and state, and hands presses and releases
 * to the button's manager. That manager holds both values; the view remembers neither. On a change
 * the mediator reads them anew and has the view redraw itself, while the hint, the sparks, the
 * arrow and the hold ring are separate effects with their own events. The builder names its
 * objects as the view's slots are named, so the two have to change together.
 */
#include "game/lobby/PlayButton.h"

#include "app/kit/FeatureManager.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "engine/ui/QuickTaps.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/Sparks.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

using namespace Placement;

// --- PlayButtonView

namespace {

// Darkens a colour for a pressed button. The alpha is set last, so the result is opaque whatever
// the multiplication does to it.
constexpr Color busy(const Color& color)
{
    return (color * 0.88f).WithAlpha(1);
}

struct Look {
    PlayButtonMode mode;
    PlayButtonState state;
    Color color;
    Slot<CanvasGroup> PlayButtonView::*face;
};
// There is one row for each pair of mode and state. Show() changes the colour and the faces only
// when it finds a matching row, so a new mode or state without one would leave the button with its
// former look.
const Look looks[] = {
    {PlayButtonMode::Normal, PlayButtonState::None, Theme::orange, &PlayButtonView::roll},
    {PlayButtonMode::Normal, PlayButtonState::Pressed, busy(Theme::orange), &PlayButtonView::roll},
    {PlayButtonMode::Normal, PlayButtonState::Auto, Theme::coral, &PlayButtonView::stop},
    {PlayButtonMode::Free, PlayButtonState::None, Theme::grape, &PlayButtonView::free},
    {PlayButtonMode::Free, PlayButtonState::Pressed, busy(Theme::grape), &PlayButtonView::free},
    {PlayButtonMode::Free, PlayButtonState::Auto, Theme::grape, &PlayButtonView::stop},
};

}

void PlayButtonView::Show(PlayButtonMode mode, PlayButtonState state)
{
    constexpr float seconds = 0.2f;
    bool isFree = mode == PlayButtonMode::Free;
    // In normal mode the button turns grey once it is in the Pressed state with no finger on it.
    // While the finger stays, it has the darker orange of the table instead.
    bool isLocked = state == PlayButtonState::Pressed && !button->IsPressed() && !isFree;
    Tween::Fade(shine, isFree ? 1 : 0, seconds);
    for (const Look& look : looks) {
        if (look.mode != mode || look.state != state)
            continue;
        Tween::Tint(button->targetGraphic, isLocked ? Theme::grey : look.color, seconds);
        for (auto face : {&PlayButtonView::roll, &PlayButtonView::stop, &PlayButtonView::free})
            Tween::Fade(this->*face, face == look.face ? 1 : 0, seconds);
    }

    // While the dice fall it can't be pressed, but a finger that is on it may go on holding it.
    button->targetGraphic->receivesTouches = state != PlayButtonState::Pressed;

    // The scale tween of the former state has to end first, or it would compete with the new one
    // for the same scale.
    Tween::KillAll(GetTransform());
    if (state == PlayButtonState::None)
        Tween::Scale(this, 1.03f, 0.9f).With(Ease::InOutSine).BackAndForth();
    else
        Tween::Scale(this, 1, seconds);
}

void PlayButtonView::ShowHint(bool isShown)
{
    SetActive(hint, isShown);
    // The word moves up by 14 to make room for the hint and returns to the middle without it. The
    // builder places it at the same 14.
    RectOf(*word)->SetAnchoredPosition(Axis::Y, isShown ? 14 : 0);
}

void PlayButtonView::ShowHold(bool isHeld)
{
    // Letting go before the 0.8 seconds are over ends the fill here, so the sparks that wait for
    // its end don't fly.
    Tween::KillAll(ring);
    Tween::Fade(ring, isHeld ? 1 : 0, 0.1f);
    if (!isHeld)
        return;
    // An earlier hold may have left the ring partly run out, so each new one starts from a full
    // ring.
    ring->SetFillAmount(1);
    Tween::Fill(ring, 0, 0.8f).With(Ease::Linear).Then(this, [this] {
        ring->SetAlpha(0);
        ShowSparks();
    });
}

void PlayButtonView::ShowSparks()
{
    ScatterSparks(Object(), button->GetTransform()->Position(), 24, 2);
}

void PlayButtonView::TurnArrow()
{
    Tween::Spin(arrow, {0, 0, -180}, 1.2f).With(Ease::InOutBack);
}

// --- What it does

namespace {

class PlayButtonMediator : public Mediator<PlayButtonView> {
    void Bind() override
    {
        _view->button->PRESSED.Add(this, &PlayButtonMediator::Press);
        // Redraws even if the manager's state stays the same, because the colour also depends on
        // whether a finger is on the button.
        _view->button->RELEASED.Add(this, [this] {
            _manager->Release();
            Show();
        });

        _manager->CHANGE_STATE.Add(this, [this](PlayButtonState) { Show(); });
        _manager->CHANGE_MODE.Add(this, &PlayButtonMediator::OnModeChanged);
        _manager->ANIMATE_START_AUTO_MODE.Add(this, &PlayButtonMediator::OnHold);
        _play->PLAY_START.Add(this, &PlayButtonMediator::OnPlayStart);
        _states->CHANGE_STATE.Add(this, &PlayButtonMediator::OnBoardStateChanged);
        _features->STATE_CHANGED.Add(this, &PlayButtonMediator::OnFeatureOpened);
        Show();
    }

    void Press()
    {
        if (_queue->HaveActiveShowingQueue())
            return;
        if (_states->Current() == GameState::Idle)
            _ui->TellClick("LobbyHud_City"); // analytics really call it so
        // The state has to be read before the manager's Press(), which may change it.
        if (_manager->CurrentState() == PlayButtonState::Auto)
            CatchQuickTaps(); // STOP may become ROLL at once
        _manager->Press();
    }

    void Show() { _view->Show(_manager->CurrentMode(), _manager->CurrentState()); }

    void OnModeChanged(PlayButtonMode mode)
    {
        Show();
        if (mode == PlayButtonMode::Free)
            _view->ShowSparks();
    }

    void OnHold(bool isHeld)
    {
        // Both values are ignored in Auto, so a ring that is still running when Auto begins isn't
        // cut short by a later false.
        if (_manager->CurrentState() != PlayButtonState::Auto)
            _view->ShowHold(isHeld);
    }

    void OnPlayStart()
    {
        if (_manager->CurrentState() != PlayButtonState::Auto)
            return;
        _view->TurnArrow();
        if (_manager->CurrentMode() == PlayButtonMode::Free)
            _view->ShowSparks();
    }

    void OnBoardStateChanged(GameState state)
    {
        if (state == GameState::Init)
            _view->ShowHint(_features->IsFeatureAvailable(FeatureType::AutoPlay) == FeatureStatus::Available);
    }

    void OnFeatureOpened(FeatureType feature)
    {
        if (feature == FeatureType::AutoPlay)
            _view->ShowHint(true);
    }

    Inject<GamePlayButtonManager> _manager{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<FeatureManager> _features{this};
    Inject<GameUIManager> _ui{this};
    Inject<WindowsQueueManager> _queue{this};
};

}

// --- How it looks

static void BuildPlayButton(Build& b)
{
    constexpr Vec2 size{440, 230};
    b.Lie(Bottom(222).Sized(size.x, size.y));
    auto shine = b.Group("shine", Size(860, 860), [&] { // the nearest cells stay clear
        b.Glow("glow", Fill(), Theme::light.WithAlpha(0.7f));
        b.Rays("rays", Fill());
    });
    shine->alpha = 0;
    // At 860 by 860 the shine reaches far beyond the button, and would otherwise take touches
    // meant for what lies around it.
    shine->blocksTouches = false;
    b.Button("button", Fill(), Theme::mainButton, [&] {
        b.Group("roll", Fill(), [&] {
            b.Caption("word", Centre(0, 14).Sized(400, 130), 110, "ROLL");
            b.Caption("hint", Bottom(12).Sized(380, 44), Theme::smallSize, "AUTO_START");
        });
        auto stop = b.Group("stop", Fill(), [&] {
            b.Box("arrow", Centre(-140, 0).Sized(100, 100),
                [&] { b.Caption("sign", Fill(), 110)->SetText("↻"); });
            b.Caption("caption", Centre(50, 0).Sized(260, 130), 90, "AUTO_STOP");
        });
        auto free = b.Group("free", Fill(), [&] { b.Caption("caption", Fill(), 110, "FREE"); });
        stop->alpha = free->alpha = 0;
    });

    constexpr float width = 14;
    // The ring reaches 14 beyond the button on each side, which makes it 468 by 258. The hole is
    // the button's own 440 by 230 with corners of 40, and the outer corners are 40 + 14 = 54, so
    // the band is equally wide all round.
    auto ring = b.Panel("ring", Stretch(-width, -width, -width, -width),
        {.color = Colors::white.WithAlpha(0), .corners = 40 + width});
    ring->SetFill(FillMethod::Radial);
    ring->SetHole(Rect::Between(-size / 2.f, size / 2.f), 40);
    // The ring lies over the whole button and would otherwise catch its touches.
    ring->receivesTouches = false;
}

void AddPlayButton(ModuleManager& modules)
{
    modules.Add<PlayButtonMediator>();
    Views::Get().Add<PlayButtonView>(BuildPlayButton);
}

}
