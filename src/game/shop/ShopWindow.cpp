/*
 * Shows the shop's offers in a window and starts their purchase. ShowOffers is the hub: it asks
 * GameOffers for the list, filters and sorts it, and rebuilds the showcase of bundles and the
 * shelves from nothing, on binding and again whenever the offers or their states may have changed.
 * Both builders pass their price buttons to Sell, which ties them to Buy and notes the offers in
 * cooldown in _waiting for the second tick. Advertisements go through AdsManager and other offers
 * straight to the purchase manager, while free results come back through PURCHASED, matched by the
 * window's OpenId.
 */
#include "game/shop/ShopWindow.h"

#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "engine/ui/PageScroll.h"
#include "engine/ui/SafeArea.h"
#include "framework/application/TimerManager.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/AdsManager.h"
#include "game/shop/GameOffers.h"
#include "game/shop/ShopCounters.h"
#include "game/shop/ShopWares.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/ModuleContainer.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

// The slot and template names match the names given to the parts in BuildShopWindow and
// BuildShowcase, so keep the two in step.
class ShopView : public Component {
public:
    SLOT(ShopCountersView, counters);
    SLOT(LayoutRect, showcase);
    SLOT(PageScroll, bundles);
    SLOT(Row, tabs);
    TEMPLATE(Button, tab);
    SLOT(LayoutRect, wall);
    SLOT(ScrollView, shelves); // on it
    // Active only while there is nothing to offer. OnSecond reads it back as that flag.
    SLOT(Text, closed);
    TEMPLATE(ShopShelfView, shelf);
};

constexpr float beside = 1800; // how far the shelves reach beyond the card, to the edges of any screen

// A wide window has the wall with its shelves right of the showcase, and all is larger.
constexpr float wideScale = 1.4f, fromMiddle = 740;

// In the order of their places.
enum class ShopWindowItemType { Bundle, Dices, Money };

