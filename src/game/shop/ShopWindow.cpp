#include "game/shop/ShopWindow.h"

#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/ui/PageScroll.h"
#include "engine/ui/SafeArea.h"
#include "framework/application/TimerManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/IAdOffers.h"
#include "game/shop/ShopWares.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

class ShopView : public Component {
public:
    SLOT(Counter, dices);
    SLOT(Counter, money);
    SLOT(LayoutRect, showcase);
    SLOT(PageScroll, bundles);
    TEMPLATE(ShopBundleView, bundle);
    SLOT(Row, tabs);
    TEMPLATE(Button, tab);
    SLOT(ScrollView, shelves);
    TEMPLATE(ShopShelfView, shelf);
};

// In the order of their places.
enum class ShopWindowItemType { Bundle, Dices, Money };

ShopWindowItemType TypeOf(const OfferItemInfo& offer)
{
    if (offer.Items.size() == 1 && !offer.Offer.Data().placements.Contains(OfferPlacement::ShopBundle)) {
        ItemType type = GetItemType(offer.Items[0].Template);
        if (type == ItemType::Money)
            return ShopWindowItemType::Money;
        if (type == ItemType::Dice)
            return ShopWindowItemType::Dices;
    }
    return ShopWindowItemType::Bundle;
}

class ShopMediator : public WindowMediator<ShopView, ShopWindowData> {
    void Bind() override
    {
        _links->Link(UILinkKey::ShopHudMoneyIcon, _view->money->icon);
        _links->Link(UILinkKey::ShopHudDiceIcon, _view->dices->icon);
        _inventory->STATE_CHANGED.Add(this, &ShopMediator::ShowCounters);
        _dices->CHANGE_PROGRESS.Add(this, &ShopMediator::ShowCounters);
        _view->money->SetValue(_inventory->GetItemAmount(MoneyItem()));
        _view->dices->SetValue(_dices->Amount());

        _view->bundles->SELECTED.Add(this, [this](int32_t) { OnBundleSelected(); });
        ShowOffers();
        _timer->ONE_SECOND_TICK.Add(this, &ShopMediator::OnSecond);
        _iap->PURCHASED.Add(this, &ShopMediator::OnPurchased);
        _iap->COMPLETED.Add(this, [this](const PurchaseResult&) { ShowOffers(); });
    }

    void ShowCounters()
    {
        _view->money->CountTo(_inventory->GetItemAmount(MoneyItem()));
        _view->dices->CountTo(_dices->Amount());
    }

    // --- Offers

    void ShowOffers()
    {
        std::vector<OfferItemInfo> offers = _iap->GetOffers(OfferPlacement::Shop);
        std::erase_if(offers, [](const OfferItemInfo& offer) {
            bool isThere =
                offer.State.status == OfferStatus::Available || offer.State.status == OfferStatus::Cooldown;
            return offer.Items.empty() || !isThere;
        });
        std::ranges::stable_sort(offers, {},
            [](const OfferItemInfo& offer) { return std::pair(TypeOf(offer), offer.Priority()); });
        _waiting.clear();
        auto shelves = std::ranges::find_if(
            offers, [](const OfferItemInfo& offer) { return TypeOf(offer) != ShopWindowItemType::Bundle; });
        ShowBundles({offers.begin(), shelves});
        ShowShelves({shelves, offers.end()});
    }

    void ShowBundles(std::span<const OfferItemInfo> offers)
    {
        int32_t current = _view->bundles->Current();
        for (const Ref<SceneObject>& old : std::exchange(_bundles, {}))
            Destroy(old);
        _tabs.clear();
        for (const OfferItemInfo& offer : offers) {
            auto bundle = Clone(_view->bundle, _view->bundles->content->Object());
            bundle->Show(offer);
            Sell(offer, bundle->price);
            auto tab = Clone(_view->tab, _view->tabs->Object());
            tab->CLICKED.Add(this, [this, page = int32_t(_tabs.size())] { _view->bundles->GoTo(page); });
            _tabs.push_back(tab);
            _bundles.insert(_bundles.end(), {bundle->Object(), tab->Object()});
        }
        _view->bundles->Reset();
        _view->bundles->GoTo(current);
        OnBundleSelected();

        constexpr float awning = 290, showcase = 650;
        SetActive(_view->showcase, !offers.empty());
        Stretch(0, awning + (offers.empty() ? 0 : showcase), 0, 0).ApplyTo(*RectOf(*_view->shelves));
    }

    void OnBundleSelected()
    {
        for (size_t i = 0; i < _tabs.size(); ++i)
            _tabs[i]->Object()->Get<Image>()->SetAlpha(int32_t(i) == _view->bundles->Current() ? 1 : 0.35f);
        Stop(_turning);
        _turning = Start(TurnPages());
    }

    Routine TurnPages()
    {
        co_await Seconds(5);
        int32_t count = _view->bundles->PageCount();
        if (count > 1)
            _view->bundles->GoTo((_view->bundles->Current() + 1) % count);
    }

