/*
 * Runs the window of the cups event. One coroutine, Play, carries a round from the button through
 * showing, covering and mixing the cups to the pick, the reveal and a climb to the next floor,
 * while a tick each second watches for the end of the event. The two meet in _playing, _hasPicked
 * and _isOver, which decide whether a round may finish or is stopped. Balance, floor and bet
 * belong to GameThimblesManager and are read from it again after they change. The Build functions
 * at the end lay out the elements that the view's slots name.
 */
#include "features/thimbles/ThimblesWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/IAudioManager.h"
#include "app/audio/VibrationManager.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/LooksRandom.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "features/thimbles/GameThimblesManager.h"
#include "features/thimbles/ThimblesLift.h"
#include "features/thimbles/ThimblesOfferPopup.h"
#include "features/thimbles/ThimblesPopups.h"
#include "framework/actions/ActionManager.h"
#include "framework/application/TimerManager.h"
#include "framework/log/Log.h"
#include "game/ITutorials.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/items/OwedItems.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/RewardWindow.h"
#include "game/rewards/RewardsTooltip.h"
#include "game/rewards/Sparks.h"
#include "game/shop/GameOffers.h"
#include "game/shop/ShopCounters.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/core/Taps.h"
#include "ui/core/ToastManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using Profile::ThimbleReward;

namespace {

// The slots bear the same names as the elements in the Build functions. The dot is a sleeping
// template that ShowFloor clones once per floor.
class EventThimblesWindowView : public Component {
public:
    SLOT(Text, timer);
    SLOT(Button, back);
    SLOT(Button, info);
    SLOT(PassingCountersView, counters);

    SLOT(Button, progress);
    SLOT(Image, bell); // where points are counted
    SLOT(Text, floor);
    SLOT(Row, floors);
    TEMPLATE(Image, dot);
    SLOT(ProgressBar, points);
    SLOT(Button, prize);
    SLOT(Image, prizePicture);
    SLOT(Text, onTop); // where there is no bar any more

    SLOT(ThimblesLiftView, lift);

    SLOT(Counter, tokens);
    SLOT(Button, play);
    SLOT(Image, token); // beside the price
    SLOT(Text, price);
    SLOT(Button, bet);
    SLOT(Text, multiplier);
};

// Says what kind of item a cup holds. Points count as one that only the game knows.
std::string TypeOf(const ThimbleReward& reward)
{
    // Points are looked at only when there is no item, and a cup with neither is Empty. Play uses
    // the names for its log line.
    ItemType points = reward.Points > 0 ? ItemType::Client : ItemType::Empty;
    return NameOf(reward.Item ? GetItemType(reward.Item->Template) : points);
}

class EventThimblesWindowMediator : public WindowMediator<EventThimblesWindowView, EventThimblesWindowData> {
    // The back button leads out through Leave. SetLocked switches that button off during a round,
    // and Escape would get round the lock.
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        auto info = GetInfo();
        // Stops before anything is hooked up, because most handlers below dereference GetInfo
        // without a test.
        if (!info)
            return Close();
        _end = info->ThimbleState->ExpiresAt;
        _view->back->isSilent = true; // sounds like a window that closes
        _view->back->CLICKED.Add(this, &EventThimblesWindowMediator::Leave);
        _view->info->CLICKED.Add(this, [this] { _windows->Open(EventThimblesInfoPopupData{}); });
        _view->progress->CLICKED.Add(
            this, [this] { _windows->Open(EventThimblesCheckpointsPopupData{.EventKey = _data->EventKey}); });
        _view->prize->CLICKED.Add(this, &EventThimblesWindowMediator::ExplainPrize);
        _view->bet->CLICKED.Add(this, &EventThimblesWindowMediator::RaiseBet);
        _view->play->CLICKED.Add(this, &EventThimblesWindowMediator::OnPlay);
        // Each button captures its own index by value and hands it to _pick, where Play is waiting
        // for it.
        for (int32_t i = 0; i < _view->lift->cups.Count(); ++i)
            _view->lift->cups[i]->button->CLICKED.Add(this, [this, i] { _pick.Set(i); });
        _timer->ONE_SECOND_TICK.Add(this, &EventThimblesWindowMediator::OnSecond);
        _inventory->ITEM_ADDED.Add(this, [this](const Item&, int64_t) { ShowBalance(); });
        // Cups can be tapped only while Play waits for a pick, so they start locked.
        SetCupsLocked(true);
        Link();
        // Called by hand so that the time is there before the first tick. It needs _end, and if
        // the event is already over it starts End.
        OnSecond();
        ShowFloor();
        // A newcomer starts with a bet of 1, the one whose cost CupsTutorial checks. Others start
        // with the highest bet in the list.
        bool isNew =
            info->ThimbleState->PlaysCount == 0 || !HasLearned(_tutorials.Get(), TutorialType::ThimblesPlay);
        SetBet(isNew ? 1 : info->GetMultipliers().back());
        _view->tokens->SetValue(info->Balance);
        // An event without an icon of its own keeps the pictures that BuildControls gave the
        // counter and the price.
        if (const String& currency = info->UI.CurrencyIcon; !currency.empty()) {
            for (const Ref<Image>& token : {Ref<Image>(_view->tokens->icon), Ref<Image>(_view->token)})
                token->SetSprite(Assets::Load<Sprite>(currency));
        }
        _view->lift->Arrive();
    }

