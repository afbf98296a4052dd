/*
 * A popup for a player who has run out of tokens. It shows the porter, the stock of the offer and
 * the ways to get more. The shared shortage mediator does most of the work, and this one adds the
 * porter's shrug and closes the popup when the event ends.
 */
#include "features/thimbles/ThimblesOfferPopup.h"

#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "features/thimbles/ThimblesLift.h"
#include "game/shop/ShortageMediator.h"
#include "ui/widgets/TimerPill.h"

namespace Game {

using namespace Placement;

namespace {

class EventThimblesOfferPopupView : public Component {
public:
    SLOT(PorterView, porter);
    SLOT(Text, timer);
    SLOT(Text, available);
    SLOT(Row, ways);
    TEMPLATE(WayOutView, way);
};

class EventThimblesOfferPopupMediator
    : public ShortageMediator<EventThimblesOfferPopupView, EventThimblesOfferPopupData> {
    void Bind() override
    {
        OfferMediator::Bind();
        _view->porter->Shrug();
        _view->available->SetText(DescribeStock(_data->Offer));
        ShowWays("AdsThimbles", PurchaseTriggerId::OfferPopup);
    }

    void OnSecond() override
    {
        OfferMediator::OnSecond();
        // Checked each second, because tokens are of no use to this event once it is over. The
        // popup goes at the first tick after the end.
        if (_data->EventEnd < _clock->GetTime().dateTime)
            Close();
    }
};

void BuildThimblesOfferPopup(Build& b)
{
    b.Window(Centre(0, -20).Sized(1000, Tall(1360, 1520)), [&] {
        // The stage is 650 high and the timer starts at 614, so the pill overlaps its lower edge.
        BuildPorterStage(b, Top(0).Sized(1000, 650));
        BuildTimer(b, Top(614));
        b.Text("available", Top(688).Sized(900, 52), Theme::counterSize);
        BuildWaysOut(b);
        b.Title("CUPS_NO_TOKENS", Theme::coral);
        b.CloseButton();
    });
}

}

void AddThimblesOfferPopup(ModuleManager& modules)
{
    modules.AddWindow<EventThimblesOfferPopupMediator>(BuildThimblesOfferPopup);
}

}