// An offer goes to a shelf only if it holds exactly one item, that item is money or dice, and the
// offer isn't placed as a bundle. A single pack of dice with the ShopBundle placement therefore
// still goes to the showcase, as does dice together with money.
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
        _view->bundles->SELECTED.Add(this, [this](int32_t) { OnBundleSelected(); });
        ShowOffers();
        _timer->ONE_SECOND_TICK.Add(this, &ShopMediator::OnSecond);
        _iap->PURCHASED.Add(this, &ShopMediator::OnPurchased);
        _gameOffers->OFFERS_CHANGED.Add(this, &ShopMediator::ShowOffers);
    }

    // --- Offers

    void ShowOffers()
    {
        std::vector<OfferItemInfo> offers = _gameOffers->GetOffers(OfferPlacement::Shop);
        // Offers in cooldown stay, with their price views showing the wait. Those without items
        // are dropped, since there would be nothing to show for them.
        std::erase_if(offers, [](const OfferItemInfo& offer) {
            bool isThere =
                offer.State.status == OfferStatus::Available || offer.State.status == OfferStatus::Cooldown;
            return offer.Items.empty() || !isThere;
        });
        _gameOffers->TellShown(OfferPlacement::Shop, offers);
        // The type comes first in the key, so bundles lead, then dice, then money, and priority
        // counts only within a type. Offers of equal priority keep the order in which GameOffers
        // gave them.
        std::ranges::stable_sort(offers, {},
            [](const OfferItemInfo& offer) { return std::pair(TypeOf(offer), offer.Priority()); });
        // Must happen before the two builders run, because Sell fills the list again with the new
        // price views.
        _waiting.clear();
        SetActive(_view->closed, offers.empty());
        // Thanks to the sorting, the first offer that isn't a bundle splits the list in two.
        // Either part may be empty.
        auto shelves = std::ranges::find_if(
            offers, [](const OfferItemInfo& offer) { return TypeOf(offer) != ShopWindowItemType::Bundle; });
        ShowBundles({offers.begin(), shelves});
        ShowShelves({shelves, offers.end()});
    }

    void ShowBundles(std::span<const OfferItemInfo> offers)
    {
        // Read before the old pages go, so that a refresh brings the player back to the same page
        // number.
        int32_t current = _view->bundles->Current();
        for (const Ref<SceneObject>& old : std::exchange(_bundles, {}))
            Destroy(old);
        _tabs.clear();
        for (const OfferItemInfo& offer : offers) {
            auto bundle = MakeBundle(offer.Look.PrefabName);
            bundle->Show(offer);
            Sell(offer, bundle->price);
            auto tab = Clone(_view->tab, _view->tabs->Object());
            tab->Object()->FindBelow<Badge>()->Show(offer.IsGift() ? 1 : 0);
            // The page number is captured before the tab is added to _tabs, so the first tab gets
            // 0 and each later one its own index.
            tab->CLICKED.Add(this, [this, page = int32_t(_tabs.size())] { _view->bundles->GoTo(page); });
            _tabs.push_back(tab);
            _bundles.insert(_bundles.end(), {bundle->Object(), tab->Object()});
        }
        // A single bundle needs no tabs, and the showcase shrinks by the room they would take.
        bool hasTabs = offers.size() > 1;
        SetActive(_view->tabs, hasTabs);
        RectOf(*_view->showcase)->SetSizeDelta(Axis::Y, hasTabs ? Tall(690, 850) : Tall(600, 740));
        _view->bundles->Reset();
        _view->bundles->GoTo(current);
        // Called directly because the tabs are new: they need their alpha, and the wait for the
        // next page has to start afresh, whether or not GoTo raises SELECTED.
        OnBundleSelected();

        SetActive(_view->showcase, !offers.empty());
        // Without bundles the left half is empty, so the wall moves to the middle of a wide
        // window.
        if (_isWide)
            _view->wall->SetAnchoredPosition(Axis::X, offers.empty() ? 0 : fromMiddle);
        // On a narrow screen the shelves start below the showcase: at a height of 690 that is 250
        // + 690 = 940. The height is read back from the rectangle, so this has to come after the
        // resizing above.
        float above = offers.empty() || _isWide ? 290 : 250 + RectOf(*_view->showcase)->Height();
        Stretch(-beside, above, -beside, 0).ApplyTo(*RectOf(*_view->shelves));
    }

    Ref<ShopBundleView> MakeBundle(const String& name)
    {
        // An offer may name a look that isn't among the views. It then gets the general bundle
        // view instead.
        ViewTemplate chosen(Views::Get().Find(name) ? std::string(name) : "ShopBundleView");
        auto bundle = chosen.Instantiate<ShopBundleView>(_view->bundles->content->Object());
        bundle->Object()->Add<ModuleContainer>()->Bind(*_modules);
        Size(ShopBundleView::width, ShopBundleView::Height()).ApplyTo(*RectOf(*bundle));
        return bundle;
    }

    void OnBundleSelected()
    {
        for (size_t i = 0; i < _tabs.size(); ++i)
            _tabs[i]->Object()->Get<Image>()->SetAlpha(int32_t(i) == _view->bundles->Current() ? 1 : 0.35f);
        // The old wait is stopped first so that only one is pending. A player who picks a page
        // thereby gets the full time to look at it.
        Stop(_turning);
        _turning = Start(TurnPages());
    }

    // Turns one page and ends. The next wait starts in OnBundleSelected when SELECTED is raised.
    // After the last page comes the first: with three pages, page 2 leads to (2 + 1) % 3 = 0.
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
        // No offer on the shelves has this type, so the first row is sure to differ from it and
        // gets a title.
        auto above = ShopWindowItemType::Bundle;
        while (!offers.empty()) {
            // A row ends at the shelf's width or where the type changes. If a shelf held three,
            // five dice offers and two money offers would make rows of 3, 2 and 2. The first offer
            // matches itself, so no row is empty and the loop moves on.
            auto next = std::ranges::find_if(offers.begin(),
                offers.begin() + ptrdiff_t(std::min(ShopShelfView::width, offers.size())),
                [&](const OfferItemInfo& offer) { return TypeOf(offer) != TypeOf(offers[0]); });
            std::span row(offers.begin(), next);
            auto shelf = _shelves.emplace_back(Clone(_view->shelf, _view->shelves->content->Object()));
            ShopWindowItemType type = TypeOf(row[0]);
            // Only the first row of a type is titled. The exchange remembers this row's type for
            // the next comparison.
            if (std::exchange(above, type) != type)
                shelf->title->SetText(_texts->Get(
                    type == ShopWindowItemType::Dices ? "WINDOW_STORE_DICE" : "WINDOW_STORE_CASH"));
            std::vector<Ref<ShopWareView>> wares = shelf->Fill(row);
            // Views and offers are paired by index, so Fill has to return its wares in the order
            // of the row.
            for (size_t i = 0; i < row.size(); ++i)
                Sell(row[i], wares[i]->price);
            offers = offers.subspan(row.size());
        }
    }

    // --- Buying

    void Sell(const OfferItemInfo& offer, const Ref<PriceButtonView>& price)
    {
        // The handler keeps its own copy of the offer, as the list in ShowOffers is gone by the
        // time of the click.
        price->button->CLICKED.Add(this, [this, offer = offer.Offer] { Buy(offer); });
        if (offer.State.status == OfferStatus::Cooldown)
            _waiting.emplace_back(offer, price);
    }

    void OnSecond()
    {
        int64_t now = _clock->GetCurrentUnixTimeInt();
        // An offer with startTime 100 still shows its wait at 99 and causes a rebuild at 100. The
        // rebuild replaces _waiting and its views, hence the return before the loop below.
        bool isAnyBack = std::ranges::any_of(
            _waiting, [&](const auto& entry) { return entry.first.State.startTime <= now; });
        // While the shop is empty it asks for offers again every second.
        if (isAnyBack || _view->closed->Object()->IsActive())
            return ShowOffers();
        for (const auto& [offer, price] : _waiting)
            price->Show(offer, shopGap);
    }

    void Buy(const Offer& offer)
    {
        // The payload travels with the order. Its OpenId lets OnPurchased tell this window's
        // purchases from those of others.
        IapPayload payload = MakePayload(
            offer, {OfferPlacement::Shop, _data->TriggerId, _data->TriggerSourceId}, _data->OpenId);
        payload.OfferKey = offer.Key();
        if (offer.IsAd())
            Start(Watch(offer, payload));
        else
            _iap->Buy(offer, payload);
    }

    // Both arguments are copies because the routine outlives the click, and ShowOffers may destroy
    // the button that held the offer.
    Routine Watch(Offer offer, IapPayload payload)
    {
        co_await _ads->Watch(offer, payload);
        ShowOffers(); // there may be none any more
    }

    void OnPurchased(const PurchaseDto& purchase, const IapPayload& payload)
    {
        // Taking the purchase here, while PURCHASED is being raised, keeps the manager from
        // crediting it again without a window. Paid purchases are left for another handler to
        // take.
        if (payload.OpenId == _data->OpenId && payload.IsFree)
            _windows->ShowChain(RewardWindowData{.Items = _iap->CompletePurchase(purchase)});
    }

    const bool _isWide = Screen::IsWide();  // when the view was built
    std::vector<Ref<SceneObject>> _bundles; // with their tabs
    // In page order: the index of a tab is the number of its page.
    std::vector<Ref<Button>> _tabs;
    std::vector<Ref<ShopShelfView>> _shelves;
    // Offers in cooldown with the price views that show them. The views belong to the bundles and
    // shelves, so an entry mustn't outlive a rebuild.
    std::vector<std::pair<OfferItemInfo, Ref<PriceButtonView>>> _waiting;
    RoutineHandle _turning;

    Inject<AdsManager> _ads{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ModuleManager> _modules{this};
    Inject<ZandorraIapManager> _iap{this};
};