    void Link()
    {
        _links->Link(UILinkKey::ThimblesEvent_View, _view);
        _links->Link(UILinkKey::ThimblesEvent_PlayButton, _view->play);
        _links->Link(UILinkKey::ThimblesEvent_Progress, _view->progress);
        _links->Link(UILinkKey::ThimblesEvent_Tokens, _view->tokens->icon);
        // Adds the index to the first key, so the keys of the cups must follow one another in the
        // enum: index 2 gives the second key after Thimble_1. CupsTutorial counts on the same
        // order.
        for (int32_t i = 0; i < _view->lift->cups.Count(); ++i)
            _links->Link(UILinkKey(int32_t(UILinkKey::ThimblesEvent_Thimble_1) + i), _view->lift->cups[i]);
    }

    // Empty when the manager has no info for this event. Ask again after a play or a new bet
    // instead of keeping an older result.
    std::optional<GameThimbleInfo> GetInfo() const { return _thimbles->GetInfo(_data->EventKey); }

    void Leave()
    {
        // The back button is silent, so the sound is played here, which also covers the call from
        // End.
        _audio->Play("ui_common_window_close", AudioClipChannel::Sound);
        _view->back->SetInteractable(false);
        // Not awaited, unlike in Climb, so closing the window doesn't wait for the doors.
        _view->lift->CloseDoors();
        _thimbles->CloseWindow();
    }

    // --- What the player sees

    void ShowFloor()
    {
        GameThimbleInfo info = *GetInfo();
        // The index counts from 0 and the player from 1: index 2 is shown as floor 3.
        int32_t floor = info.ThimbleState->StageIndex;
        _view->floor->SetText(
            info.LastStage ? _texts->Get("CUPS_TOP_FLOOR") : Format(_texts->Get("CUPS_FLOOR"), floor + 1));
        SetActive(_view->points, !info.LastStage);
        SetActive(_view->prize, !info.LastStage);
        SetActive(_view->onTop, info.LastStage);
        // Kept in a field because a play moves the state on before its points are shown. HopPoints
        // still needs the goal of the floor that the player is leaving.
        _goal = info.StageConfig->TargetPoints;
        _view->points->Show(info.ThimbleState->StagePoints, _goal);
        _view->prizePicture->SetSprite(Assets::Load<Sprite>(info.IsChest(info.StageConfig->StageReward)
                                                                ? std::string(info.UI.ChestIcon)
                                                                : "icon_reward_box_thimbles_01"));

        // Emptied first, or each climb would add another set of dots. The template lies beside the
        // row, not in it, and so survives.
        DestroyChildren(_view->floors->Object());
        for (int32_t i = 0; i < info.FloorsCount(); ++i) {
            Ref<Image> dot = Clone(_view->dot, _view->floors->Object());
            // On index 2 of five floors, dots 0 and 1 are leaf, dot 2 is orange and larger, and
            // dots 3 and 4 are sand.
            dot->SetColor(i < floor ? Theme::leaf : i == floor ? Theme::orange : Theme::sand);
            dot->GetTransform()->SetLocalScale(Vec3(i == floor ? 1.4f : 1));
        }
    }

