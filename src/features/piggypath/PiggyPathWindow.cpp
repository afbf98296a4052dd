/*
 * Shows one path in a window, sells it and hands out its prizes. Bind starts from the points that
 * the player last saw, and the routine Follow brings the window up to date: events and finished
 * claims merely raise _hasNews, and Follow handles them in rounds while no claim runs and no other
 * window is on top. _path holds the state from the service, while _seen and _isLocked hold what
 * the player has been shown; where they differ, an animation plays. Claim marks the window as
 * busy, and its callers release it.
 */
#include "features/piggypath/PiggyPathWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "base/Find.h"
#include "engine/assets/Build.h"
#include "features/piggypath/PiggyPathInfo.h"
#include "features/piggypath/PiggyPathView.h"
#include "framework/actions/ActionManager.h"
#include "framework/log/Log.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/items/GameChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/EventPage.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferPrizes.h"
#include "game/shop/ShopCounters.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/ToastManager.h"
#include "ui/popups/InfoPopup.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/TimedMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

constexpr const char* pointSign = "🛡️";

class PiggyPathWindowView : public Component {
public:
    SLOT(ShopCountersView, counters);
    SLOT(OfferPictureView, picture);
    SLOT(Text, title);
    SLOT(Button, info);
    SLOT(Button, close);
    SLOT(Button, points);
    SLOT(Text, score);
    SLOT(Text, timer);
    SLOT(PiggyPathView, path);
    SLOT(Button, unlock);
    SLOT(LayoutRect, bonus); // dice that come with it
    SLOT(Text, bonusDice);
    SLOT(Button, collect);
    SLOT(Text, hint);
    SLOT(LayoutRect, waiting); // what unlocking brings at once
    SLOT(RewardLineView, prizes);
};

class PiggyPathWindowMediator : public TimedMediator<PiggyPathWindowView, PiggyPathWindowData> {
    // SetBusy disables the close button, so escape is blocked during a claim too.
    bool CanCloseByEscape() const override { return _view->close->Interactable(); }
    // Asks _path and not CanCollect(), so prizes of a bought path count even before its lock has
    // opened on the screen.
    bool IsBusy() const override { return _isBusy || _hasNews || _path.CanCollect(); }
    bool IsOver() const { return _data->Info.State->IsExpired(_clock->GetCurrentUnixTimeInt()); }

    void OnSecond() override
    {
        // The base goes first, so that after the end the words set below are the last ones written
        // to the timer.
        TimedMediator::OnSecond();
        if (!IsOver())
            return;
        SetActive(_view->timer->Object()->Parent(), true);
        _view->timer->SetText(_texts->Get("PIGGY_PATH_UNCLAIMED"));
    }

    void Bind() override
    {
        const BattlePassInfo& pass = _data->Info;
        // Leaves before anything is subscribed or started. The path needs both the first chain and
        // its state.
        if (pass.Config->chains.empty() || pass.State->chains.empty()) {
            Log::Warning(LogChannel::Game, "[PiggyPathWindow] Can't find chain{}",
                pass.Config->chains.empty() ? "" : " state");
            return Close();
        }
        _look = GetAdditionalData(pass);
        _view->title->SetText(_texts->Get(_look.Title));
        ShowLook(_look, {.title = _view->title, .picture = _view->picture});
        _view->info->CLICKED.Add(this, [this] { _windows->Open(PiggyPathInfoPopupData{}); });
        _view->points->CLICKED.Add(this, &PiggyPathWindowMediator::ExplainPoints);
        _view->path->STEP_CLICKED.Add(this, &PiggyPathWindowMediator::OnStep);
        _view->unlock->CLICKED.Add(this, &PiggyPathWindowMediator::Buy);
        _view->collect->CLICKED.Add(this, [this] { Start(CollectAll()); });
        // Only raises the flag, so several events before the next round lead to a single refresh.
        _families->CHANGED.Add(this, [this] { _hasNews = true; });
        _iap->PURCHASED.Add(this, [this](const PurchaseDto&, const IapPayload&) { _hasNews = true; });

        _path = PiggyPathInfo(pass);
        // A purchase that is still listed keeps the lock closed at first, even if the pass is
        // already unlocked, so that Follow can show the purchase and then the opening.
        // FindPurchase compares with _path.Key, so _path has to be set before.
        _isLocked = _path.IsLocked || FindPurchase();
        _seen = GetSeenPoints(*_prefs, _data->Info);
        // Show lays the stones that MoveTo needs. The pig then stands where the player last saw
        // it, and Follow lets it walk on from there.
        Show();
        _view->path->MoveTo(_path.GetPlace(_seen));
        ShowTimeUntil(IsOver() ? std::nullopt : pass.State->expire);
        // _hasNews is true from the start, so the first round comes without an event, as soon as
        // this window is on top.
        Start(Follow());
        _passes->UpdateState(); // the service may have news that it hasn't sent
    }

