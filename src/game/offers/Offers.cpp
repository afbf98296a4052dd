#include "game/offers/Offers.h"

#include "game/ads/AdAidWindow.h"
#include "game/offers/OfferAggregators.h"
#include "game/offers/TriggerOffersManager.h"
#include "game/queue/Aggregators.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowId.h"

namespace Game {

namespace {

class AdAidAggregator : public SellingAggregator {
    void Aggregate() override
    {
        constexpr std::string_view placement = OfferPlacement::BoardRewardPopup;
        if (auto offer = _gameOffers->PresentAd(placement))
            AddWindow(AdAidWindowData{.Offer = offer, .From = From(placement)}).AutoStart = true;
    }

    Inject<GameOffers> _gameOffers{this};
};

// Finds purchases that were paid for but not handed over yet.
class PurchasesAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& purchase : _iap->GetPurchases()) {
            auto pass = _passes->GetInfo(ZandorraIapManager::GetPayload(purchase).BattlePassKey);
            AnyWindowData window =
                ShopPurchaseResultPopupData{.Purchase = purchase, .IsDeferredPurchase = true};
            bool hasPath = _modules->HasWindow(PiggyPathWindowData::Id());
            if (hasPath && pass && !pass->State->IsExpired(_clock->GetCurrentUnixTimeInt()))
                window = PiggyPathWindowData{.Info = *pass}; // this window hands the pass over
            AddWindow(window).AutoStart = true;
        }
    }

    Inject<BattlePassService> _passes{this};
    Inject<INtpTimer> _clock{this};
    Inject<ModuleManager> _modules{this};
    Inject<ZandorraIapManager> _iap{this};
};

}

void InstallOffers(IContext& game)
{
    game.Install<TriggerOffersManager>();
    auto& aggregators = *game.Get<Aggregators>();
    aggregators.Add<AdAidAggregator>(WindowId::AdAidWindow);
    aggregators.Add<OfferAggregator>(WindowId::ChooseOneOfferWindow);
    aggregators.Add<OfferEndlessAggregator>(WindowId::EndlessOfferWindow);
    aggregators.Add<ShortageAggregator>(WindowId::OfferNoDiceNoMoneyWindow);
    aggregators.Add<OfferAggregator>(WindowId::OfferStarterSpecialPackPopup);
    aggregators.Add<OfferTaskAggregator>(WindowId::OfferTaskPopup);
    aggregators.Add<PiggyPathAggregator>(WindowId::PiggyPathWindow);
    aggregators.Add<PurchasesAggregator>(WindowId::ShopPurchaseResultPopup);
    aggregators.Add<ShopAggregator>(WindowId::ShopWindow);
    aggregators.Add<PiggyPathAggregator>(WindowId::Undefined); // found by `CustomAction`
    aggregators.Add<OfferAggregator>(WindowId::WeekendOfferPopup);
}

}
