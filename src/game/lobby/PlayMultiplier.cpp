/*
 * Shows the current bet on a button, raises it on a click and tells about the new one in a bubble
 * that hides itself. The mediator redraws from the managers when the bet, the dice or the play
 * button's mode changes. A click doesn't update the view directly: a raised bet comes back as an
 * event of the multiplier manager. Whether the button is there at all and whether it can be
 * pressed are decided separately from its look.
 */
#include "game/lobby/PlayMultiplier.h"

#include "app/kit/FeatureManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/ITutorials.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/BoosterPill.h"
#include "ui/core/ToastManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

using namespace Placement;

// --- PlayMultiplierView

void PlayMultiplierView::SetMultiplier(int32_t multiplier, bool isMax, bool isFree)
{
    // Kept so that the mediator can tell whether the look still fits after the dice have changed.
    _isMax = isMax;
    factor->SetText(Format("×{0}", multiplier));
    Color color = isMax ? Theme::grape : Theme::azure;
    button->targetGraphic->SetColor(isFree ? Theme::grey : color);
    // The bubble keeps the colour of the bet even in free mode, when the button itself is grey.
    bubble->Object()->Get<Image>()->SetColor(color);
}

void PlayMultiplierView::ShowBubble(std::string_view text)
{
    words->SetText(text);
    Tween::KillAll(bubble);
    Tween::Fade(bubble, 1, 0.3f);
    // A routine left from an earlier bubble would hide the new text too soon. With a second call
    // after 1 second, the old one would have only 0.15 seconds to go.
    Stop(_hiding);
    _hiding = Start(HideBubble());
}

Tween PlayMultiplierView::FadeIn()
{
    SetActive(this, true);
    // The group is added if there is none, since the builder puts none on the root. Starting from
    // 0 lets the fade run its full way even if the view was visible before.
    Object()->GetOrAdd<CanvasGroup>()->SetAlpha(0);
    return Tween::Fade(Object(), 1, 0.8f);
}

Routine PlayMultiplierView::HideBubble()
{
    // The wait starts together with the fade-in of 0.3 seconds, so the text stands at full
    // strength for about 0.85 seconds.
    co_await RealSeconds(1.15);
    Tween::Fade(bubble, 0, 0.3f);
}

// --- What it does

namespace {

class PlayMultiplierMediator : public Mediator<PlayMultiplierView> {
    void Bind() override
    {
        _view->button->CLICKED.Add(this, &PlayMultiplierMediator::OnClick);
        _multiplier->CHANGE_STATE.Add(this, [this](int32_t, bool isAnimated) {
            // The redraw comes first, so the bubble already has the colour of the new bet when it
            // appears.
            Show();
            if (isAnimated)
                ShowBubble();
        });
        _dices->CHANGE_STATE.Add(this, &PlayMultiplierMediator::OnDicesChanged);
        _states->CHANGE_STATE.Add(this, &PlayMultiplierMediator::OnBoardStateChanged);
        _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
            if (feature == FeatureType::Multiplier)
                Appear();
        });
        _playButton->CHANGE_STATE.Add(this, [this](PlayButtonState) { Lock(); });
        _playButton->CHANGE_MODE.Add(this, [this](PlayButtonMode) { Show(); });
        Show();
        Lock();
    }

    void Show()
    {
        _view->SetMultiplier(_multiplier->CurrentMultiplier(), _multiplier->IsMaxMultiplier(),
            _playButton->CurrentMode() == PlayButtonMode::Free);
    }

    void ShowBubble()
    {
        _view->ShowBubble(_multiplier->IsMaxMultiplier() ? _texts->Get("MAX")
                                                         : Format("×{0}", _multiplier->CurrentMultiplier()));
    }

    // Shows the button anew, because more dice bring higher bets within reach.
    void OnDicesChanged()
    {
        // The dice don't alter the number on the button, only whether it is the highest in reach.
        // A bet of ×5 may stop being the highest when dice are won, and then the colour has to
        // change.
        if (_multiplier->IsMaxMultiplier() != _view->IsMaxMultiplier())
            Show();
    }

    void OnBoardStateChanged(GameState state)
    {
        if (state == GameState::Init)
            Appear();
    }

    // Shows the button when its tutorial has introduced it.
    void Appear()
    {
        bool isKnown = HasLearned(_tutorials.Get(), TutorialType::Multiplier);
        bool isOpen = _features->IsFeatureAvailable(FeatureType::Multiplier) == FeatureStatus::Available;
        // Both conditions must hold, so this can hide the button as well as show it.
        SetActive(_view, isKnown && isOpen);
    }

    void Lock() { _view->button->SetInteractable(_playButton->CurrentState() == PlayButtonState::None); }

    void OnClick()
    {
        if (_playButton->CurrentMode() == PlayButtonMode::Free)
            return _toasts->Show("BOOSTER_ROLL_NO_MULTIPLIER_CHANGE");
        // Success is judged by comparing the bet before and after. If it has changed, the
        // manager's event updates the view; if not, the bubble gives the click an answer.
        int32_t before = _multiplier->CurrentMultiplier();
        _multiplier->TryToIncreaseMultiplier();
        if (_multiplier->CurrentMultiplier() == before) // the player can't afford another one
            ShowBubble();
    }

    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GameStateManager> _states{this};
    Inject<FeatureManager> _features{this};
    Inject<ITutorials> _tutorials{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ToastManager> _toasts{this};
};

}

// --- How it looks

static void BuildPlayMultiplier(Build& b)
{
    // This stands at the same height as the play button, which is 440 wide. Between the centres
    // are 374, and half the widths take 220 and 130, which leaves a gap of 24.
    b.Lie(Bottom(222).Moved(374, 0).Sized(260, 190));
    b.Button("button", Fill(), Theme::goButton, [&] {
        b.Caption("factor", Top(20).Sized(230, 90), 84);
        b.Caption("caption", Bottom(10).Sized(230, 60), Theme::counterSize, "BET");
    });
    PutBooster<DiceMultiplierBooster>(b, Top(-50));
    Plate plate{.color = Theme::azure, .corners = 42, .shadow = 8};
    auto bubble = b.Panel(
        "bubble", Top(-104).Sized(200, 84), plate, [&] { b.Caption("words", Fill(), Theme::buttonSize); });
    bubble.With<CanvasGroup>([](CanvasGroup& group) { group.SetVisible(false); });
}

void AddPlayMultiplier(ModuleManager& modules)
{
    modules.Add<PlayMultiplierMediator>();
    Views::Get().Add<PlayMultiplierView>(BuildPlayMultiplier);
}

}
