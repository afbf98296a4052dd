#pragma once

#include "game/queue/BaseAggregator.h"
#include "game/shop/OfferItemInfo.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class GameCityManager;
class GameOffers;
class OfferFamilies;

class SellingAggregator : public BaseAggregator {
protected:
    PlacementOfferData From(std::string_view placement) const;
};

// Offers whose buttons are beside the board, each in its own window.
class OfferAggregator : public SellingAggregator {
    void Aggregate() override;

    Inject<GameOffers> _gameOffers{this};
};

class OfferEndlessAggregator : public SellingAggregator {
    void Aggregate() override;

    Inject<OfferFamilies> _families{this};
};

class OfferTaskAggregator : public SellingAggregator {
    void Aggregate() override;

    Inject<OfferFamilies> _families{this};
};

// Running passes. With a `CustomAction` in the settings: finished passes with prizes that the player hasn't
// taken.
class PiggyPathAggregator : public SellingAggregator {
    void Aggregate() override;

    Inject<INtpTimer> _clock{this};
    Inject<OfferFamilies> _families{this};
};

// Sells dice or money to a player who has run out of them: in several sizes if there is such an offer, else
// in one.
class ShortageAggregator : public SellingAggregator {
    void Aggregate() override;

    Inject<GameCityManager> _city{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<IContext> _game{this};
};

class ShopAggregator : public SellingAggregator {
    void Aggregate() override;
};

}