    void ExplainPrize()
    {
        // Until the lesson about floors is learned, a tap on the prize acts as a tap on the board
        // and opens the popup of floors instead of a tooltip.
        if (!HasLearned(_tutorials.Get(), TutorialType::ThimblesProgress))
            return _view->progress->Click(); // where the lesson's hand points, too
        if (auto tooltip = _tooltips->ShowTooltip<RewardsTooltipView>({.Target = _view->prize->Object()}))
            tooltip->SetItems(_items->ToRewards(GetInfo()->StageConfig->StageReward));
    }

    void ShowBalance()
    {
        // Tested here, unlike elsewhere, because items can also arrive after End has cleared the
        // event. A new balance can change which bets are within reach, so the button is coloured
        // again.
        if (auto info = GetInfo()) {
            _view->tokens->CountTo(info->Balance);
            ColourBet(*info);
        }
    }

    // Marks the highest bet within reach, as the board's button does.
    void ColourBet(const GameThimbleInfo& info)
    {
        // Compares with >= because the list can shrink below the current bet: a bet of 5 still
        // counts as highest when the list now ends at 2.
        bool isMax = info.ThimbleState->Multiplier >= info.GetMultipliers().back();
        _view->bet->targetGraphic->SetColor(isMax ? Theme::grape : Theme::azure);
    }

    void SetBet(int32_t multiplier)
    {
        // The manager must know the bet first, since the info read next is what ColourBet judges
        // by.
        _thimbles->SetMultiplier(_data->EventKey, multiplier);
        GameThimbleInfo info = *GetInfo();
        _view->multiplier->SetText(Format("×{0}", multiplier));
        _view->price->SetText(PriceFormat::Format(info.GetPlayCost(multiplier), 5));
        ColourBet(info);
        for (const Ref<CupItemView>& cup : _view->lift->cups)
            cup->SetMultiplier(multiplier);
    }

    // Changes to the next bet that the player can pay, and from the highest one back to the lowest.
    void RaiseBet()
    {
        Log::Info(LogChannel::Game, "OnMultiplierClick");
        GameThimbleInfo info = *GetInfo();
        std::vector<int32_t> bets = info.GetMultipliers();
        // Finds the first bet above the current one, so the list must be ascending and not empty.
        // With 1, 2 and 5, a bet of 2 becomes 5, and 5 finds nothing and returns to 1. A bet that
        // isn't in the list works too: 3 becomes 5.
        auto next = std::ranges::upper_bound(bets, info.ThimbleState->Multiplier);
        SetBet(next == bets.end() ? bets[0] : *next);
        _audio->Play("sfx_thimbles_multiplier_apply", AudioClipChannel::Sound);
        for (const Ref<CupItemView>& cup : _view->lift->cups)
            Tween::PunchScale(cup->cup, Vec3(0.08f), 0.3f, 4);
    }

    // Leaves out the cups, which have a lock of their own: they must take taps while everything
    // else is locked.
    void SetLocked(bool isLocked)
    {
        for (const Ref<Button>& button :
            {_view->back, _view->info, _view->progress, _view->prize, _view->play, _view->bet})
            button->SetInteractable(!isLocked);
    }

