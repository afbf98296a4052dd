/*
 * Shows the stock of dice against its limit with the time to the next refill, or, while throws are
 * free, how long that lasts. Both displays fill the same plate, and a change of the play button's
 * mode fades one out and the other in. Changes of the stock redraw the amount and the refill text,
 * while a tick each second renews only the free time.
 */
#include "game/lobby/DiceProgress.h"

#include "app/helpers/PriceFormat.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "framework/application/TimerManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/lobby/BoosterPill.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

using namespace Placement;

// --- DiceProgressView

void DiceProgressView::CountTo(int64_t amount, int64_t limit)
{
    // Counts from the number on display to the new one in half a second. Each step stores what it
    // wrote in _shown, so a count that is interrupted goes on from there: if a count from 30 to 50
    // is stopped at 42, the next one starts at 42.
    constexpr int32_t maxDigits = 5;
    auto write = [this, limit](int64_t shown) {
        _shown = shown;
        // The colour follows the number on display, not the target, so it turns in the middle of a
        // count. With a limit of 100, 101 is in the leaf colour and 100 still in ink.
        this->amount->SetColor(shown > limit ? Theme::leaf : Theme::ink);
        this->amount->SetText(Format("{0}<size=70%>/{1}</size>", PriceFormat::Format(shown, maxDigits),
            PriceFormat::Format(limit, maxDigits)));
    };
    // The old count must end first, or both would write to the same text and to _shown.
    Tween::KillAll(this);
    Tween::Change<int64_t>(this, _shown, amount, 0.5f, write);
}

// --- What it shows

namespace {

class DiceProgressMediator : public Mediator<DiceProgressView> {
    void Bind() override
    {
        _dices->CHANGE_PROGRESS.Add(this, &DiceProgressMediator::Show);
        _dices->DICE_ADDED.Add(this, &DiceProgressMediator::OnDiceAdded);
        _dices->DICE_REFILL.Add(this, &DiceProgressMediator::OnDiceAdded);
        // The refill text is put together from a translated pattern, so it must be built again
        // when the texts change.
        _texts->CHANGED.Add(this, &DiceProgressMediator::Show);
        _playButton->CHANGE_MODE.Add(this, &DiceProgressMediator::OnModeChanged);
        _timer->ONE_SECOND_TICK.Add(this, &DiceProgressMediator::ShowFreeTime);
        Show();
    }

    void Show()
    {
        const Board::DicesManager& dices = _dices->Dices();
        _view->CountTo(dices.GetState().Amount, dices.GetLimit());
        std::string refill = RefillText();
        _view->refill->SetText(refill);
        // Without a refill to wait for the text is empty, and its line is switched off.
        _view->refill->Object()->SetActive(!refill.empty());
    }

    void OnDiceAdded(int64_t count)
    {
        // Only a gain makes the icon jump; a count of 0 or below is ignored.
        if (count > 0)
            Tween::PunchScale(_view->icon, Vec3(0.2f), 0.2f);
    }

    std::string RefillText() const
    {
        // No value means that no refill is being waited for. That differs from a wait of 0
        // seconds, which still gives a text.
        std::optional<int64_t> wait = _dices->SecondsToRefill();
        return wait ? Format(_texts->Get("LOBBY_DICE_REFILL_TEXT"), _dices->Dices().GetRefillAmount(),
                          _times->Format(double(*wait)))
                    : "";
    }

    void OnModeChanged(PlayButtonMode mode)
    {
        bool isFree = mode == PlayButtonMode::Free;
        // Written before the fade begins, so that the free time doesn't appear with an old value.
        ShowFreeTime();
        Tween::Fade(_view->stock, isFree ? 0 : 1, 0.2f);
        Tween::Fade(_view->freeTime, isFree ? 1 : 0, 0.2f);
    }

    void ShowFreeTime()
    {
        // In other modes the last text stays, so it doesn't change while it fades out.
        if (_playButton->CurrentMode() != PlayButtonMode::Free)
            return;
        DateTime now = _clock->GetTime().dateTime;
        // Without an end time the difference is zero. An end that has already passed gives a
        // negative span, which the next line raises to 0.
        TimeSpan left = _dices->UnlimitExpiresAt().value_or(now) - now;
        _view->time->SetText(_times->Format(std::max(0., left.TotalSeconds())));
    }

    Inject<GameDiceProgressManager> _dices{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
};

}

// --- How it looks

static void BuildDiceProgress(Build& b)
{
    b.Lie(Bottom(222).Moved(-374, 0).Sized(260, 190));
    b.Panel("plate", Fill(), Theme::card, [&] {
        b.Group("stock", Fill(), [&] {
            auto lines = b.Column("lines", Fill(), [&] {
                b.Image("icon", Size(84, 84), "icon_dice");
                b.Caption("amount", Size(240, 56), 52);
                b.Caption("refill", Size(244, 36), Theme::smallSize)->SetColor(Theme::softInk);
            });
            lines->SetSpacing(0);
            lines->SetChildAlignment(Alignment::MiddleCenter);
        });
        auto freeTime = b.Group("freeTime", Fill(), [&] {
            b.Image("endless", Top(16).Sized(70, 70), "booster_dice");
            b.Caption("time", Bottom(16).Sized(244, 90), 84);
        });
        // The stock is visible at first and this group lies transparent over it; OnModeChanged
        // swaps the two alphas.
        freeTime->alpha = 0;
        PutBooster<UnlimitedDicesBooster>(b, Top(-66).Moved(16, 0));
    });
}

void AddDiceProgress(ModuleManager& modules)
{
    modules.Add<DiceProgressMediator>();
    Views::Get().Add<DiceProgressView>(BuildDiceProgress);
}

}