    // --- What the player sees

    void Show()
    {
        // The panel with waiting prizes reaches up to 334 + 110 = 444, hence 460 below the path;
        // the button alone ends at 270, hence 300. This has to be set before the path is shown,
        // because the first Show measures the meadow.
        bool isAnyWaiting = _isLocked && !_path.GetReady().empty();
        Stretch(0, 390, 0, isAnyWaiting ? 460 : 300).ApplyTo(*RectOf(*_view->path)); // above the prizes
        std::vector<PiggyPathStone> stones;
        for (const PiggyPathStep& step : _path.Steps)
            stones.push_back({ToRewards(step.Prize),
                fmt::format("{} {}", pointSign, PriceFormat::Format(step.Points)), step.IsTaken});
        _view->path->Show(std::move(stones), _isLocked);
        ShowButtons();
    }

    Rewards ToRewards(const List<Entity>& prize) const
    {
        return _items->ToRewards(_gameOffers->ConvertToItems(prize));
    }

    // Sets all that depends on the lock and the offer. While the path is locked and its offer
    // can't be found, there is neither an unlock nor a collect button.
    void ShowButtons()
    {
        _view->score->SetText(PriceFormat::Format(_path.Points));
        auto offer = _gameOffers->GetOffer(_path.OfferKey, true);
        SetActive(_view->unlock, _isLocked && offer);
        // Here the panel is only hidden. ShowWhatWaits brings it up, so that it doesn't appear
        // before the pig has arrived.
        if (!_isLocked)
            SetActive(_view->waiting, false);
        SetActive(_view->collect, CanCollect());
        _view->collect->SetCaption(_texts->Get(_path.GetReady().size() < 2 ? "COLLECT" : "COLLECT_ALL"));
        // Nothing is left to explain when a prize can be collected or all are taken, so the hint
        // is empty then.
        bool isDone = CanCollect() || _path.IsAllTaken();
        _view->hint->SetText(_isLocked ? GetPromise() : isDone ? "" : GetHint());
        RectOf(*_view->hint)->SetAnchoredPosition(Axis::Y, _isLocked ? 16 : 150); // where a button was
        // What follows fills the unlock button and needs the offer.
        if (!_isLocked || !offer)
            return;
        _view->unlock->SetCaption(_texts->Get("UNLOCK") + " " + GetPriceText(offer->Price));
        int64_t dices = ItemsHelper::GetItemsByType(offer->Items, ItemType::Dice);
        SetActive(_view->bonus, dices > 0);
        _view->bonusDice->SetText(Format("+{0}", dices));
    }

    // Both locks must be open: _path may already be unlocked while the player still sees the lock
    // closed.
    bool CanCollect() const { return !_isLocked && _path.CanCollect(); }

    // Says how much the path brings of the kind that its designers praise, chests included.
    std::string GetPromise() const
    {
        // Without a known kind or without both texts there is no promise, and the line stays
        // empty.
        auto kind = ParseEnumIgnoringCase<ItemType>(_look.GetUpItemType);
        if (!kind || _look.GetUpItemText1.empty() || _look.GetUpItemText2.empty())
            return "";
        // Adds up all steps, taken ones included, and the items of the offer. If the steps hold 20
        // and 30 dice and the offer 50, the promise for dice is 100, plus what the chests add.
        ItemDefinitionList all;
        for (const PiggyPathStep& step : _path.Steps)
            all.Append(_gameOffers->ConvertToItems(step.Prize));
        if (auto offer = _gameOffers->GetOffer(_path.OfferKey))
            all.Append(offer->Items);
        int64_t amount = 0;
        for (const Reward& reward : _chests->Preview(_items->ToRewards(all))) {
            if (GetItemType(reward.Item.Template) == *kind)
                amount += reward.Item.Amount;
        }
        return _texts->Get(_look.GetUpItemText1) + " " +
               Format(_texts->Get(_look.GetUpItemText2), PriceFormat::Format(amount));
    }

