#pragma once

#include "clients/profile/ItemRecords.h"
#include "game/queue/BaseAggregator.h"
#include "game/shop/OfferItemInfo.h"

namespace Game {

class GameCityManager;
class GameOffers;
class OfferFamilies;
class ZandorraIapManager;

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

// Sells dice or money to a player who has run out of them: in several sizes if there is such an offer, else
// in one.
class ShortageAggregator : public SellingAggregator {
    void Aggregate() override;

    Inject<GameCityManager> _city{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<IContext> _game{this};
};

// Lets a purchase be handed over that was paid for and hasn't been seen. A feature that has a window of its
// own for some purchases puts a derived aggregator in place of this one.
class PurchasesAggregator : public BaseAggregator {
protected:
    virtual AnyWindowData MakeWindow(const Profile::PurchaseDto& purchase) const;

private:
    void Aggregate() override;

    Inject<ZandorraIapManager> _iap{this};
};

class ShopAggregator : public SellingAggregator {
    void Aggregate() override;
};

}