    void SetCupsLocked(bool isLocked)
    {
        for (const Ref<CupItemView>& cup : _view->lift->cups)
            cup->button->SetInteractable(!isLocked);
    }

    // --- A play

    void OnPlay()
    {
        Log::Info(LogChannel::Game, "OnPlayClick");
        GameThimbleInfo info = *GetInfo();
        int32_t bet = info.ThimbleState->Multiplier;
        // Too few tokens for this bet but enough for a bet of 1 only lowers the bet, and the
        // player has to tap again. With 30 tokens, a bet costing 50 and a lowest cost of 10,
        // nothing is played yet. Below 10, tokens are offered, and the toast is shown only if that
        // fails.
        if (info.Balance >= info.GetPlayCost(bet))
            _playing = Start(Play());
        else if (info.Balance >= info.GetPlayCost(1))
            SetBet(info.GetMultipliers().back());
        else if (!OfferTokens())
            _toasts->Show("LUCKY_CUPS_NOT_ENOUGH_TOKENS");
    }

    // Returns false if no tokens are for sale, or if too little time is left to use them.
    bool OfferTokens()
    {
        constexpr std::string_view placement = "Thimbles";
        std::vector<OfferItemInfo> offers = _gameOffers->GetOffers(placement);
        // The lowest Priority wins, and the earlier offer among equals. An empty list gives end,
        // which is tested before the offer is read.
        auto first = std::ranges::min_element(offers, {}, &OfferItemInfo::Priority);
        TimeSpan left = _end - _clock->GetTime().dateTime;
        if (first == offers.end() || left < _thimbles->GetEvent(_data->EventKey).OfferThreshold)
            return false;
        EventThimblesOfferPopupData data;
        data.Offer = *first;
        data.From = {placement, PurchaseTriggerId::OfferPopup, PurchaseTriggerSourceId::Manual};
        data.EventEnd = _end;
        _windows->Open(std::move(data));
        return true;
    }

    // The tokens are taken when the player picks a cup, and what it brings is owed at once.
    Routine Play()
    {
        // Leaves before anything is locked if there is nothing to play for. Otherwise there must
        // be at least three rewards, as the log line reads three.
        std::vector<ThimbleReward> rewards = _thimbles->GetPlayRewards(_data->EventKey);
        if (rewards.empty())
            co_return;
        Log::Info(LogChannel::Game, "[ThimblesPlayAction] InitRewards = {};{};{}", TypeOf(rewards[0]),
            TypeOf(rewards[1]), TypeOf(rewards[2]));
        SetLocked(true);
        _audio->Play("sfx_thimbles_play_button_click", AudioClipChannel::Sound);
        _vibration->Play(VibrationType::SelChanged);
        GameThimbleInfo info = *GetInfo();
        // Only the counter falls here, say from 30 to 20 at a cost of 10. ShowBalance sets it to
        // the true balance after the pick.
        _view->tokens->CountTo(info.Balance - info.GetPlayCost(info.ThimbleState->Multiplier));
        // Shuffles from the last entry down, changing each with one at or before its place. This
        // decides only under which cup each prize is shown; the log line above keeps the manager's
        // order.
        for (int32_t i = int32_t(rewards.size()) - 1; i > 0; --i)
            std::swap(rewards[size_t(i)], rewards[size_t(LooksRandom::Range(0, i + 1))]);
        co_await _view->lift->ShowPrizes(rewards);
        // CupsTutorial holds the round here while it talks about the open prizes, and lowers the
        // flag when it is done or disposed.
        co_await Until([this] { return !_data->AreCupsExplained; });
        co_await _view->lift->CoverPrizes();
        co_await _view->lift->Whirl();
        // A fresh completion for each round, or the last pick would answer at once. It must be in
        // place before the cups are unlocked.
        _pick = {};
        SetCupsLocked(false);
        int32_t cup = co_await _pick.GetTask();
        SetCupsLocked(true);
        _vibration->Play(VibrationType::ImpactMedium);

        // The manager gets the event but not the cup, so the pick settles where the prize appears
        // and not what it is. If the play fails, the reveal is skipped and the window is unlocked
        // as usual.
        if (auto played = _thimbles->Play(_data->EventKey)) {
            // From here OnSecond lets the round run on even if the time is up, so the player sees
            // what the tokens brought. Once the flag falls, a later tick ends the event.
            _hasPicked = true;
            co_await Reveal(*played, *_view->lift->cups[cup]);
            if (played->PlayResult.ThimbleState.StageIndex > played->Before.StageIndex)
                co_await Climb(*played);
            _hasPicked = false;
        }
        info = *GetInfo();
        ShowBalance();
        std::vector<int32_t> bets = info.GetMultipliers();
        // Paying may have put the bet out of reach. If a bet of 5 was played and the list is now 1
        // and 2, the bet becomes 2.
        if (std::ranges::count(bets, info.ThimbleState->Multiplier) == 0)
            SetBet(bets.back());
        // Not even a bet of 1 can be paid. Unlike in OnPlay, no toast follows if there is nothing
        // to offer.
        if (info.Balance < info.GetPlayCost(1)) {
            co_await Seconds(1);
            OfferTokens();
        }
        SetLocked(false);
    }

