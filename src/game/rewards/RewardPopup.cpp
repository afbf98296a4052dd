/*
 * Tells the player how much money was won, counting it up in stages: the base sum, then the bonus,
 * then the bet. `Bind` fills the view and starts `CountUp`, which brings up the buttons when it is
 * through. From there the player closes the window or starts `Double`, which shows twice the sum
 * and then closes it. The items arrive multiplied already, so the earlier stages are worked out
 * backwards from the final sum.
 */
#include "game/rewards/RewardPopup.h"

#include "app/audio/AudioHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "game/attack/GameAttackManager.h"
#include "game/cells/MultiplierItem.h"
#include "shared/Numbers.h"
#include "ui/core/Harmless.h"
#include "ui/core/Taps.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

struct Look {
    const char* picture;
    const char* title;
    const char* description;
    std::string_view placement; // of the advertisement that doubles it
};
// `GetLook` uses the `RewardPopupType` as an index without a range check, so the rows must keep
// the order of that enum, and a new type needs a row here.
constexpr Look looks[] = {
    {"icon_attack", "WINDOW_ATTACK_SUCCESSFUL_ATTACK", "WINDOW_ATTACK_WON", OfferPlacement::AdsShutDown},
    {"skin_shield_00_attack", "WINDOW_ATTACK_ATTACK_BLOCKED", "WINDOW_ATTACK_BLOCKED_WON",
        OfferPlacement::AdsShutDown},
    {"bank_heist_bag", "WINDOW_HEIST_SUCCESSFUL_HEIST", "WINDOW_HEIST_YOU_STOLE",
        OfferPlacement::AdsBankHeist},
};

class RewardPopupView : public Component {
public:
    SLOT(Image, picture);
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(Counter, sum);
    SLOT(MultiplierItem, multiplier);
    SLOT(CanvasGroup, answer);
    SLOT(Button, watch);
    SLOT(Button, collect);
};

class RewardPopupMediator : public WindowMediator<RewardPopupView, RewardPopupData> {
    // Escape works only while the buttons are visible, so it can't cut off the counting or the
    // doubled sum.
    bool CanCloseByEscape() const override { return _view->answer->IsVisible(); }

    void Bind() override
    {
        const Look& look = GetLook();
        _view->picture->SetSprite(Assets::Load<Sprite>(look.picture));
        _view->title->SetText(_texts->Get(look.title));
        std::string name = _data->PlayerName.empty() ? _texts->Get("WINDOW_ATTACK_RANDOM_PLAYER")
                                                     : Harmless(_data->PlayerName);
        _view->description->SetText(Format(_texts->Get(look.description), name));
        // Set before `CountUp` starts, so that the first number is already written this way.
        _view->sum->write = [](int64_t sum) { return PriceFormat::Format(sum, 20); };
        // Hidden until `CountUp` has gone through its stages.
        _view->answer->SetVisible(false);
        _view->collect->CLICKED.Add(this, &RewardPopupMediator::Close);
        _view->watch->CLICKED.Add(this, [this] { Start(Double()); });
        Start(CountUp());
    }

    const Look& GetLook() const { return looks[size_t(_data->RewardType)]; }
    int64_t GetSum() const { return ItemsHelper::GetItemsByType(_data->Items, ItemType::Money); }

    Routine CountUp()
    {
        constexpr double pause = 0.767;
        int64_t sum = GetSum();
        // A bonus below 1 counts as 1, so the division below can't meet zero and the base is never
        // larger than what follows.
        float bonus = std::max(1.f, _data->BonusMultiplier);
        // Takes the bet out first and the bonus second, the reverse of how they are shown. If
        // `Before` turns 900 into 300 and the bonus is 1.5, the base is 200: the counter runs to
        // 200, then 300, then 900. A fraction lost in the base doesn't matter later, because the
        // next stages end at `single` and `sum`.
        int64_t single = _data->Bet.Before(sum), base = Truncate<int64_t>(double(single) / bonus);
        AudioHelper::TriggerPlay(AudioTrigger::MoneyCounter);
        _view->sum->CountTo(base);
        co_await SecondsOrTap(pause);
        if (bonus > 1) {
            _view->multiplier->ApplyMultiplier(bonus, false, _view->sum->number, base, single);
            co_await SecondsOrTap(pause);
        }
        if (_data->Bet.Multiplies()) {
            _view->multiplier->ApplyBet(_data->Bet, _view->sum->number, sum);
            co_await SecondsOrTap(pause);
        }

        // The offer depends on the placement of this look, and there is none without the attack
        // manager.
        bool canDouble = _attack && _attack->CanDouble(GetLook().placement);
        SetActive(_view->watch, canDouble);
        _view->answer->SetVisible(true);
        Tween::PunchScale(_view->collect, Vec3(0.1f), 0.3f, 3);
        // Auto play collects only where there is nothing to choose; an offer to double is left to
        // the player.
        if (!canDouble)
            _windows->PressInAutoPlay(_view->collect);
    }

    Routine Double()
    {
        // If the doubling doesn't come about, the buttons stay as they are and the player can
        // still collect.
        if (!co_await _attack->Double(GetLook().placement, _data->Items, _data->OpenId))
            co_return;
        // Hides both buttons, so neither can be pressed again before the window closes itself.
        _view->answer->SetVisible(false);
        // The items still have to hold the undoubled amount here: 900 runs up to 1800.
        _view->multiplier->ApplyMultiplier(2, false, _view->sum->number, GetSum(), 2 * GetSum());
        co_await SecondsOrTap(2.5);
        Close();
    }

    Inject<GameAttackManager> _attack{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildRewardPopup(Build& b)
{
    // The parts are named like the slots of `RewardPopupView`, so rename both together. Both
    // buttons lie in "answer", which lets one call show or hide them.
    b.Celebration([&] {
        b.Hero("picture", Size(340, 340), "bank_heist_bag");
        b.Title();
        b.Text("description", {});
        b.Counter("sum", Size(500, 120), "icon_money",
            [&] { b.Use<MultiplierItem>("multiplier", Corner(Edge::Right, Edge::Top, -40, -40)); });
        b.Group("answer", Size(900, 190), [&] {
            b.Answers([&] {
                b.Button("watch", {}, Theme::eventButton, [&] {
                    b.Caption("double", Stretch(30, 0, 130, 20), 110, "×2");
                    b.Image("ad", Right(40).Moved(0, 6).Sized(76, 76), "icon_ad");
                });
                b.Button("collect", {}, "COLLECT", Theme::yesButton);
            });
        });
    });
}

}

void AddRewardPopup(ModuleManager& modules)
{
    modules.AddWindow<RewardPopupMediator>(BuildRewardPopup);
}

}
