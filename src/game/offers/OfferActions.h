#pragma once

#include "framework/actions/ActionBase.h"
#include "game/shop/OfferItemInfo.h"

namespace Game {

class GameOffers;
class WindowsManager;

// How much the player lacks, which can decide about the offer. The placement says what: `NoDice` or
// `NoMoney`.
Map<String, FieldValue> DescribeShortage(IContext& game, std::string_view placement, int64_t price);

// After some moments the windows queue looks for these offers itself. The actions show them at once, for
// whoever has no such moment: a link, a message or a feature's own button.

// Sells dice or money to a player who lacks them, or opens the shop if there is no such offer.
class ShowNoDiceNoMoneyOfferAction : public ActionBase {
public:
    // The price is what the money was wanted for.
    explicit ShowNoDiceNoMoneyOfferAction(PlacementOfferData from, int64_t price = 0)
        : _from(from),
          _price(price)
    {}

private:
    bool Do() override;

    PlacementOfferData _from;
    int64_t _price;

    Inject<GameOffers> _gameOffers{this};
    Inject<WindowsManager> _windows{this};
};

// Shows the first pack of a placement, if there is one.
class ShowStarterPackOfferAction : public ActionBase {
public:
    explicit ShowStarterPackOfferAction(PlacementOfferData from) : _from(from) {}

private:
    bool Do() override;

    PlacementOfferData _from;

    Inject<GameOffers> _gameOffers{this};
    Inject<WindowsManager> _windows{this};
};

}