    // Takes the result by value, so the coroutine has its own copy while it is suspended. The cup
    // is a reference and must outlive the reveal.
    Task<> Reveal(GameThimblesPlayInfo played, CupItemView& cup)
    {
        int32_t points = played.PlayResult.Reward.Points;
        bool isEmpty = points == 0 && played.Won.empty();
        cup.SetPrize(points, played.Won);
        co_await _view->lift->Lift(cup, isEmpty, played.PlayResult.Reward.RewardType);
        // Points come first; items are collected only if there are none, and an empty cup goes
        // straight to the pause.
        if (points > 0) {
            co_await HopPoints(cup, played.Before.StagePoints, points);
        } else if (!isEmpty) {
            _view->counters->Show(played.Won);
            co_await _actions->AddAction<CollectRewardAction>(cup.rewards)->WaitForCompletion();
            AudioHelper::TriggerPlay(AudioTrigger::PurchaseDoneOffer);
        }
        co_await SecondsOrTap(0.6);
        _view->lift->PutBack();
    }

    // Lets the points hop into the bar, each a note higher.
    Task<> HopPoints(CupItemView& cup, int32_t before, int32_t points)
    {
        constexpr int32_t notes = 8;
        // One piece per point, but no more than there are notes: 3 points send 3 pieces, 20 points
        // send 8.
        int32_t count = std::min(points, notes), goal = _goal;
        for (const char* sound : {"sfx_thimbles_points_transfer", "sfx_thimbles_tokens_transfer"})
            _audio->Play(sound, AudioClipChannel::Sound);
        for (int32_t i = 1; i <= count; ++i) {
            Ref<Image> piece = MakeFlyingPicture(_view->Object(), "icon_exp_thimbles_01", 110);
            piece->GetTransform()->SetPosition(cup.points->Position());
            Tween::Jump(piece, _view->bell->GetTransform()->Position(), 1.5f, 1, 0.5f).Then(this, [=, this] {
                Destroy(piece->Object());
                _audio->Play(fmt::format("sfx_thimbles_point_{}", i), AudioClipChannel::Sound);
                Tween::PunchScale(_view->bell, Vec3(0.2f), 0.2f);
                // Multiplies before dividing, so the last piece makes up the exact sum. With 10
                // points before, 20 won and a goal of 25, the first of 8 pieces shows 12, the
                // fourth 20, and the last 30, cut to 25.
                _view->points->Show(std::min(before + points * i / count, goal), goal);
            });
            co_await Seconds(0.14);
        }
        // Together with the pause in the loop, the last piece has 0.64 seconds to land before the
        // reveal goes on.
        co_await Seconds(0.5);
    }

