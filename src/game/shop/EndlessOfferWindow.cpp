/*
 * Sells a chain of offers one after another and pays out the prizes at its checkpoints. The window
 * keeps a copy of the chain as it is shown and builds the cards from it; comparing that copy with
 * the newest chain tells whether to redraw, animate or close. A tap starts Buy, which sells, waits
 * until the content has been handed over, and lets MoveOn bring the next card and claim prizes.
 * Meanwhile the busy flag holds off other purchases and redraws from outside, so whoever clears it
 * has to call ShowNewest afterwards to catch up.
 */
#include "game/shop/EndlessOfferWindow.h"

#include "app/audio/AudioHelper.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "framework/actions/ActionManager.h"
#include "framework/log/Log.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/CollectRewardAction.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/AdsManager.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferPrizes.h"
#include "game/shop/PriceButton.h"
#include "game/shop/ShopCounters.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "ui/core/ToastManager.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/widgets/TimerPill.h"
#include "ui/windows/TimedMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

using enum EndlessOfferItemState;

// The place of a card. Nearer cards are larger, and the way winds down from them.
struct CardPlace {
    // Measured from the top centre of the box of cards, with y negative downwards. The first card
    // has its middle at -260 and a height of 520, so its top edge touches the box.
    Vec2 middle, size;
};
// In the order of sale: the large card, then a row from left to right, then one from right to
// left. PlaceOf doesn't check its index, so a row may have at most these six cards.
constexpr CardPlace places[] = {
    {{0, -260}, {990, 520}},
    {{-262, -765}, {466, 390}},
    {{262, -765}, {466, 390}},
    {{346, -1185}, {298, 350}},
    {{0, -1185}, {298, 350}},
    {{-346, -1185}, {298, 350}},
};
constexpr CardPlace lastOfFour{{0, -1185}, {990, 350}}; // fills the places that a row of four leaves empty

// On a long phone all of them are higher.
Vec2 Stretched(Vec2 place)
{
    // Only the height changes. With a factor of 1.35 a middle at -260 moves to -351 and a height
    // of 520 becomes 702, while widths and columns stay.
    return place * Vec2(1, Tall(1, 1.35f));
}

CardPlace PlaceOf(size_t card, size_t count)
{
    // The fourth of four cards fills the whole last row. The fourth of five takes the narrow place
    // on the right, and the fifth the one in the middle.
    const CardPlace& place = card == 3 && count == 4 ? lastOfFour : places[card];
    return {Stretched(place.middle), Stretched(place.size)};
}

class EndlessOfferItemView : public Component {
public:
    SLOT(Image, paper);
    SLOT(Rays, rays);
    SLOT(PaperRewardCellsView, rewards);
    SLOT(PriceButtonView, price);
    SLOT(Text, tick);
    SLOT(LayoutRect, points);
    SLOT(Image, pointsIcon);
    SLOT(Text, amount);

    void Lie(const CardPlace& place);
    void SetState(EndlessOfferItemState state, const OfferItemInfo& offer);
    Routine Tick(); // ticks off what was bought
};

void EndlessOfferItemView::Lie(const CardPlace& place)
{
    // Decided after stretching: a card 390 high counts as small, but with a factor of 1.35 it has
    // about 526 and gets the large button. A height of 520 leaves 310 for the rewards, and one of
    // 350 leaves 188.
    bool isLarge = place.size.y > 400;
    float priceHeight = isLarge ? 140 : 92, room = place.size.y - priceHeight - 70;
    RectOf(*this)->SetAnchoredPosition(place.middle);
    RectOf(*this)->SetSize(place.size);
    Top(20).Sized(place.size.x - 50, room).ApplyTo(*RectOf(*rewards));
    // The button is 640 wide on the first card, and 418 on one that is 466 wide.
    Bottom(34).Sized(std::min(640.f, place.size.x - 48), priceHeight).ApplyTo(*RectOf(*price));
}

void EndlessOfferItemView::SetState(EndlessOfferItemState state, const OfferItemInfo& offer)
{
    Plate ready{.color = Theme::cream, .corners = 36, .edge = 14, .shadow = 8};
    paper->SetPlate(state == Bought ? Plate{.color = Theme::cream.WithAlpha(0.5f), .corners = 36} : ready);
    // The price is filled in for each state. A locked card still shows it, and a bought one hides
    // it behind the tick.
    price->Show(offer);
    if (state == Locked)
        price->Lock();
    SetActive(rays, state == CanBuy);
    SetActive(price, state != Bought);
    SetActive(tick, state == Bought);
}

