/*
 * `Show` works out from the offer and the clock whether it can be had now, and sets button,
 * caption and badge to match. `Lock` then changes that result: it keeps the caption and puts a
 * lock before it.
 */
#include "game/shop/PriceButton.h"

#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

using namespace Placement;

void PriceButtonView::Show(const OfferItemInfo& offer, std::string_view gap)
{
    // Without a start time the wait is negative, so the offer counts as available. One that starts
    // at 1000 shows 60 seconds at 940, and opens at 1000 even if its status still says otherwise.
    int64_t wait = offer.State.startTime.value_or(0) - _clock->GetCurrentUnixTimeInt();
    bool isAvailable = offer.State.status == OfferStatus::Available || wait <= 0;
    button->SetInteractable(isAvailable);
    if (!isAvailable)
        button->SetCaption("⏳ " + _times->Format(double(wait)));
    else if (offer.Offer.IsAd())
        button->SetCaption("📺 " + _texts->Get("WATCH"));
    else if (offer.Offer.IsFree())
        button->SetCaption(_texts->Get("FREE"));
    else
        button->SetCaption(GetPriceText(offer.Price, gap));
    badge->Show(isAvailable && offer.Offer.IsFree() ? 1 : 0);
}

void PriceButtonView::Lock()
{
    button->Object()->Get<Image>()->SetPlate(Theme::ButtonOf(Theme::grey));
    button->SetCaption("🔒 " + button->Object()->FindBelow<Text>()->GetText());
    badge->Show(0);
}

void AddPriceButton(Views& views)
{
    views.Add<PriceButtonView>([](Build& b) {
        b.Button("button", Fill(), {}, Theme::yesButton);
        b.Badge("badge").Hidden();
    });
}

}
