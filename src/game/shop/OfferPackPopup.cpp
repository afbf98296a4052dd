/*
 * Sells packs of goods from a market stall, in one popup for starter packs and one for weekend
 * offers. Both use the same templates and differ in the type of their data and the colour of the
 * awning. Bind dresses the stall, spreads the goods over shelf and counter, and shows the price
 * and the stock. A press on the price fades the stall out and then leaves the purchase, and the
 * closing after it, to OfferMediator.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/motion/Tween.h"
#include "game/rewards/RewardCells.h"
#include "game/shop/MarketStall.h"
#include "game/shop/OfferMediator.h"
#include "game/shop/PriceButton.h"

namespace Game {

using namespace Placement;

namespace {

class OfferPackParts : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, timer);
    SLOTS(Image, stripe); // of the awning
    SLOT(Image, back);
    SLOT(Image, ground);
    SLOT(OfferPictureView, seller);
    SLOT(LayoutRect, shelf);
    SLOT(StandingRewardCellsView, upper); // on the shelf
    SLOT(StandingRewardCellsView, lower); // on the counter
    SLOT(PriceButtonView, price);
    SLOT(Text, available);
};

// Packs of these kinds have a stall of their own. The others look as their window does.
struct PackStall {
    Color cloth, light;
    const char* seller;
};

// Null means that the window keeps the look it was built with. The picture's name is compared
// first, so a boss offer with the starter picture gets the starter stall. The stalls are static
// because the caller receives a pointer to them.
const PackStall* FindStall(const OfferAdditionalData& look)
{
    static const PackStall starter{Theme::leaf, Color::Hex(0xe9f3b4), "banner_offer_pack_starter"};
    static constexpr PackStall boss{Color::Hex(0x4a3f92), Color::Hex(0xe58a8a), "seller_3"};
    if (look.Image == starter.seller)
        return &starter;
    return look.OfferType == OfferType::Boss ? &boss : nullptr;
}

void Decorate(OfferPackParts& view, const PackStall& stall)
{
    // Every second stripe takes the cloth's colour: of seven, these are 0, 2, 4 and 6. The others
    // keep theirs.
    for (int32_t i = 0; i < view.stripe.Count(); i += 2)
        view.stripe[size_t(i)]->SetColor(stall.cloth);
    view.back->SetPlate({.color = stall.light, .top = Mix(stall.cloth, Colors::white, 0.3f)});
    view.seller->picture->SetSprite(Assets::Load<Sprite>(stall.seller));
}

// A mediator is found by its view's class.
template <class TData> class OfferPackView : public OfferPackParts {};

// The base depends on TData, so its members are found only through `this->` or the full name of
// the base.
template <class TData> class OfferPackMediator : public OfferMediator<OfferPackView<TData>, TData> {
    void Bind() override
    {
        OfferMediator<OfferPackView<TData>, TData>::Bind();
        const OfferItemInfo& offer = this->_data->Offer;
        OfferPackParts& view = *this->_view;
        view.title->SetText(this->_texts->Get(offer.Look.Title));
        if (const PackStall* stall = FindStall(offer.Look))
            Decorate(view, *stall);
        // After Decorate, so that a picture which the designers name and the content knows
        // replaces the stall's seller.
        ShowLook(offer.Look, {.title = view.title, .ground = view.ground, .picture = view.seller});
        ShowGoods(offer.ToRewards(), CountAbove(offer));
        view.price->Show(offer);
        view.price->button->CLICKED.Add(this, [this] { this->Start(Buy()); });
        view.available->SetText(this->DescribeStock(offer));
    }

    // Goods on the shelf hide the seller.
    void ShowGoods(const Rewards& goods, size_t above)
    {
        OfferPackParts& view = *this->_view;
        // With five goods and `above` at 2, the first two go on the shelf and the other three on
        // the counter. `above` must not exceed the number of goods.
        auto middle = goods.begin() + ptrdiff_t(above);
        SetActive(view.seller, above == 0);
        SetActive(view.shelf, above > 0);
        view.upper->SetItems({goods.begin(), middle});
        view.lower->SetItems({middle, goods.end()});
        // Only after SetItems, which gives the view the cells of these goods. The parent of the
        // words is moved, so the tag goes along with its text.
        for (const Ref<RewardCellView>& cell : view.upper->Cells()) {
            Ref<SceneObject> tag = cell->words->Object()->Parent();
            RectOf(*tag)->SetAnchoredPosition({0, -40}); // on the shelf's edge, away from the goods below
        }
        view.Start(view.upper->PopUp());
        view.Start(view.lower->PopUp());
    }

    // The stall makes room for the payment.
    Routine Buy()
    {
        // A second press during the fade starts this routine again, but the base lets only the
        // first call through to the shop.
        co_await Tween::Fade(this->_view->Object(), 0, 0.15f);
        // The full name is needed, because the Buy of this class hides the one of the base.
        OfferMediator<OfferPackView<TData>, TData>::Buy(this->_data->Offer);
    }
};

// --- How it looks

void BuildOfferPackPopup(Build& b, const Color& cloth)
{
    // The shelf's distance from the top. The seller, the board and the goods above are placed from
    // it, so they move together.
    const float shelf = Tall(822, 990), room = Tall(560, 640);
    auto inside = [&] {
        b.Box("seller", Top(shelf - 272).Sized(470, 470), [&] { OfferPictureView::Build(b, "seller"); });
        // 64 high and starting 32 above the line, so the board's middle is on it: with the shelf
        // at 822 it reaches from 790 to 854.
        b.Box("shelf", Top(shelf - 32).Sized(980, 64),
            [&] { b.Panel("board", Fill(), {.color = Color::Hex(0xdfa56b), .edge = 16}); });
        b.Box("above", Top(shelf - room / 2).Sized(860, room),
            [&] { b.Use<StandingRewardCellsView>("upper", Size(860, room)); });
    };
    BuildStall(b, cloth, inside, [&] {
        b.Box("goods", Top(CounterOfStall() - room / 2).Sized(940, room),
            [&] { b.Use<StandingRewardCellsView>("lower", Size(940, room)); });
        // The text is looked up inside the finished button, to limit how large the price may grow.
        b.Use<PriceButtonView>("price", Bottom(214).Sized(720, 200))
            ->Object()
            ->FindBelow<Text>()
            ->EditFormat()
            .maxSize = 110;
        b.Caption("available", Bottom(100).Sized(720, 70));
    });
}

}

void AddOfferPackPopups(ModuleManager& modules)
{
    // The data type gives each popup a view class of its own, by which its mediator is found.
    modules.AddWindow<OfferPackMediator<OfferStarterSpecialPackPopupData>>(
        [](Build& b) { BuildOfferPackPopup(b, Theme::coral); });
    modules.AddWindow<OfferPackMediator<WeekendOfferPopupData>>(
        [](Build& b) { BuildOfferPackPopup(b, Theme::azure); });
}

}
