#pragma once

#include "game/queue/BaseAggregator.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class GameCityManager;
class GameMultiplierManager;
class InventoryManager;
class OfferFamilies;
class ZandorraIapManager;

// Offers of the main screen, each in its own window.
class OfferAggregator : public BaseAggregator {
    void Aggregate() override;

    Inject<ZandorraIapManager> _iap{this};
};

class OfferEndlessAggregator : public BaseAggregator {
    void Aggregate() override;

    Inject<OfferFamilies> _families{this};
};

class OfferTaskAggregator : public BaseAggregator {
    void Aggregate() override;

    Inject<OfferFamilies> _families{this};
};

// Passes that go on, or by an action of their own those that are over but still have something to take.
class PiggyPathAggregator : public BaseAggregator {
    void Aggregate() override;

    Inject<INtpTimer> _clock{this};
    Inject<OfferFamilies> _families{this};
};

// Dice or money for a player who has run out of them: in several sizes if there is such an offer, else one.
class ShortageAggregator : public BaseAggregator {
    void Aggregate() override;
    Map<String, FieldValue> GetSituation() const; // for which the designers may have an offer of its own

    Inject<GameCityManager> _city{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<InventoryManager> _inventory{this};
    Inject<ZandorraIapManager> _iap{this};
};

class ShopAggregator : public BaseAggregator {
    void Aggregate() override;
};

}
