#pragma once

#include "game/rewards/RewardCells.h"
#include "game/shop/AdsManager.h"
#include "game/shop/OfferMediator.h"
#include "game/shop/PriceButton.h"

namespace Game {

class WayOutView : public Component {
public:
    SLOT(PaperRewardCellsView, rewards);
    SLOT(PriceButtonView, price);

    void Show(const OfferItemInfo& offer);
};

// Serves a window for a player who has run out of something. It sells that, and gives some of it for an
// advertisement if there is one. The view has the row `ways` and the template `way`, which `BuildWaysOut`
// makes.
template <class TView, class TData> class ShortageMediator : public OfferMediator<TView, TData> {
protected:
    void ShowWays(std::string_view adPlacement, PurchaseTriggerId adTrigger,
        const Map<String, FieldValue>& situation = {})
    {
        std::optional<OfferItemInfo> ad = this->_gameOffers->PresentAd(adPlacement, situation);
        if (ad) {
            Ref<Button> watch = AddWay(*ad)->price->button;
            watch->CLICKED.Add(this, [=, this, ad = ad->Offer] {
                this->Start(Watch(ad, {adPlacement, adTrigger, PurchaseTriggerSourceId::Manual}, watch));
            });
        }
        Ref<WayOutView> way = AddWay(this->_data->Offer);
        way->price->button->CLICKED.Add(this, [this] { this->Buy(this->_data->Offer); });
        if (!ad)
            RectOf(*way)->SetSizeDelta(Axis::X, 916); // it is the only way, so it may be wide
    }

private:
    Ref<WayOutView> AddWay(const OfferItemInfo& offer)
    {
        Ref<WayOutView> way = Clone(this->_view->way, this->_view->ways->Object());
        way->Show(offer);
        return way;
    }

    Routine Watch(Offer ad, PlacementOfferData from, Ref<Button> watch)
    {
        IapPayload payload = MakePayload(ad, from, this->_data->OpenId);
        watch->SetInteractable(false);
        if (co_await _ads->Watch(ad, payload))
            this->Close();
        watch->SetInteractable(true);
    }

    Inject<AdsManager> _ads{this};
};

void BuildWaysOut(Build& b);

}