Routine EndlessOfferItemView::Tick()
{
    // Buy ticks the card as soon as the content is there, and MoveOn asks for it again. The second
    // call ends here, without another sound or animation.
    if (tick->Object()->IsActive())
        co_return;
    AudioHelper::TriggerPlay(AudioTrigger::PurchaseDoneOffer);
    AudioHelper::TriggerPlay(AudioTrigger::ItemDisappearOffer, 0.5f);
    SetActive(price, false);
    SetActive(tick, true);
    // Starts from nothing, so that the tween below lets it grow to full size.
    tick->GetTransform()->SetLocalScale({});
    co_await Tween::Scale(tick, 1, 0.3f).With(Ease::OutBack);
    co_await Seconds(0.3);
}

class EndlessOfferWindowView : public Component {
public:
    SLOT(ShopCountersView, counters);
    SLOT(Image, ground);
    SLOT(OfferPictureView, picture);
    SLOT(Text, title);
    SLOT(Text, timer);
    SLOT(Text, description);
    SLOT(Button, close);
    SLOT(LayoutRect, checkpoint); // in place of the description
    SLOT(Image, pointsIcon);
    SLOT(ProgressBar, progress);
    SLOT(RewardLineView, prize);
    SLOT(LayoutRect, cards);
    TEMPLATE(EndlessOfferItemView, card);
    SLOTS(LayoutRect, links); // from each card to the next
};

class EndlessOfferWindowMediator : public TimedMediator<EndlessOfferWindowView, EndlessOfferWindowData> {
public:
    ~EndlessOfferWindowMediator() override { AudioHelper::TriggerPlay(AudioTrigger::OfferWindowsDisappear); }

private:
    // Follows the close button, not the busy flag: Buy frees the button early, and the escape key
    // has to agree with it.
    bool CanCloseByEscape() const override { return _view->close->Interactable(); }
    bool IsBusy() const override { return _isBusy; }

    void Bind() override
    {
        AudioHelper::TriggerPlay(AudioTrigger::EndlessOfferAppear);
        _view->title->SetText(_texts->Get(_data->ChainInfo.Look.Title));
        _view->description->SetText(_texts->Get(_data->ChainInfo.Look.Description));
        ShowLook(_data->ChainInfo.Look,
            {.title = _view->title, .ground = _view->ground, .picture = _view->picture});
        _families->CHANGED.Add(this, &EndlessOfferWindowMediator::ShowNewest);
        _iap->PURCHASED.Add(this, &EndlessOfferWindowMediator::OnPurchased);
        // A false result ends the wait in Buy without a tick, and IsReceived then answers false.
        _iap->TIMEOUT.Add(this, [this] { _isReceived.Set(false); });
        _windows->OPEN.Add(this, [this](WindowId, const AnyWindowData& data) { OnWindowOpened(data); });
        // Has to come before CollectPrizes, which reads the chain that this call stores.
        ShowNewest();
        Start(CollectPrizes());
        ShowTimeUntil(_data->ChainInfo.End); // at which the window closes unless it is busy
    }

    // --- The row

    // It also moves on by itself, when an old payment has come at last.
    void ShowNewest()
    {
        // Changes during a purchase are left alone, since a redraw would destroy the card that is
        // being animated. The routine that was busy calls this again at its end.
        if (_isBusy)
            return;
        auto chain = _families->GetChain(_data->ChainInfo.Key);
        if (!chain)
            Close();
        else if (_cards.empty() || chain->GetStage() != _chain.GetStage())
            Show(*chain);
    }

    void Show(const EndlessOfferInfo& chain)
    {
        // Stored first, because MakeCard and ShowCheckpoint take the picture, the points and the
        // prize from it.
        _chain = chain;
        for (const Ref<EndlessOfferItemView>& old : std::exchange(_cards, {}))
            Destroy(old->Object());
        for (size_t i = 0; i < chain.Row.size(); ++i)
            _cards.push_back(MakeCard(chain.Row[i], PlaceOf(i, chain.Row.size())));
        // One link fewer than cards: a row of four shows links 0 to 2 and hides the rest.
        for (int32_t i = 0; i < _view->links.Count(); ++i)
            SetActive(_view->links[size_t(i)], i + 1 < std::ssize(chain.Row));
        ShowCheckpoint();
    }

