#pragma once

#include "sdk/remoteconfigs/RemoteConfigsService.h"

namespace ZandorraSDK {

// The shop's switches, which the remote configuration sets all at once: what it leaves out is off.
struct IapRemoteConfig : Record {
    bool DbContainer = false;   // the catalogue comes as a database
    bool PreloadOffers = false; // the log tells how many were read; all are, in any case
    bool SendTestPurchasesAnalytics = false;
    bool SendErrorAnalytics = false;
    bool ForceConsumeDisabled = false; // see `IapService::IsForceConsumeDisabled`
    bool LogicVerifyDisabled = false;  // chains move on without the server

    FIELDS(Record, FIELD(DbContainer), FIELD(PreloadOffers), FIELD(SendTestPurchasesAnalytics),
        FIELD(SendErrorAnalytics), FIELD(ForceConsumeDisabled), FIELD(LogicVerifyDisabled))

    static IapRemoteConfig Read(RemoteConfigsService& configs)
    {
        constexpr bool on = true;
        return configs.TryParseConfig<IapRemoteConfig>("iap_params")
            .value_or(IapRemoteConfig{.SendTestPurchasesAnalytics = on, .SendErrorAnalytics = on});
    }
};

}
