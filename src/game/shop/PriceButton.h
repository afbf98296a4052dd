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

// What an offer costs: a price, nothing, or an advertisement to watch. While the player can't have it yet, it
// says when he can.
class PriceButtonView : public Component, public Injectable {
public:
    SLOT(Button, button);
    SLOT(Badge, badge); // on what he gets without paying

    // Once more each second while it isn't available. The gap lies between price and currency.
    void Show(const OfferItemInfo& offer, std::string_view gap = " ");

    // After that. It can still be pressed, so that somebody says why it is locked.
    void Lock();

private:
    Inject<INtpTimer> _clock{this};
    Inject<LocalizationManager> _texts{this};
    Inject<TimeManager> _times{this};
};

void AddPriceButton(Views& views);

}
