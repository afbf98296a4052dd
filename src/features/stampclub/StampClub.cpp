/*
 * Offers each running or full stamp card as a button beside the board. The manager registers its
 * service with the offer families and adds AddCards to COLLECT, so that its notices join those of
 * the other offers; each notice carries the data for the window that belongs to it.
 * InstallStampClub sets up the manager first and then registers the popups and the window.
 */
#include "features/stampclub/StampClub.h"

#include "features/stampclub/StampClubPopups.h"
#include "features/stampclub/StampClubWindow.h"
#include "game/shop/OfferButtons.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferLogicInfo.h"
#include "sdk/shop/logics/StampsService.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

// Lets the player's cards begin, and puts a button beside the board for each.
class StampClubManager : public Manager {
    void Initialize() override
    {
        Manager::Initialize();
        _families->Add("Stamps", FeatureType::Stamps, *_stamps);
        _buttons->COLLECT.Add(this, &StampClubManager::AddCards);
    }

    void AddCards(std::vector<OfferNotice>& notices)
    {
        for (const StampsInfo& card : _stamps->GetInfos(OfferPlacement::MainScreen)) {
            // Both can be true together: an expired card that is full keeps its button, but gets
            // no End.
            bool isOver = card.State->IsExpired(_clock->GetCurrentUnixTimeInt());
            bool isFull = card.State->IsFull(*card.Config);
            if (isOver && !isFull) // a full one still pays
                continue;
            // The window gets the card as it is now and looks up the newest state itself when it
            // opens.
            notices.push_back({.Button = {.Picture = "icon_stamp_club",
                                   .Priority = card.Config->priority,
                                   .Feature = FeatureType::Stamps,
                                   .Key = GetButtonKey(GetFullKey(card), card.State->expire)},
                .Window = EventStampClubWindowData{.Info = card},
                .Look = GetAdditionalData(card),
                .End = isOver ? std::nullopt : card.State->expire,
                .News = card.State->CountWaiting(*card.Config),
                .IsReady = isFull,
                .Side = HudSide::Right});
        }
    }

    Inject<INtpTimer> _clock{this};
    Inject<OfferButtons> _buttons{this};
    Inject<OfferFamilies> _families{this};
    Inject<StampsService> _stamps{this};
};

}

void InstallStampClub(IContext& game)
{
    game.Install<StampClubManager>();
    for (auto add : {AddStampClubPopups, AddStampClubWindow})
        add(*game.Get<ModuleManager>());
}

}
