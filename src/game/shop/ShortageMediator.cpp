#include "game/shop/ShortageMediator.h"

#include "app/helpers/PriceFormat.h"
#include "engine/assets/Build.h"

namespace Game {

using namespace Placement;

void WayOutView::Show(const OfferItemInfo& offer)
{
    rewards->SetItems(offer.ToRewards());
    if (rewards->Cells().size() == 1)
        rewards->Cells()[0]->words->SetText("+" + PriceFormat::Format(offer.Items[0].Amount, 7));
    price->Show(offer);
}

void BuildWaysOut(Build& b)
{
    b.Row("ways", Bottom(40).Sized(940, 580), [&] {
         b.Sleeping<WayOutView>("way", Size(446, 580), Theme::row, [&] {
             b.Box("room", Top(30).Sized(400, 370),
                 [&] { b.Use<PaperRewardCellsView>("rewards", Size(400, 370)); });
             b.Use<PriceButtonView>("price", Stretch(24, 416, 24, 24));
         });
     })->SetChildAlignment(Alignment::MiddleCenter);
}

}
