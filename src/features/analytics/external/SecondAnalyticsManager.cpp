/*
 * Sends completed purchases and chosen levels of experience to the general analytics service. Both
 * handlers are added only if a key is configured, so without one the manager stays idle.
 */
#include "features/analytics/external/SecondAnalyticsManager.h"

#include "app/settings/StartSettings.h"
#include "engine/services/Reports.h"
#include "features/analytics/BackOffice.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/shop/ZandorraIapManager.h"

namespace Game {

void SecondAnalyticsManager::Initialize()
{
    Manager::Initialize();
    Secret key = ReadStartSettings().AnalyticsKey;
    if (key.empty())
        return;
    Analytics::General().Start(key);
    _iap->COMPLETED.Add(this, &SecondAnalyticsManager::OnPurchase);
    _player->CHANGE_STATE.Add(this, &SecondAnalyticsManager::OnExperience);
}

void SecondAnalyticsManager::OnPurchase(const PurchaseResult& purchase)
{
    if (!_backOffice->IsExternalPurchaseEnabled(purchase))
        return;
    const PriceData& price = purchase.priceData;
    // A missing local price is sent as 0, while "value" carries the dollar price.
    Analytics::General().Log("purchase",
        {{"transaction_id", purchase.transactionId}, {"currency", price.localCurrency},
            {"price", double(price.priceInLocalCurrency.value_or(0))}, {"value", double(price.usdProduct)}});
}

// Reports a milestone when a single point has led to it. Larger steps come from an earlier run, which has
// reported its milestones itself.
void SecondAnalyticsManager::OnExperience()
{
    int32_t experience = _player->GetExperience();
    // The first call finds no earlier value and only stores the current one. After that, 41 to 42
    // logs "pexp_42" if 42 is configured, while 41 to 43 logs nothing, even if both are.
    std::optional<int32_t> before = std::exchange(_experience, experience);
    if (before && experience == *before + 1 &&
        _backOffice->ExternalConfig().FirebasePExp.Contains(experience))
        Analytics::General().Log(fmt::format("pexp_{}", experience));
}

}