    std::string GetHint() const
    {
        const auto& actions = _data->Info.Config->actions;
        // Only the first action counts, and without one a point is taken as the unit. With 3
        // points the text for several is used, with 1 the one for a single step.
        int32_t points = actions.empty() ? 1 : actions[0].points;
        return Format(_texts->Get(points > 1 ? "PIGGY_PATH_SC_EACH_COLLECTED_POINTS"
                                             : "PIGGY_PATH_SC_COLLECT_MOVE_FORWARD"),
            pointSign, points);
    }

    void ExplainPoints() { _tooltips->ShowTooltip({.Target = _view->points->Object()}, GetHint()); }

    // --- What has changed since he looked: he has come further, or bought the pass

    // Shows news one after the other, while nothing lies above the window.
    Routine Follow()
    {
        while (true) {
            // A claim holds news back until its prize has been shown, and so does a window on top.
            co_await Until([this] {
                return _hasNews && !_isBusy && _windows->CurrentWindowId() == PiggyPathWindowData::Id();
            });
            // Cleared before the waits below, so that news arriving during this round leads to
            // another one.
            _hasNews = false;
            // Comes before the lock opens, so the player learns first what he has bought.
            if (const PurchaseDto* purchase = FindPurchase()) // bought some time ago
                co_await _windows->ShowChain(
                    ShopPurchaseResultPopupData{.Purchase = *purchase, .IsDeferredPurchase = true});
            auto pass = _passes->GetInfo(_data->Info.Key);
            // Ends the window when the pass is gone, or when it is over and nothing can be
            // collected.
            if (!pass || (IsOver() && !PiggyPathInfo(*pass).CanCollect()))
                co_return Close();
            _path = PiggyPathInfo(*pass);
            // Plays once, when the service reports the path as unlocked and the player still sees
            // it locked. Show follows, since it draws the lock from _isLocked.
            if (_isLocked && !_path.IsLocked)
                co_await OpenLocks();
            Show();
            // The walk isn't awaited, so Follow stays free for other news. A Show during the walk
            // lights no stone early, as the view goes by where the pig is at that moment.
            if (_path.Points != _seen)
                Start(Walk());
            else
                ShowWhatWaits();
        }
    }

    Routine Walk()
    {
        // Stored before the walk: a round that comes meanwhile finds the points already seen and
        // starts no second walk, and closing the window halfway doesn't bring the same walk back.
        SetSeen(_path.Points);
        co_await _view->path->WalkTo(_path.GetPlace(_path.Points));
        ShowWhatWaits();
    }

    // Shows the prizes that the player would get at once by unlocking the path.
    void ShowWhatWaits()
    {
        std::vector<size_t> ready = _path.GetReady();
        // Once the path is open, the stones and the collect button show what is ready, so this
        // panel is for a locked path only.
        if (!_isLocked || ready.empty())
            return;
        ItemDefinitionList items;
        for (size_t step : ready)
            items.Append(_gameOffers->ConvertToItems(_path.Steps[step].Prize));
        SetActive(_view->waiting, true);
        _view->prizes->SetItems(_items->ToRewards(_items->Convert(items)));
        // Starts from nothing, so the panel pops up again each time it is called.
        _view->waiting->SetLocalScale({});
        Tween::Scale(_view->waiting, 1, 0.3f).With(Ease::OutBack);
        AudioHelper::TriggerPlay(AudioTrigger::UICommonButtonClick);
    }

    // Keeps the member and the device in step. Follow compares with the member, the button on the
    // main screen with the device.
    void SetSeen(int32_t points)
    {
        _seen = points;
        SetSeenPoints(*_prefs, _data->Info, points);
    }

    // --- Buying it

    void Buy()
    {
        // If it can't be bought now, the purchase tells the player why.
        auto offer = _gameOffers->GetOffer(_path.OfferKey, true);
        if (!offer)
            return;
        IapPayload payload = MakePayload(offer->Offer, _data->From, _data->OpenId);
        payload.OfferType = OfferType::BattlePass;
        payload.OfferKey = offer->Key();
        // FindPurchase recognises the purchase by this key later.
        payload.BattlePassKey = _path.Key;
        _iap->BuyBattlePass(_path.Key, offer->Offer, payload);
    }

