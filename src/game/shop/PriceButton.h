#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Indicators.h"
#include "framework/context/Inject.h"
#include "game/shop/OfferItemInfo.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class LocalizationManager;
class TimeManager;

// Says what an offer costs: a price, nothing, or an advertisement to watch. While the offer isn't available,
// it says when it will be.
class PriceButtonView : public Component, public Injectable {
public:
    SLOT(Button, button);
    SLOT(Badge, badge); // only on offers that cost nothing

    // While the offer isn't available, call it each second. The gap lies between price and currency.
    void Show(const OfferItemInfo& offer, std::string_view gap = " ");

    // Call it after `Show`. The button can still be pressed, so that the window can say why it is locked.
    void Lock();

private:
    Inject<INtpTimer> _clock{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
};

void AddPriceButton(Views& views);

}