    // The bar is full, so the lift goes to the next floor, or further.
    Task<> Climb(GameThimblesPlayInfo played)
    {
        _vibration->Play(VibrationType::NotifySuccess);
        ScatterSparks(_view->Object(), _view->points->GetTransform()->Position(), 16, 3);
        _view->counters->Show(played.Floors);
        // A climb may bring no items, and then no window opens. Otherwise the doors wait until
        // that window is done.
        if (!played.Floors.empty()) {
            co_await _windows->ShowChain(
                RewardVariationsPopupData{.Items = played.Floors, .Picture = "thimbles_header_01"});
            _vibration->Play(VibrationType::SelChanged);
        }
        // The order matters: the board changes to the new floor only between closing and opening
        // the doors.
        co_await _view->lift->CloseDoors();
        // Both ends are shown numbers, one above the index: from index 2 to 4 the lift rides from
        // 3 to 5.
        co_await _view->lift->Ride(
            played.Before.StageIndex + 1, played.PlayResult.ThimbleState.StageIndex + 1);
        ShowFloor();
        co_await _view->lift->OpenDoors();
    }

    // --- The end of the event

    void OnSecond()
    {
        double left = (_end - _clock->GetTime().dateTime).TotalSeconds();
        _view->timer->SetText(_texts->Get("ENDS_IN") + " " + _times->Format(std::max(left, 0.)));
        // The order of the tests matters. _isOver is set only when the time is up and no pick is
        // being shown, so a delayed end is tried again on the next tick, and End starts just once.
        if (left >= 0 || _hasPicked || std::exchange(_isOver, true))
            return;
        // A round still waiting for a pick has taken no tokens yet. Left running, it could unlock
        // the buttons while End is at work.
        Stop(_playing);
        Start(End());
    }

    Routine End()
    {
        SetLocked(true);
        _view->lift->Hush();
        if (_windows->IsOpened(EventThimblesInfoPopupData::Id()))
            _windows->Close(EventThimblesInfoPopupData::Id());
        co_await _windows->Ask(EventThimblesEndPopupData{});
        // Copied before ClearInactiveThimbles, which may drop the event that holds these keys.
        List<String> tokens = _thimbles->GetEvent(_data->EventKey).ResourceKeys;
        // Must come before the exchange, so that tokens still owed are in the inventory and count.
        PayTokens();
        _thimbles->ClearInactiveThimbles();
        for (const String& token : tokens) {
            if (_thimbles->CanExchange(token))
                co_await _windows->ShowChain(EventThimblesConversionPopupData{.ResourceKey = token});
        }
        Leave();
    }

    // Later nobody takes those that the player has just bought. Prizes wait for their windows.
    void PayTokens()
    {
        // Walks over a copy, because paying may change the list of owed entries.
        for (const OwedEntry& owed : List(_owed->GetState()->Owed)) {
            // One event token is enough to have the whole entry paid; entries without any stay
            // owed.
            if (ItemsHelper::GetItemsByType(owed.Items, ItemType::EventResource) > 0)
                _owed->Pay(owed.Id);
        }
    }

    DateTime _end;
    int32_t _goal = 0; // in points, on this floor
    // Kept so that OnSecond can stop a round when the event ends.
    RoutineHandle _playing;
    // Set by the cup buttons and awaited by Play, which renews it each round.
    Completion<int32_t> _pick;
    bool _hasPicked = false; // the player has chosen a cup and sees what came of it
    bool _isOver = false;

