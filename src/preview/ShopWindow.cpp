/*
 * Sells dice for the player's money at fixed prices. The offers table drives both the number of
 * cards built and the loops that fill them. A purchase goes through Town::Gain, and its CHANGED
 * event brings the counter and the buttons up to date.
 */
#include "preview/ShopWindow.h"

#include "base/Format.h"
#include "engine/assets/Build.h"
#include "preview/Town.h"
#include "ui/windows/WindowMediator.h"

namespace Preview {

using namespace Placement;

namespace {

struct Offer {
    int32_t dice;
    int64_t price;
};
// A new entry here gets its card without further changes. Larger packs cost less per die: 2,000
// for 10 is 200 each, 110,000 for 1000 is 110 each.
constexpr Offer offers[] = {
    {10, 2'000}, {30, 5'000}, {100, 15'000}, {200, 28'000}, {400, 50'000}, {1000, 110'000}};

class ShopView : public Component {
public:
    SLOT(Engine::Counter, money);
    SLOTS(OfferCard, offers);
};

class ShopMediator : public WindowMediator<ShopView, ShopData> {
    void Bind() override
    {
        for (size_t i = 0; i < std::size(offers); ++i) {
            const Offer& offer = offers[i];
            Ref<OfferCard> card = _view->offers[i];
            card->Show("icon_dice", Format("{0}", offer.dice));
            card->price->SetCaption(Format("💵 {0:N0}", offer.price));
            // The price goes in as a negative gain. Holding the offer by reference works because
            // the table lives as long as the program.
            card->price->CLICKED.Add(this, [this, &offer] { _town->Gain(offer.dice, -offer.price); });
        }
        // Sets the amount outright first, so that the counting in ShowWhatIsLeft starts from the
        // present figure.
        _view->money->SetValue(_town->Money());
        _town->CHANGED.Add(this, &ShopMediator::ShowWhatIsLeft);
        ShowWhatIsLeft();
    }

    void ShowWhatIsLeft()
    {
        _view->money->CountTo(_town->Money());
        // Gain adds without looking at the balance, so the limit is kept here: with 12,000 the
        // offers for 2,000 and 5,000 can be clicked, the one for 15,000 can't.
        for (size_t i = 0; i < std::size(offers); ++i)
            _view->offers[i]->price->SetInteractable(_town->Money() >= offers[i].price);
    }

    Inject<Town> _town{this};
};

void BuildShopWindow(Build& b)
{
    b.Page(Theme::amber, [&] {
        b.Title("Shop");
        b.CloseButton();
        b.Counter("money", Top(120), "icon_money");
        b.Grid("cards", Top(250).Sized(980, 1000), {310, 450},
            [&] { b.Repeat(std::size(offers), [&] { b.Offer("offers"); }); });
    });
}

}

void AddShopWindow(ModuleManager& modules)
{
    modules.AddWindow<ShopMediator>(BuildShopWindow);
}

}
