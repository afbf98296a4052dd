#include "game/queue/Aggregators.h"

#include "game/ads/AdAidWindow.h"
#include "game/ads/AdsManager.h"
#include "game/queue/OfferAggregators.h"
#include "game/queue/PresentsAggregator.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

namespace {

class AdAidAggregator : public BaseAggregator {
    void Aggregate() override
    {
        constexpr std::string_view placement = OfferPlacement::BoardRewardPopup;
        if (auto offer = _ads->FindOffer(placement))
            AddWindow(AdAidWindowData{.Offer = offer, .From = From(placement)}).AutoStart = true;
    }

    Inject<AdsManager> _ads{this};
};

// What was paid for and hasn't been handed over.
class PurchasesAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& purchase : _iap->GetPurchases()) {
            auto pass = _passes->GetInfo(ZandorraIapManager::GetPayload(purchase).BattlePassKey);
            AnyWindowData window =
                ShopPurchaseResultPopupData{.Purchase = purchase, .IsDeferredPurchase = true};
            if (pass && !pass->State->IsExpired(_clock->GetCurrentUnixTimeInt()))
                window = PiggyPathWindowData{.Info = *pass}; // which hands it over
            AddWindow(window).AutoStart = true;
        }
    }

    Inject<BattlePassService> _passes{this};
    Inject<INtpTimer> _clock{this};
    Inject<ZandorraIapManager> _iap{this};
};

// Any other window waits here when its feature has announced it.
class AnnouncedAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const AnyWindowData& window : _queue->GetWindowsById(*ParseEnum<WindowId>(Settings().Window)))
            AddWindow(window);
    }

    Inject<WindowsQueueManager> _queue{this};
};

}

Aggregators::Aggregators()
{
    Add<AdAidAggregator>(WindowId::AdAidWindow);
    Add<OfferAggregator>(WindowId::ChooseOneOfferWindow);
    Add<OfferEndlessAggregator>(WindowId::EndlessOfferWindow);
    Add<ShortageAggregator>(WindowId::OfferNoDiceNoMoneyWindow);
    Add<OfferAggregator>(WindowId::OfferStarterSpecialPackPopup);
    Add<OfferTaskAggregator>(WindowId::OfferTaskPopup);
    Add<PresentsAggregator<ItemType::Chest>>(WindowId::OpenChestRewardWindow);
    Add<PiggyPathAggregator>(WindowId::PiggyPathWindow);
    Add<PurchasesAggregator>(WindowId::ShopPurchaseResultPopup);
    Add<ShopAggregator>(WindowId::ShopWindow);
    Add<PiggyPathAggregator>(WindowId::Undefined); // for an action of its own
    Add<OfferAggregator>(WindowId::WeekendOfferPopup);
}

std::shared_ptr<BaseAggregator> Aggregators::Make(WindowId window) const
{
    auto found = _makers.find(window);
    return found == _makers.end() ? _context->GetInjector().Create<AnnouncedAggregator>()
                                  : found->second(_context->GetInjector());
}

}