    Inject<ActionManager> _actions{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GameThimblesManager> _thimbles{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<IAudioManager> _audio{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<ITutorials> _tutorials{this};
    Inject<InventoryManager> _inventory{this};
    Inject<LocalizationManager> _texts{this};
    Inject<OwedItems> _owed{this};
    Inject<TimeManager> _times{this};
    Inject<ToastManager> _toasts{this};
    Inject<UILinkStorageManager> _links{this};
    Inject<VibrationManager> _vibration{this};
};

// --- How it looks

void BuildProgress(Build& b)
{
    b.Panel("board", Top(100).Sized(880, 176), Theme::card, [&] {
        // Covers the whole board without being seen. It is built first, so that the prize button,
        // built last, lies above it and gets its own taps.
        b.Button("progress", Fill(), Theme::clear, [] {});
        b.Image("bell", Left(30).Sized(100, 100), "icon_exp_thimbles_01");
        b.Caption("floor", Corner(Edge::Left, Edge::Top, 150, 14).Sized(300, 68), 48);
        b.Row("floors", Corner(Edge::Right, Edge::Top, 200, 14).Sized(230, 68))
            ->SetChildAlignment(Alignment::MiddleRight);
        b.Sleeping<Image>("dot", Size(24, 24), {.color = Theme::sand, .corners = 12}, [] {});
        b.Progress("points", Corner(Edge::Left, Edge::Bottom, 150, 26).Sized(530, 56));
        // Takes the same corner as the bar and stays hidden until ShowFloor swaps the two on the
        // last floor.
        b.Text("onTop", Corner(Edge::Left, Edge::Bottom, 150, 26).Sized(700, 56), Theme::textSize,
             "CUPS_TOP_FLOOR_TEXT")
            .Hidden();
        b.Button("prize", Right(24).Sized(150, 150), Theme::clear,
            [&] { b.Image("prizePicture", Size(126, 126), "icon_reward_box_thimbles_01"); });
    });
}

void BuildControls(Build& b)
{
    b.Panel("desk", Bottom(0).Sized(1600, 340), {.color = Theme::cream, .corners = 48, .roundAt = Edge::Top},
        [&] {
            b.Panel("tokens", Centre(-390, 0).Sized(230, 200), Theme::row, [&] {
                b.Image("icon", Top(16).Sized(96, 96), "thimble-token");
                b.Caption("number", Bottom(14).Sized(200, 70), 62);
            });
            // Play reaches 245 to each side of the middle, and its neighbours begin at 390 - 115 =
            // 275, which leaves a gap of 30.
            b.Button("play", Size(490, 214), Theme::mainButton, [&] {
                b.Caption("caption", Top(14).Sized(440, 120), 104, "PLAY");
                b.Image("token", Bottom(16).Moved(-40, 0).Sized(50, 50), "thimble-token");
                b.Caption("price", Bottom(14).Moved(36, 0).Sized(100, 56), 46);
            });
            b.Button("bet", Centre(390, 0).Sized(230, 200), Theme::goButton, [&] {
                b.Caption("multiplier", Top(20).Sized(200, 90), 78);
                b.Caption("caption", Bottom(16).Sized(200, 60), Theme::counterSize, "BET");
            });
        });
}

void BuildThimblesWindow(Build& b)
{
    b.Page(Color::Hex(0x245a6e), Color::Hex(0x438f9b), [&] {
        for (auto [name, side, sign, size] :
            {std::tuple("back", Edge::Left, "‹", 110.f), {"info", Edge::Right, "?", 84.f}}) {
            b.Button(name, Corner(side, Edge::Top, -14, -50).Sized(110, 110), Theme::pictureButton,
                [&] { b.Caption("sign", Centre(0, 4).Sized(110, 150), size)->SetText(sign); });
        }
        BuildTimer(b, Top(-31));
        b.Use<PassingCountersView>("counters");
        BuildProgress(b);
        // Fills the space between board and desk. The board ends at 100 + 176 = 276, so 286 leaves
        // a gap of 10, and 340 is the height of the desk; change them together.
        b.Box("shaft", Stretch(0, 286, 0, 340), [&] { b.Use<ThimblesLiftView>("lift"); });
        BuildControls(b);
    });
}

}

void AddThimblesWindow(ModuleManager& modules)
{
    modules.AddWindow<EventThimblesWindowMediator>(BuildThimblesWindow);
}

}
