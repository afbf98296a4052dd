#include "game/shop/PriceButton.h"

#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

using namespace Placement;

std::string PriceButtonView::GetWords(const OfferItemInfo& offer) const
{
    int64_t wait = offer.State.startTime.value_or(0) - _clock->GetCurrentUnixTimeInt();
    if (wait > 0)
        return "⏳ " + _times->Format(double(wait));
    if (offer.Offer.IsAd())
        return "📺 " + _texts->Get("WATCH");
    return offer.Offer.IsFree() ? _texts->Get("FREE") : GetPriceText(offer.Price, "\u00a0");
}

void PriceButtonView::Show(const OfferItemInfo& offer, bool isLocked)
{
    bool isAvailable = offer.State.startTime.value_or(0) <= _clock->GetCurrentUnixTimeInt();
    button->SetInteractable(isAvailable);
    button->Object()->Get<Image>()->SetPlate(isLocked ? Theme::ButtonOf(Theme::grey) : Theme::yesButton);
    button->SetCaption((isLocked ? "🔒 " : "") + GetWords(offer));
    badge->Show(isAvailable && offer.Offer.IsFree() && !isLocked ? -1 : 0);
}

void AddPriceButton(Views& views)
{
    views.Add<PriceButtonView>([](Build& b) {
        b.Button("button", Fill(), {}, Theme::yesButton);
        b.Badge("badge").Hidden();
    });
}

}