    Ref<EndlessOfferItemView> MakeCard(const EndlessOfferItem& item, const CardPlace& place)
    {
        // Dereferenced without a check, so each offer in a row must have its info.
        OfferItemInfo offer = *_gameOffers->GetInfo(item.Offer);
        Ref<EndlessOfferItemView> card = Clone(_view->card, _view->cards->Object());
        card->Lie(place);
        card->rewards->SetItems(offer.ToRewards());
        card->SetState(item.State, offer);
        SetActive(card->points, item.Points > 0 && item.State != Bought);
        card->pointsIcon->SetSprite(Assets::Load<Sprite>(_chain.Look.PointsIconImage));
        card->amount->SetText(Format("+{0}", item.Points));
        // The state may be captured because a new state always comes with a new card. A locked
        // card answers even during a purchase. The other branch buys the chain's current offer,
        // whichever card was tapped.
        card->price->button->CLICKED.Add(this, [this, state = item.State] {
            if (state == Locked)
                Refuse();
            else if (!_isBusy)
                Start(Buy());
        });
        return card;
    }

    void ShowCheckpoint()
    {
        // Checkpoint and description are built at nearly the same height, so just one of them may
        // be active.
        SetActive(_view->checkpoint, _chain.Checkpoint.has_value());
        SetActive(_view->description, !_chain.Checkpoint);
        if (!_chain.Checkpoint)
            return;
        _view->pointsIcon->SetSprite(Assets::Load<Sprite>(_chain.Look.PointsIconImage));
        _view->progress->Show(_chain.Points, _chain.Checkpoint->cost);
        _view->prize->SetItems(_items->ToRewards(_gameOffers->ConvertToItems(_chain.Checkpoint->rewards)));
    }

    void Refuse()
    {
        AudioHelper::TriggerPlay(AudioTrigger::BlockedItemOffer);
        _toasts->Show("OFFER_CHAIN_LOCKED");
    }

    // --- Buying

    Routine Buy()
    {
        auto chain = _families->GetChain(_data->ChainInfo.Key);
        // The newest chain is compared by position with the one on screen, so that a tap can't buy
        // an offer the player hasn't been shown.
        if (!chain || !chain->Current() || chain->Current()->Position != _chain.Current()->Position)
            co_return ShowNewest(); // what was tapped is sold already

        SetBusy(true);
        // A new completion, so that neither the result of an earlier purchase nor a popup that
        // still holds the old one can end this wait.
        _isReceived = {};
        // Counted before the sale opens any window, as IsReceived takes every window above this
        // number for progress.
        _windowsBelow = _windows->TotalOpened();
        const Offer& offer = chain->Current()->Offer;
        Log::Info(LogChannel::Game, "Buy chain offer: {}", offer.Key());
        // OnPurchased and OnWindowOpened recognize the purchase by the open id in this payload.
        IapPayload payload = MakePayload(offer, _data->From, _data->OpenId);
        payload.ChainKey = chain->FullKey;
        payload.OfferType = OfferType::Endless;
        // The content may arrive before the sale has its answer, or after it, so both are awaited
        // at once.
        Task<bool> sale = Sell(*chain, payload), received = _isReceived.GetTask();
        // Index 1 is the content. It can also end with false after a timeout, and then the card
        // gets no tick yet.
        if (co_await WhenAny(sale, received) == 1 && received.Result()) {
            _view->close->SetInteractable(true); // the chain may take its time to move on
            co_await CurrentCard()->Tick();
        }
        // Content that is already flying proves the sale, even if the sale itself reports a
        // failure.
        bool isSold = co_await sale || _isFlying; // though the answer was lost
        if (isSold && co_await IsReceived())
            co_await MoveOn();
        // Cleared before the redraw, which would otherwise return at once.
        SetBusy(false);
        ShowNewest(); // if anything else has come meanwhile
    }

    // A purchase that nobody recognizes must not keep the player here: false if nothing happens for some
    // time.
    Task<bool> IsReceived()
    {
        constexpr int32_t patience = 8; // seconds
        Task<bool> received = _isReceived.GetTask();
        // Each round waits up to a second, so eight quiet rounds end it. A reset to 0 is followed
        // by the loop's own step to 1, which leaves seven more rounds once the last window has
        // closed or the flight is over.
        for (int32_t quiet = 0; quiet < patience && !received.IsDone(); ++quiet) {
            co_await UntilOrLate([received] { return received.IsDone(); }, 1);
            if (_isFlying || _windows->TotalOpened() > _windowsBelow)
                quiet = 0;
        }
        // Finished isn't enough: a timeout also finishes the task, but with false.
        co_return received.IsDone() && received.Result();
    }