    // Returns null if no listed purchase carries the key of this path. Follow copies the result
    // into the popup before it waits.
    const PurchaseDto* FindPurchase() const
    {
        return FindFirst(_iap->GetPurchases(), [this](const PurchaseDto& purchase) {
            return ZandorraIapManager::GetPayload(purchase).BattlePassKey == _path.Key;
        });
    }

    Task<> OpenLocks()
    {
        SetActive(_view->unlock, false); // it lies where he has just tapped to collect
        co_await Seconds(0.4);
        _view->path->Unlock();
        // As long as the lock needs to grow and vanish. Only then does _isLocked change, so a tap
        // in between still meets a closed lock.
        co_await Seconds(0.5);
        _isLocked = false;
    }

    // --- Taking what he has reached

    void OnStep(size_t step)
    {
        std::vector<size_t> ready = _path.GetReady();
        bool isReady = std::ranges::count(ready, step) > 0;
        // A locked path shakes its lock at any tap, and the tooltip below tells the rest.
        if (_isLocked)
            _view->path->Refuse();
        if (isReady && !_isLocked) {
            // A second tap during a claim does nothing, so no prize is claimed twice at once.
            if (!_isBusy)
                Start(Collect(step));
            return;
        }
        // A ready step gets here only if the path is locked, which is why its words speak of
        // unlocking.
        const char* words = _path.Steps[step].IsTaken ? "PIGGY_PATH_REWARD_COLLECTED"
                            : isReady                 ? "PIGGY_PATH_UNLOCK_TO_COLLECT"
                                                      : "PIGGY_PATH_COLLECT_MORE";
        _tooltips->ShowTooltip(
            {.Target = _view->path->StepAt(step)->Object()}, Format(_texts->Get(words), pointSign));
    }

    // Lets the prize on one stone fly from there.
    Routine Collect(size_t step)
    {
        VibrationHelper::TriggerPlay(VibrationTrigger::PiggyPassCollectCheckpoint);
        // Sets the window busy. An empty result means there is nothing to show, but the window has
        // to be released below all the same.
        Rewards prize = co_await Claim({step});
        if (!prize.empty()) {
            Ref<RewardCellsView> cells = _view->path->StepAt(step)->stone->rewards;
            cells->SetItems(prize);
            // Awaited, so that the stone isn't redrawn while its prize is still flying.
            co_await _actions->AddAction<CollectRewardAction>(cells)->WaitForCompletion();
            AudioHelper::TriggerPlay(AudioTrigger::PurchaseDoneOffer);
        }
        SetBusy(false);
    }

    Routine CollectAll()
    {
        AudioHelper::TriggerPlay(AudioTrigger::UiCommonButtonCollect);
        VibrationHelper::TriggerPlay(VibrationTrigger::PiggyPassCollectAll);
        Rewards prizes = co_await Claim(_path.GetReady());
        if (!prizes.empty()) {
            // After the end the popup gets the picture for unclaimed prizes.
            const String& header = IsOver() ? _look.HeaderImageUnclaimed : _look.HeaderImage;
            co_await _windows->ShowChain(RewardVariationsPopupData{.Items = prizes,
                .Picture = ChoosePicture({header, "piggy_path_pig"}),
                .Frame = _look.RewardHeaderPrefab});
            AudioHelper::TriggerPlay(AudioTrigger::PurchaseDoneOffer);
        }
        SetBusy(false);
    }

    // Claims the steps and returns the prizes, or nothing on failure. The list must not be empty,
    // as its last step gives the checkpoint. The window stays busy on return, so the caller must
    // call SetBusy(false) when it has shown the prizes.
    Task<Rewards> Claim(std::vector<size_t> steps)
    {
        SetBusy(true);
        BattlePassPayload payload;
        payload.OpenId = _data->OpenId;
        payload.Key = _path.Key;
        // Counted from 1, while ProgressIndex counts from 0: for steps 2, 3 and 4 the checkpoint
        // is 5 and the indices are 2, 3 and 4.
        payload.Checkpoint = int64_t(steps.back()) + 1;
        BattlePassClaimData claim{.Key = _path.Key, .DeveloperPayload = Json::Of(payload)};
        for (size_t step : steps)
            claim.Items.push_back({.ProgressIndex = int64_t(step)});
        _windows->Open(LoadingPopupData{.Animated = true}); // else the whole path seems to be dead
        std::optional<Rewards> prizes = co_await _prizes->Receive(_passes->Claim(claim), payload);
        // Closed on success and failure alike, before the toast or the prizes appear.
        _windows->Close(LoadingPopupData::Id());
        if (!prizes)
            _toasts->Show("TRY_AGAIN_SOON");
        co_return prizes.value_or(Rewards());
    }

