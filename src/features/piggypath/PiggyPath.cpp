/*
 * Brings piggy paths to the player through the queues of windows. One aggregator offers paths,
 * either running or finished ones depending on its settings, and another lets a purchased path
 * open its own window instead of the general result popup.
 */
#include "features/piggypath/PiggyPath.h"

#include "features/piggypath/PiggyPathManager.h"
#include "features/piggypath/PiggyPathWindow.h"
#include "game/offers/OfferAggregators.h"
#include "game/queue/Aggregators.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowId.h"

namespace Game {

namespace {

// Running paths. With a `CustomAction` in the settings: finished paths with prizes that the player hasn't
// taken.
class PiggyPathAggregator : public SellingAggregator {
    void Aggregate() override
    {
        bool wantsOver = Settings().CustomAction == "PiggyPathWindowReward";
        // The window is compared for running paths alone. Settings with the custom action are
        // accepted whatever window they name.
        if (!wantsOver && Settings().Window != PiggyPathWindowData::Template)
            return;
        for (const BattlePassInfo& pass : _paths->GetPasses(Settings().OfferPlacement, Settings().OfferId)) {
            bool isOver = pass.State->IsExpired(_clock->GetCurrentUnixTimeInt());
            // A finished path has its end in the past, so it is passed on without one. A running
            // path keeps its expiry as the limit of the offer.
            std::optional<int64_t> end = isOver ? std::nullopt : pass.State->expire;
            if (isOver == wantsOver && ApplyLimit(end))
                AddWindow(PiggyPathWindowData{.Info = pass, .From = From(OfferPlacement::MainScreen)}, end)
                    .AutoStart = true;
        }
    }

    Inject<INtpTimer> _clock{this};
    Inject<PiggyPathManager> _paths{this};
};

// A path that was bought is handed over by its own window, as long as it runs.
class PathPurchasesAggregator : public PurchasesAggregator {
    AnyWindowData MakeWindow(const Profile::PurchaseDto& purchase) const override
    {
        auto pass = _passes->GetInfo(ZandorraIapManager::GetPayload(purchase).BattlePassKey);
        // A purchase whose path is unknown or has expired falls through to the usual result
        // window.
        if (pass && !pass->State->IsExpired(_clock->GetCurrentUnixTimeInt()))
            return PiggyPathWindowData{.Info = *pass};
        return PurchasesAggregator::MakeWindow(purchase);
    }

    Inject<BattlePassService> _passes{this};
    Inject<INtpTimer> _clock{this};
};

}

void InstallPiggyPath(IContext& game)
{
    game.Install<PiggyPathManager>();
    AddPiggyPathWindows(*game.Get<ModuleManager>());
    auto& aggregators = *game.Get<Aggregators>();
    aggregators.Add<PathPurchasesAggregator>(ShopPurchaseResultPopupData::Id());
    aggregators.Add<PiggyPathAggregator>(PiggyPathWindowData::Id());
    // The same aggregator is registered twice, since settings with a custom action needn't name
    // the path's window.
    aggregators.Add<PiggyPathAggregator>(WindowId::Undefined); // for the `CustomAction`
}

}