    Task<bool> Sell(EndlessOfferInfo chain, IapPayload payload)
    {
        // A reference into the coroutine's own copy of the chain, so it stays valid across the
        // waits below.
        const Offer& offer = chain.Current()->Offer;
        if (!offer.IsAd())
            co_return (co_await _iap->BuyChainOffer(chain, payload)).status == PurchaseStatus::Success;
        // The limits are counted for this placement when the advertisement has paid.
        payload.AdsPlacement = OfferPlacement::Endless;
        AdsBuyResult watched = co_await _ads->Buy(offer, payload, {}, chain);
        // An advertisement returns its items here, while other content comes through OnPurchased
        // or the result popup. The flight isn't awaited; Buy learns of its end from IsReceived.
        if (watched.Success)
            Start(Collect(watched.Items));
        co_return watched.Success;
    }

    void SetBusy(bool isBusy)
    {
        _isBusy = isBusy;
        _view->close->SetInteractable(!isBusy);
    }

    Ref<EndlessOfferItemView> CurrentCard() const
    {
        // Current() points into the row, and the cards have the row's order, so the distance from
        // its start is the card's index: the third item gives 2. There must be a current item.
        return _cards[size_t(_chain.Current() - _chain.Row.data())];
    }

    // Lets the content of a free offer fly from its card. If it comes too late for that, it is credited
    // without a word.
    void OnPurchased(const PurchaseDto& purchase, const IapPayload& payload)
    {
        // Only a free purchase of this very window is taken. Paid content is left to the result
        // popup, and that of an advertisement to Sell.
        if (_isBusy && _chain.Current() && payload.IsFree && payload.OpenId == _data->OpenId)
            Start(Collect(_iap->CompletePurchase(purchase)));
    }

    Routine Collect(Rewards won)
    {
        // Set before the wait, since Buy reads it as proof of the sale and IsReceived as a sign
        // that something is still happening.
        _isFlying = true;
        Ref<RewardCellsView> rewards = CurrentCard()->rewards;
        // The card now holds what was really won, and that is what flies from it.
        rewards->SetItems(won);
        co_await _actions->AddAction<CollectRewardAction>(rewards)->WaitForCompletion();
        _isFlying = false;
        // Comes last, because it lets Buy go on to MoveOn, which may shrink and destroy the card
        // that the rewards fly from.
        _isReceived.Set(true);
    }

    // Content that was paid for is handed over in a window, and packs and chests in it open.
    void OnWindowOpened(const AnyWindowData& window)
    {
        auto result = window.As<ShopPurchaseResultPopupData>();
        // The callback holds its own copy of the completion instead of this window, so it can
        // still run when the window is gone.
        if (result && ZandorraIapManager::GetPayload(result->Purchase).OpenId == _data->OpenId)
            result->AlsoCall([isReceived = _isReceived] { isReceived.Set(true); });
    }

    // --- What follows

    // The bought card gets its tick and goes, the others move up, and the next one opens. At the chain's end
    // all stay where they are.
    Routine MoveOn()
    {
        // Until Show is called below there are two states: the stored chain is the one before the
        // purchase, and this one is the one after it.
        auto chain = _families->GetChain(_data->ChainInfo.Key);
        if (!chain)
            co_return;
        // Taken while the stored chain still has the bought item as its current one.
        Ref<EndlessOfferItemView> bought = CurrentCard();
        co_await bought->Tick();
        // The points fly from the bought card, so this has to end before the card shrinks or is
        // rebuilt.
        if (_chain.Checkpoint)
            co_await EarnPoints(*bought, *chain);
        // A row that began at position 4 and now begins at 5 has moved. At the chain's end the
        // first position stays, and only the states change. It must be compared before Show
        // replaces the stored chain.
        bool isMoving = chain->Row[0].Position != _chain.Row[0].Position;
        if (isMoving)
            co_await Tween::Scale(bought, 0, 0.2f).With(Ease::InBack);
        Show(*chain);
        if (isMoving) {
            // The stored chain is the new one by now, so this is the last offer of the new row.
            _data->TellNewOffer(_chain.Row.back().Offer);
            MoveUp();
        }
        if (_chain.Current())
            AudioHelper::TriggerPlay(AudioTrigger::UnlockOfferItem);
        // Still part of the purchase, so the player can't buy the next offer before due prizes
        // have been claimed.
        co_await CollectPrizes();
    }

