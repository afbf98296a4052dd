/*
 * Runs the wheel window from the first spin to the last collected prize. Bind fills the sectors
 * and starts Play, which drives the rest as one routine: Spin waits for the button, turns the
 * wheel to the sector already given in the window's data and shows the prize. If an advertisement
 * can be offered, the first prize is collected, WinSpin puts a new result into the same data, and
 * Spin runs once more. The last prize is collected by an action that closes the window when it
 * leaves.
 */
#include "game/wheel/WheelOfFortuneWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Delay.h"
#include "base/Find.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "framework/actions/ActionManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardKind.h"
#include "game/rewards/RewardsTooltip.h"
#include "game/shop/AdsManager.h"
#include "game/shop/GameOffers.h"
#include "game/shop/ShopCounters.h"
#include "game/wheel/AdsWheelOfFortunePopup.h"
#include "game/wheel/WheelView.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/Taps.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class WheelOfFortuneView : public Component {
public:
    SLOT(WheelView, wheel);
    SLOT(LayoutRect, controls);
    SLOT(Button, spin);
    SLOT(Text, spinsLeft);
    SLOT(Image, dusk);
    SLOT(CanvasGroup, won);
    SLOT(RewardLineView, prize);
    SLOT(PassingCountersView, counters); // for the first prize of two
};