// --- How it looks

void BuildShowcase(Build& b)
{
    b.Panel("frame", Fill(), {.color = Theme::wood, .corners = 30, .edge = 18, .shadow = 16});
    const float tab = Tall(76, 92);
    b.Pages("bundles", Top().Sized(ShopBundleView::width, ShopBundleView::Height()));
    b.Row("tabs", Bottom(Tall(22, 26)).Sized(900, tab + 4), [&] {
         b.Sleeping<Button>("tab", Size(tab, tab), Theme::disc, [&] {
             // The picture grows with its tab: at a tab size of 92 it is 52 * 92 / 76, about 63.
             b.Image("picture", Size(52, 52).Scaled(tab / 76), "icon_gift");
             b.Badge("badge");
         });
     })->SetChildAlignment(Alignment::MiddleCenter);
}

void BuildShopWindow(Build& b)
{
    const bool isWide = Screen::IsWide();
    // Two scaled halves with their middles 740 to either side: 1480 + 1080 * 1.4 = 2992.
    const float width = isWide ? 2 * fromMiddle + 1080 * wideScale : 1080;
    auto half = [=](float side) {
        // The height is divided by the scale so that the scaled half is 1920 high again: about
        // 1371 * 1.4.
        constexpr float height = 1920 / wideScale, top = (1920 - height) / 2 - 40;
        return isWide ? Top(top).Moved(side * fromMiddle, 0).Sized(1080, height).Scaled(wideScale) : Fill();
    };
    b.Panel("page", Fill(), {.color = Color::Hex(0xf6bd74), .top = Color::Hex(0xfbe2b4)});
    b.Box("safe", Fill(), [&] {
         b.Box("card", Upright(width), [&] {
             b.Box("wall", half(1), [&] {
                 b.Scroll("shelves", Fill(), [&] {
                     b.Sleeping<ShopShelfView>(
                         "shelf", Size(1080, Tall(480, 640)), [&] { ShopShelfView::Build(b); });
                 });
             });
             b.Text("closed", Size(800, 200), Theme::textSize, "SHOP_CLOSED");
             b.Box("left", half(-1),
                 [&] { b.Box("showcase", Top(240).Sized(1000, Tall(690, 850)), [&] { BuildShowcase(b); }); });
             b.Panel("cloth", Top(-400).Sized(5000, 640), {.color = Theme::coral});
             BuildAwning(b, -400, 33, {154, 690}, Theme::coral); // seven on a phone
             b.Use<ShopCountersView>("counters");
             b.Box("corner", Stretch(56, 56, 40, 0), [&] { b.CloseButton(); });
         });
     }).With<SafeArea>([=](SafeArea& area) { area.leastWidth = width; });
}

}

void AddShopWindow(ModuleManager& modules)
{
    modules.AddWindow<ShopMediator>(BuildShopWindow);
}

}