    // Show has already put the cards in their final places. Each is set back to the place behind
    // it and glides forward: the first starts at (-262, -765) with a scale of 466 / 990, about
    // 0.47.
    void MoveUp()
    {
        constexpr float seconds = 0.45f;
        AudioHelper::TriggerPlay(AudioTrigger::ShiftOfferItem);
        for (size_t i = 0; i < _cards.size(); ++i) {
            // The sixth card has no place behind it, and looking for one would run past the end of
            // the table. It grows from nothing where it stands.
            bool isNew = i + 1 == std::size(places);
            CardPlace place = PlaceOf(i, _cards.size()), from = PlaceOf(isNew ? i : i + 1, _cards.size());
            RectOf(*_cards[i])->SetAnchoredPosition(from.middle);
            RectOf(*_cards[i])->SetLocalScale(Vec3(isNew ? 0 : from.size.x / place.size.x));
            Tween::MoveAnchored(_cards[i], place.middle, seconds).With(Ease::InOutQuad);
            Tween::Scale(_cards[i], 1, seconds).With(isNew ? Ease::OutBack : Ease::InOutQuad);
        }
    }

    Routine EarnPoints(EndlessOfferItemView& card, EndlessOfferInfo chain)
    {
        // The stored chain gives the old total and the bought item's points, and the parameter
        // gives the new total.
        int32_t points = _chain.Current()->Points, cost = _chain.Checkpoint->cost;
        if (points == 0)
            co_return;
        SetActive(card.points, false);
        RewardFlight flight{.Amount = points,
            .Picture = _chain.Look.PointsIconImage,
            .Start = card.pointsIcon->GetTransform(),
            .End = _view->pointsIcon->GetTransform()};
        co_await _actions->AddAction<FlyRewardsAction>(flight)->WaitForCompletion();
        constexpr float seconds = 0.5f;
        // Runs beside the bar for the same time. With 30 points, 10 more and a cost of 50, the
        // number counts from 30 to 40 while the bar moves to 0.8.
        CountIn(_view->progress->number, _chain.Points, chain.Points, seconds,
            [cost](int64_t count) { return Format("{0} / {1}", count, cost); });
        co_await _view->progress->MoveTo(float(chain.Points) / float(cost), seconds);
    }

    // Whatever the points have reached. What the service refuses now is claimed the next time.
    Routine CollectPrizes()
    {
        // The new points may have reached more than one checkpoint. Show at the end of each round
        // stores the next state, which this condition then asks.
        while (_chain.CanClaim()) {
            SetBusy(true);
            _windows->Open(LoadingPopupData{.Animated = true}); // else the next offer seems to be dead
            std::optional<Rewards> prize = co_await _prizes->ClaimCheckpoint(_chain.Key, _data->OpenId);
            _windows->Close(LoadingPopupData::Id());
            // No value means refused. An empty prize counts as claimed and opens no window, and
            // any other is awaited until its window is done.
            if (!prize)
                _toasts->Show("TRY_AGAIN_SOON");
            else if (!prize->empty())
                co_await _windows->ShowChain(RewardWindowData{.Items = *prize});
            auto chain = _families->GetChain(_data->ChainInfo.Key);
            // After a refusal the checkpoint can still be claimed, so going on would ask for it
            // over and over.
            if (!prize || !chain)
                break;
            Show(*chain);
        }
        // Reached even if there was nothing to claim, as when the window has just opened.
        SetBusy(false);
        ShowNewest(); // a chain that is over goes if its prize is refused
    }

    EndlessOfferInfo _chain; // as it is shown
    std::vector<Ref<EndlessOfferItemView>> _cards;
    bool _isBusy = false;
    bool _isFlying = false;       // what was free
    int32_t _windowsBelow = 0;    // while it was bought; this one is the last of them
    Completion<bool> _isReceived; // what was just bought; false: it takes its time