class WheelOfFortuneMediator : public WindowMediator<WheelOfFortuneView, WheelOfFortuneWindowData> {
    // The window is closed only from Play, after a prize has been collected.
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        _links->Link(UILinkKey::Wheel_View, _view);
        _links->Link(UILinkKey::Wheel_SpinButton, _view->spin);
        _view->spin->CLICKED.Add(this, [this] { _start.Set(); });
        _view->spin->PRESSED.Add(this, [this] { _playButton->ResetAutoPlayMode(); });
        _view->wheel->CLICKED.Add(this, [] {
            AudioHelper::TriggerPlay(AudioTrigger::LuckyWheelClick);
            // So short that each pin can be felt; `WheelOfFortuneCollision` would run into the next one.
            VibrationHelper::TriggerPlay(VibrationTrigger::WheelOfFortuneHighLightReward);
        });
        // The sectors must exist before Play, which turns the wheel to one of them and lights it
        // up.
        ShowSectors();
        Start(Play());
    }

    void ShowSectors()
    {
        const auto& rewards = _play->Game().GetConfig().Stars->RewardItems;
        // The reward with the lowest probability is marked; among equals the first is taken.
        // Without rewards in the configuration the place is -1.
        auto rarest = std::ranges::min_element(rewards, {}, &Board::StarsRewardItemDto::Probability);
        const auto& sectors = _data->Output.RewardsAll;
        _view->wheel->SetSectors(sectors.Count(), rarest == rewards.end() ? -1 : PlaceOf(rarest->Index));
        for (int32_t i = 0; i < sectors.Count(); ++i) {
            Rewards prizes = _items->ToRewards(sectors[i].Rewards);
            // ShowPrize dereferences the kind without asking, so prizes without one must be
            // removed first. Only then is the number of cells known.
            std::erase_if(prizes, [](const Reward& prize) { return !RewardKind::Of(prize.Item.Template); });
            auto cells = _view->wheel->Sectors()[size_t(i)]->AddPrizes(prizes.size());
            for (size_t cell = 0; cell < cells.size(); ++cell)
                ShowPrize(*cells[cell], prizes[cell].Item);
        }
    }

    void ShowPrize(WheelPrizeView& cell, const ItemDefinition& item)
    {
        const RewardKind& kind = *RewardKind::Of(item.Template);
        cell.picture->SetSprite(Assets::Load<Sprite>(kind.GetPicture(*_game, item.Template)));
        cell.amount->SetText(kind.GetWords(*_game, item));
        // The item is copied because the click comes long after this call. The kind is only
        // referred to, so it has to outlive the window.
        cell.Object()->GetOrAdd<Button>()->CLICKED.Add(this, [=, this, &kind, place = cell.Object()] {
            // Explanations are given only while the wheel waits for a spin.
            if (!_view->spin->Interactable())
                return;
            if (kind.Explain)
                kind.Explain(*_game, item.Template, place);
            else if (auto tooltip = _tooltips->ShowTooltip<RewardsTooltipView>({.Target = place}))
                tooltip->SetItems({{.Item = item}});
        });
    }

    // Turns the index of a reward into its position on the wheel, which may differ. If the sectors
    // have the indices 7, 3 and 9, index 9 lies at place 2. An unknown index gives place 0, so a
    // caller to whom that matters has to check first.
    int32_t PlaceOf(int32_t index) const
    {
        const auto& sectors = _data->Output.RewardsAll;
        const auto* sector = FindBy(sectors, &Board::StarsCollectReward::Index, index);
        return sector ? int32_t(sector - sectors.data()) : 0;
    }

    Routine Play()
    {
        co_await Spin();
        // PresentAd is asked only if there is a placement for the wheel. At most one more spin
        // follows, as nothing here loops.
        if (_play->WheelPlacement() && _gameOffers->PresentAd(OfferPlacement::AdsSpinWheel)) {
            // Started before the collecting and awaited after it, so the counters run beside the
            // prize and have finished before the question appears.
            auto arrival = _view->counters->Show(_data->Prize);
            co_await _actions->AddAction<CollectRewardAction>(_view->prize)->WaitForCompletion();
            co_await arrival;
            // The first prize has been collected by now, so a refusal can simply close the window.
            if (!co_await WinSpin())
                co_return Close();
            co_await Spin();
        }
        auto collecting = std::make_shared<CollectRewardAction>(_view->prize);
        // Added before the action starts, so that its leaving cannot be missed.
        collecting->LEFT.Add(this, &WheelOfFortuneMediator::Close);
        HandChainTo(*collecting);
        _actions->AddAction(collecting);
    }

    // Used for both spins. The result is fixed in _data before the wheel turns, and the animation
    // only leads to it.
    Task<> Spin()
    {
        // A fresh completion is needed for each spin; the one already set by the first click would
        // let the second spin start at once.
        _start = {};
        ShowReady(true);
        // After 3 seconds the button is handed to the windows manager, so that auto play can go on
        // without the player.
        Delay(this, 3, [this] { _windows->PressInAutoPlay(_view->spin); });
        co_await _start.GetTask();

        VibrationHelper::TriggerPlay(VibrationTrigger::WheelOfFortuneSpin);
        AudioHelper::TriggerPlay(AudioTrigger::LuckyWheelRotating);
        // Disables the button at once, so a further click cannot reach this spin.
        ShowReady(false);
        int32_t place = PlaceOf(_data->Output.Index);
        co_await _view->wheel->SpinTo(place);
        co_await Seconds(0.5); // a moment of silence

        AudioHelper::TriggerPlay(AudioTrigger::LuckyWheelSelectedPrize);
        VibrationHelper::TriggerPlay(VibrationTrigger::WheelOfFortuneHighLightReward);
        _view->wheel->LightUp(place);
        // Written only after the wheel has stopped, while the group around it is still invisible.
        _view->prize->SetItems(_data->Prize);
        Tween::Fade(_view->dusk, 0.5f, 0.25f);
        Tween::Fade(_view->won, 1, 0.25f);
        Tween::PunchScale(_view->won, Vec3(0.2f), 0.5f, 4);
        co_await SecondsOrTap(1.6);
    }

    // The flag also serves as the number of spins: true writes 1 with the singular text, false
    // writes 0 with the plural. The controls stand at 0 when ready and otherwise slide down to
    // -500. Being ready also clears away the prize of an earlier spin; not being ready leaves the
    // light and the prize alone.
    void ShowReady(bool isReady)
    {
        _view->spinsLeft->SetText(
            Format(_texts->Get(isReady ? "SPIN_LEFT" : "SPINS_LEFT"), int32_t(isReady)));
        _view->spin->SetInteractable(isReady);
        Tween::MoveAnchored(_view->controls, Axis::Y, isReady ? 0 : -500, 0.4f)
            .With(isReady ? Ease::OutBack : Ease::InBack);
        if (isReady) {
            _view->wheel->LightAll();
            _view->dusk->SetAlpha(0);
            _view->won->SetAlpha(0);
        }
    }

    // --- The second spin is paid by an advertisement

    Task<bool> WinSpin()
    {
        auto answer = co_await _windows->Ask(AdsWheelOfFortunePopupData());
        // The second half runs only after a yes, so a refusal neither starts an advertisement nor
        // uses up the placement.
        if (!answer.IsWatching || !co_await _ads->Watch(OfferPlacement::AdsSpinWheel, _data->OpenId,
                                      {.Placement = _play->UseWheelPlacement()}))
            co_return false;
        // Replaces the first prize, which Play has already had collected.
        _data->Prize = _items->Owe(_play->SpinFortuneWheel(_data->Output.Index));
        // A negative index means that there is no second spin. Without this check PlaceOf would
        // turn it into place 0, and the wheel would stop at the first sector.
        co_return _data->Output.Index >= 0;
    }

    // Set by the click on the button and awaited in Spin.
    Completion<> _start;

    Inject<ActionManager> _actions{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GamePlayButtonManager> _playButton{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<AdsManager> _ads{this};
    Inject<IContext> _game{this};
    Inject<LocalizationManager> _texts{this};
    Inject<UILinkStorageManager> _links{this};
};

// --- How it looks

void BuildFair(Build& b)
{
    // Has the same centre as the wheel in BuildWheelOfFortuneWindow, so both must be moved
    // together.
    b.Rays("rays", Centre(0, 200).Sized(2600, 2600), Colors::white.WithAlpha(0.12f));
    // The legs mirror each other: -240 with a turn of -9, and 240 with a turn of 9.
    for (float side : {-1.f, 1.f})
        b.Panel(
            "leg", Centre(240 * side, -420).Sized(70, 600).Turned(9 * side), {.color = Color::Hex(0xa68ddc)});
    Plate far{.color = Color::Hex(0x7f63b8), .corners = Theme::round};
    Plate near{.color = Color::Hex(0x6b53ab), .corners = Theme::round};
    // These hills are 1450 apart and 1700 wide, so neighbours overlap by 250 and leave no gap at
    // their widest. The nearer row has steps of 1400 and overlaps by 300.
    for (float x : {-1700.f, -250.f, 1200.f, 2650.f})
        b.Panel("hill", Bottom(-1300).Moved(x, 0).Sized(1700, 1700), far);
    b.Image("tent", Bottom(400).Moved(-440, 0).Sized(150, 150), "wheel_fair");
    for (float x : {-2300.f, -900.f, 500.f, 1900.f})
        b.Panel("hill", Bottom(-1350).Moved(x, 0).Sized(1700, 1700), near);
    b.Image("tent", Bottom(335).Moved(430, 0).Sized(170, 170), "wheel_fair");
}

void BuildWheelOfFortuneWindow(Build& b)
{
    b.Page(Color::Hex(0xa479c8), Color::Hex(0x443980), [&] {
        b.Box("room", Upright(980), [&] {
            // Shared by the fair and the stand, so that the legs and the wheel keep together when
            // the scale changes on tall screens.
            const Place middle = Size(980, 1830).Scaled(Tall(1, 1.06f)); // the wheel is as wide as the screen
            b.Box("fair", middle, [&] { BuildFair(b); });
            // Reaches far beyond the room, so that the sides of the screen are darkened too.
            b.Panel("dusk", Stretch(-2000, -1000, -2000, -1000), {.color = Theme::navy})->SetAlpha(0);
            // Gets no alpha here; ShowReady hides it at the start of each spin.
            b.Group("won", Bottom(190).Sized(980, 340), [&] {
                b.Rays("rays", Size(1100, 1100), Theme::light.WithAlpha(0.5f));
                // Scaled, the line is 360 * 2.6 = 936 wide and about 218 high, which fits into the
                // group of 980 by 340.
                b.Use<RewardLineView>("prize", Size(360, 84).Scaled(2.6f));
            });
            b.Box("stand", middle, [&] { b.Use<WheelView>("wheel", Centre(0, 200)); });
            b.Box("controls", Fill(), [&] {
                b.Button("spin", Bottom(170).Sized(680, 206), Theme::mainButton,
                    [&] { b.Caption("caption", Fill(), 110, "SPIN"); });
                b.Panel("left", Bottom(70).Sized(330, 70),
                    {.color = Color::Hex(0x4e3f8d), .corners = Theme::round},
                    [&] { b.Caption("spinsLeft", Stretch(20, 6, 20, 6), 42); });
            });
        });
        b.Title("LUCKY_WHEEL", Theme::coral);
        b.Use<PassingCountersView>("counters");
    });
}

}

void AddWheelOfFortuneWindow(ModuleManager& modules)
{
    modules.AddWindow<WheelOfFortuneMediator>(BuildWheelOfFortuneWindow);
}

}
