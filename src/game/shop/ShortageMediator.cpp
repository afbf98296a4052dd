/*
 * Lays out the row of offers that help a player out of a shortage, and fills one of them.
 */
#include "game/shop/ShortageMediator.h"

#include "app/helpers/PriceFormat.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"

namespace Game {

using namespace Placement;

void WayOutView::Show(const OfferItemInfo& offer)
{
    rewards->SetItems(offer.ToRewards());
    // A lone reward gets its amount written out, such as "+500"; several keep their own words.
    if (rewards->Cells().size() == 1)
        rewards->Cells()[0]->words->SetText("+" + PriceFormat::Format(offer.Items[0].Amount, 7));
    price->Show(offer);
}

void BuildWaysOut(Build& b)
{
    // The price button stays 140 high: 580 - (370 + 46) - 24, and likewise at 740.
    const float height = Tall(580, 740), goods = height - 210;
    b.Row("ways", Bottom(40).Sized(940, height), [&] {
         b.Sleeping<WayOutView>("way", Size(446, height), Theme::row, [&] {
             b.Box("room", Top(30).Sized(400, goods),
                 [&] { b.Use<PaperRewardCellsView>("rewards", Size(400, goods)); });
             b.Use<PriceButtonView>("price", Stretch(24, goods + 46, 24, 24));
         });
     })->SetChildAlignment(Alignment::MiddleCenter);
}

}
