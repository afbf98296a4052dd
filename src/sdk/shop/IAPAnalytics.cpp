/*
 * Turns shop errors and purchases into analytics events. Each kind first passes its switch in the
 * remote configuration, then gets the platform's parameters and its own, and leaves through Send,
 * which drops it when the account has no token.
 */
#include "sdk/shop/IAPAnalytics.h"

#include "sdk/account/IZandorraIdService.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/shop/IapRemoteConfig.h"

namespace ZandorraSDK {

CustomParams IAPAnalytics::PlatformParams() const
{
    PlatformSettings platform = _settings->GetPlatformSettings();
    // The enums go out as numbers, Pc as 5 for instance, so renumbering them would change what the
    // events mean.
    return CustomParams()
        .Put("OsPlatform", int32_t(platform.platform))
        .Put("Store", int32_t(platform.store))
        .Put("PaymentProvider", int32_t(platform.paymentProvider));
}

// A game without services has no account, and nobody to tell.
void IAPAnalytics::Send(const char* name, const CustomParams& params)
{
    if (!_account->Token().empty())
        _analytics->SendEvent(name, params);
}

void IAPAnalytics::SendError(const IAPErrorEvent& error)
{
    // The switch is read anew for each error. Without a configuration it is on, but one that is
    // there and does not name it turns it off.
    if (!IapRemoteConfig::Read(*_configs).SendErrorAnalytics)
        return;
    CustomParams params = PlatformParams();
    params.Put("TriggerId", error.triggerId).Put("Reason", error.reason).Put("Code", error.code);
    if (!error.orderId.empty())
        params.Put("OrderId", error.orderId);
    Send("IAPError", params);
}

void IAPAnalytics::SendPurchase(const TransactionResponseData& transaction, const String& productId)
{
    // Real purchases are reported whatever the switch says.
    if (transaction.isTest && !IapRemoteConfig::Read(*_configs).SendTestPurchasesAnalytics)
        return;
    CustomParams params = PlatformParams();
    // Prices that are not known are left out, so that they can't be taken for 0.
    if (transaction.priceInLocalCurrency)
        params.Put("Amount", *transaction.priceInLocalCurrency);
    if (transaction.usdConverted)
        params.Put("PriceUSD", *transaction.usdConverted);
    // An offer "a" with the variant "b" is reported as "a:b", and without a variant as "a".
    const String& variant = transaction.conditionalKey;
    params.Put("PriceProduct", transaction.usdProduct)
        .Put("Currency", transaction.localCurrency)
        .Put("ProductId", productId)
        .Put("TransactionId", transaction.transactionId)
        .Put("OrderId", transaction.orderId)
        .Put("OfferExtKey", transaction.offerKey + (variant.empty() ? "" : ":" + variant));
    Send("IAPurchase", params);
}

}
