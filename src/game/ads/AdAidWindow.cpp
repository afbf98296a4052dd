/*
 * Shows the popup that offers a present for watching an advertisement. The build function names
 * its parts after the view's slots, and the mediator fills them in Bind from the offer in the
 * window's data, which the opener must have set. A tap on the watch button waits for AdsManager to
 * sell the offer and then leads on to the reward window.
 */
#include "game/ads/AdAidWindow.h"

#include "app/settings/LocalizationManager.h"
#include "engine/assets/Build.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/AdsManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class AdAidView : public Component {
public:
    SLOT(OfferPictureView, picture);
    SLOT(PaperRewardCellsView, rewards);
    SLOT(Button, decline);
    SLOT(Button, watch);
};

class AdAidMediator : public WindowMediator<AdAidView, AdAidWindowData> {
    void Bind() override
    {
        ShowLook(_data->Offer->Look, {.picture = _view->picture});
        // Must follow ShowLook, which gets this picture: the whole box is hidden if the image
        // inside it is off by then.
        SetActive(_view->picture, _view->picture->picture->Object()->IsActive());
        _view->rewards->SetItems(_items->ToRewards(_data->Offer->Items));
        _view->decline->CLICKED.Add(this, &AdAidMediator::Close);
        _view->watch->SetCaption("📺 " + _texts->Get("WATCH"));
        _view->watch->CLICKED.Add(this, [this] { Start(Watch()); });
    }

    Routine Watch()
    {
        const Offer& offer = _data->Offer->Offer;
        AdsBuyResult result = co_await _ads->Buy(offer, MakePayload(offer, _data->From, _data->OpenId));
        // After a failure the window stays as it is; Buy tells the player, unless another sale was
        // still running.
        if (result.Success)
            LeadTo(RewardWindowData{.Items = result.Items});
    }

    Inject<AdsManager> _ads{this};
    Inject<GameItemsManager> _items{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildAdAidWindow(Build& b)
{
    b.Popup([&] {
        b.Title("AD_AID_TITLE", Theme::grape);
        b.Box("picture", Size(260, 260), [&] { OfferPictureView::Build(b); });
        // The box is 440 high and the rewards at its bottom 400, so 40 stay free above them.
        b.Box("room", Size(700, 440),
            [&] { b.Use<PaperRewardCellsView>("rewards", Bottom().Sized(700, 400)); });
        b.Text("description", {}, Theme::textSize, "AD_AID_DESCRIPTION");
        b.Answers([&] {
            b.Button("decline", {}, "NO_THANKS");
            b.Button("watch", {}, {}, Theme::yesButton);
        });
    });
}

}

void AddAdAidWindow(ModuleManager& modules)
{
    modules.AddWindow<AdAidMediator>(BuildAdAidWindow);
}

}