    void SetBusy(bool isBusy)
    {
        _isBusy = isBusy;
        // Follow waits while the window is busy, so this takes effect at the end of the claim,
        // when the stones and buttons need a refresh.
        _hasNews = true;
        for (const Ref<Button>& button : {_view->close, _view->unlock, _view->collect})
            button->SetInteractable(!isBusy);
    }

    OfferLogicAdditionalData _look;
    // Replaced as a whole in each round of Follow, so step numbers refer to the latest one.
    PiggyPathInfo _path;
    int32_t _seen = 0;      // points
    bool _isLocked = false; // as the player sees it
    bool _hasNews = true;
    bool _isBusy = false; // with a claim

    Inject<ActionManager> _actions{this};
    Inject<BattlePassService> _passes{this};
    Inject<GameChestManager> _chests{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<OfferFamilies> _families{this};
    Inject<OfferPrizes> _prizes{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ToastManager> _toasts{this};
    Inject<ZandorraIapManager> _iap{this};
};

// --- How it looks

void BuildPiggyPathWindow(Build& b)
{
    BuildEventPage(b, Color::Hex(0x8ccf80), Color::Hex(0xc9e9b3), [&] {
        for (auto [flower, x, y] :
            {std::tuple("piggy_path_tree", -480.f, 40.f), {"piggy_path_tree", 490.f, 230.f},
                {"piggy_path_flower", -470.f, 330.f}, {"piggy_path_tree", 500.f, -330.f}})
            b.Image("plant", Centre(x, y).Sized(110, 110), flower);
        b.Button("points", Corner(Edge::Left, Edge::Top, 36, 276).Sized(250, 84), Theme::pill, [&] {
            b.Image("shield", Left(20).Sized(56, 56), "skin_shield_00_attack");
            b.Caption("score", Right(20).Sized(150, 70), Theme::counterSize)->SetColor(Theme::ink);
        });
        BuildTimer(b, Corner(Edge::Right, Edge::Top, 36, 282));
        b.Box("path", Stretch(0, 390, 0, 300), [&] { PiggyPathView::Build(b); });
        // Unlock and collect share this place. They are never shown together, since one needs the
        // path locked and the other open.
        Place below = Bottom(90).Sized(700, 180);
        b.Button("unlock", below, Theme::yesButton, [&] {
            b.Caption("caption", Stretch(30, 10, 30, 20), 76);
            b.Panel("bonus", Corner(Edge::Right, Edge::Top, -40, -54).Sized(210, 80), Theme::mainButton, [&] {
                 b.Image("die", Left(16).Sized(54, 54), "icon_dice");
                 b.Caption("bonusDice", Right(14).Sized(120, 64), Theme::counterSize);
             }).Hidden();
        });
        // Silent because CollectAll plays a sound of its own.
        b.Button("collect", below, Theme::yesButton, [&] { b.Caption("caption", Fill(), 90); })
            .Hidden()
            ->isSilent = true;
        b.Text("hint", Bottom(16).Sized(960, 60))->SetColor(Theme::ink);
        b.Panel("waiting", Bottom(334).Sized(980, 110), Theme::pill, [&] {
             b.Text("now", Left(40).Sized(360, 90), 36, "PIGGY_PATH_UNLOCK_CLAIM_NOW")->SetColor(Theme::ink);
             b.Use<RewardLineView>("prizes", Right(40).Sized(520, 90));
         }).Hidden();
    });
}

}

// Registers the window with its mediator, and the info popup that its info button opens.
void AddPiggyPathWindows(ModuleManager& modules)
{
    modules.AddWindow<PiggyPathWindowMediator>(BuildPiggyPathWindow);
    AddInfoPopup<PiggyPathInfoPopupData>(modules, "PIGGY_PATH_SC_INFO_1",
        {{"skin_shield_00_attack", "PIGGY_PATH_INFO_POINTS"}, {"piggy_path_pig", "PIGGY_PATH_INFO_PRIZES"},
            {"icon_lock_open", "PIGGY_PATH_INFO_UNLOCK"}},
        Theme::coral);
}

}
