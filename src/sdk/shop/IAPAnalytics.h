/*
 * Declares the reporter of shop errors and purchases, along with the data that describes an error.
 * Callers hand over what happened and get no result back, and whether an event goes out is decided
 * inside from the remote configuration and the account.
 */
#pragma once

#include "framework/Manager.h"
#include "sdk/shop/ShopRequests.h"

namespace ZandorraSDK {

struct CustomParams;
class IAnalyticsService;
class IZandorraIdService;
class RemoteConfigsService;
class ZandorraSettings;

struct IAPErrorEvent {
    String triggerId; // what has failed
    String reason;
    int64_t code = 0;
    // May be empty, and the event then has no order parameter at all.
    String orderId;
};

// Reports what goes wrong in the shop, and what is paid.
class IAPAnalytics final : public Manager {
public:
    void SendError(const IAPErrorEvent& error);
    void SendPurchase(const TransactionResponseData& transaction, const String& productId);

private:
    CustomParams PlatformParams() const;
    void Send(const char* name, const CustomParams& params);

    Inject<ZandorraSettings> _settings{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<IAnalyticsService> _analytics{this};
    Inject<IZandorraIdService> _account{this};
};

}