    void ShowShelves(std::span<const OfferItemInfo> offers)
    {
        for (const Ref<ShopShelfView>& old : std::exchange(_shelves, {}))
            Destroy(old->Object());
        while (!offers.empty()) {
            auto next = std::ranges::find_if(offers.begin(),
                offers.begin() + ptrdiff_t(std::min(ShopShelfView::width, offers.size())),
                [&](const OfferItemInfo& offer) { return TypeOf(offer) != TypeOf(offers[0]); });
            std::span row(offers.begin(), next);
            auto shelf = _shelves.emplace_back(Clone(_view->shelf, _view->shelves->content->Object()));
            std::vector<Ref<ShopWareView>> wares = shelf->Fill(row);
            for (size_t i = 0; i < row.size(); ++i)
                Sell(row[i], wares[i]->price);
            offers = offers.subspan(row.size());
        }
    }

    // --- Buying

    void Sell(const OfferItemInfo& offer, const Ref<PriceButtonView>& price)
    {
        price->button->CLICKED.Add(this, [this, offer = offer.Offer] { Buy(offer); });
        if (offer.State.status == OfferStatus::Cooldown)
            _waiting.emplace_back(offer, price);
    }

    void OnSecond()
    {
        int64_t now = _clock->GetCurrentUnixTimeInt();
        if (std::ranges::any_of(
                _waiting, [&](const auto& entry) { return entry.first.State.startTime <= now; }))
            return ShowOffers();
        for (const auto& [offer, price] : _waiting)
            price->Show(offer);
    }

    void Buy(const Offer& offer)
    {
        IapPayload payload = MakePayload(
            offer, {OfferPlacement::Shop, _data->TriggerId, _data->TriggerSourceId}, _data->OpenId);
        payload.OfferKey = offer.Key();
        if (offer.IsAd())
            Start(Watch(offer, payload));
        else
            _iap->Buy(offer, payload);
    }

    Routine Watch(Offer offer, IapPayload payload)
    {
        co_await _ads->Watch(offer, payload);
        ShowOffers(); // there may be none any more
    }

    void OnPurchased(const PurchaseDto& purchase, const IapPayload& payload)
    {
        if (payload.OpenId != _data->OpenId)
            return;
        if (payload.IsFree)
            _windows->Open(RewardWindowData{.Items = _iap->CompletePurchase(purchase)});
        else
            _queue->HandlePurchase();
    }

    std::vector<Ref<SceneObject>> _bundles; // with their tabs
    std::vector<Ref<Button>> _tabs;
    std::vector<Ref<ShopShelfView>> _shelves;
    std::vector<std::pair<OfferItemInfo, Ref<PriceButtonView>>> _waiting;
    RoutineHandle _turning;

    Inject<GameDiceProgressManager> _dices{this};
    Inject<IAdOffers> _ads{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<InventoryManager> _inventory{this};
    Inject<UILinkStorageManager> _links{this};
    Inject<WindowsQueueManager> _queue{this};
    Inject<ZandorraIapManager> _iap{this};
};

// --- How it looks

void BuildAwning(Build& b)
{
    constexpr int32_t stripes = 9;
    constexpr float width = 120;
    b.Panel("cloth", Top(-400).Sized(2400, 650), {.color = Theme::coral, .shadow = 14}); // of a wide screen
    for (int32_t i = 0; i < stripes; ++i) {
        b.Panel("stripe", Top(-400).Moved(width * float(i - stripes / 2), 0).Sized(width, 690),
            {.color = i % 2 ? Theme::cream : Theme::coral, .corners = 58, .shadow = 14});
    }
}

void BuildShowcase(Build& b)
{
    constexpr Color wood = Color::Hex(0xc98b55);
    b.Panel("frame", Fill(), {.color = wood, .corners = 30, .edge = 18, .shadow = 16});
    b.Pages("bundles", Top().Sized(940, 560));
    b.Sleeping<ShopBundleView>("bundle", Size(940, 560), [&] { ShopBundleView::Build(b); });
    b.Row("tabs", Bottom(22).Sized(900, 80), [&] {
         b.Sleeping<Button>(
             "tab", Size(76, 76), Theme::disc, [&] { b.Image("picture", Size(52, 52), "icon_gift"); });
     })->SetChildAlignment(Alignment::MiddleCenter);
}

void BuildShopWindow(Build& b)
{
    b.Panel("page", Fill(), {.color = Color::Hex(0xf6bd74), .top = Color::Hex(0xfbe2b4)});
    b.Box("safe", Fill(), [&] {
         Place middle{.anchorMin = {0.5f, 0}, .anchorMax = {0.5f, 1}};
         b.Box("card", middle.Sized(1080, 0), [&] {
             b.Scroll("shelves", Stretch(0, 940, 0, 0), [&] {
                 b.Sleeping<ShopShelfView>("shelf", Size(1080, 480), [&] { ShopShelfView::Build(b); });
             });
             b.Box("showcase", Top(240).Sized(1000, 690), [&] { BuildShowcase(b); });
             BuildAwning(b);
             b.Counter("dices", Corner(Edge::Left, Edge::Top, 28, 36).Sized(262, 84), "icon_dice");
             b.Counter("money", Corner(Edge::Left, Edge::Top, 314, 36).Sized(344, 84), "icon_money");
             b.Box("corner", Stretch(56, 56, 40, 0), [&] { b.CloseButton(); });
         });
     }).With<SafeArea>();
}

}

void AddShopWindow(ModuleManager& modules)
{
    modules.AddWindow<ShopMediator>(BuildShopWindow);
}

}