    Inject<ActionManager> _actions{this};
    Inject<GameItemsManager> _items{this};
    Inject<AdsManager> _ads{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<OfferFamilies> _families{this};
    Inject<OfferPrizes> _prizes{this};
    Inject<ToastManager> _toasts{this};
    Inject<ZandorraIapManager> _iap{this};
};

// --- How it looks

void BuildCard(Build& b)
{
    // The rays are larger than the card, and the mask cuts them off at the paper's edge. The other
    // parts are built beside the paper, not in it, so they aren't cut.
    b.Panel("paper", Fill(), Theme::card, [&] {
         b.Rays("rays", Centre(0, 60).Sized(1300, 1300), Theme::light.WithAlpha(0.5f));
     }).With<Mask>();
    // These sizes fit the large card. Lie replaces those of the rewards and the price for the
    // place that each card gets.
    b.Use<PaperRewardCellsView>("rewards", Top(20).Sized(900, 300));
    b.Use<PriceButtonView>("price", Bottom(34).Sized(640, 140));
    b.Caption("tick", Bottom(20).Sized(160, 130), 120, "✔")->SetColor(Theme::leaf);
    b.Panel("points", Corner(Edge::Right, Edge::Top, -12, 24).Sized(150, 76), Theme::pill, [&] {
        b.Image("pointsIcon", Left(12).Sized(56, 56));
        b.Caption("amount", Right(14).Sized(66, 56), 42);
    });
}

// Two rings, and a third one that is seen from the side.
void BuildLink(Build& b, Vec2 middle, float turn)
{
    // Stretched just like the cards, else the links would miss the gaps on a long phone.
    middle = Stretched(middle);
    constexpr Plate ring{.color = Color::Hex(0xd8962c), .corners = 28, .rim = 13};
    // All links share one name and are gathered in the order in which they are built, so that
    // order must follow the cards.
    b.Box("links", On(Edge::Top).Moved(middle.x, middle.y).Sized(140, 60).Turned(turn), [&] {
        // Two rings of 76 in a width of 140 overlap by 12, and the narrow piece lies across the
        // middle.
        b.Panel("ring", Left().Sized(76, 56), ring);
        b.Panel("ring", Right().Sized(76, 56), ring);
        b.Panel("side", Size(66, 18), {.color = Color::Hex(0x8b5a1f), .corners = 9});
    });
}

void BuildCheckpoint(Build& b)
{
    b.Panel("checkpoint", Top(340).Sized(990, 100), Theme::pill, [&] {
        b.Image("pointsIcon", Left(20).Sized(84, 84));
        b.Progress("progress", Left(120).Sized(480, 52));
        b.Use<RewardLineView>("prize", Right(24).Sized(340, 90));
    });
}

void BuildEndlessOfferWindow(Build& b)
{
    b.Panel("page", Fill(), {.color = Color::Hex(0xf0a63a), .top = Color::Hex(0xfadda0)});
    b.Image("ground", Fill()).Hidden();
    b.Rays("light", Centre(0, 300).Sized(3000, 3000), Colors::white.WithAlpha(0.22f));
    b.Box("safe", Fill(), [&] {
         b.Box("room", Upright(1080), [&] {
             b.Panel("ribbon", Top(134).Sized(700, 118),
                 {.color = Theme::coral, .corners = 30, .edge = 16, .shadow = 8},
                 [&] { b.Caption("title", Stretch(30, 6, 30, 18), Theme::titleSize); });
             b.Box("picture", Top(126).Moved(-370, 0).Sized(160, 160), [&] { OfferPictureView::Build(b); });
             BuildTimer(b, Top(260));
             b.Text("description", Top(344).Sized(900, 70))->SetColor(Theme::ink);
             BuildCheckpoint(b);
             b.Box("cards", Top(450).Sized(990, 1360), [&] {
                 b.Sleeping<EndlessOfferItemView>(
                     "card", On(Edge::Top).Sized(990, 560), [&] { BuildCard(b); });
             });
             // Has the same rectangle as the box of cards, so the positions of links and cards can
             // be compared directly.
             b.Box("chain", Top(450).Sized(990, 1360), [&] {
                 // Halfway in the gap between the first card, which ends at -520, and the second,
                 // which begins at -570. A turn of 90 makes the link hang down, while those within
                 // a row lie flat.
                 BuildLink(b, {-430, -545}, 90);
                 BuildLink(b, {0, -765}, 0);
                 BuildLink(b, {250, -985}, 90);
                 BuildLink(b, {173, -1185}, 0);
                 BuildLink(b, {-173, -1185}, 0);
             });
             b.Use<ShopCountersView>("counters");
             b.Box("corner", Stretch(56, 84, 56, 0), [&] { b.CloseButton(); });
         });
     }).With<SafeArea>();
}

}

void AddEndlessOfferWindow(ModuleManager& modules)
{
    modules.AddWindow<EndlessOfferWindowMediator>(BuildEndlessOfferWindow);
}

}
