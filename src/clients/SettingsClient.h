#pragma once

#include "clients/Scopes.h"
#include "clients/ServiceClient.h"
#include "shared/Income.h"

namespace Shared {

// What all services tell of their settings. The summaries cover all scopes at once.
struct SettingsClient : ServiceClient {
    using ServiceClient::ServiceClient;

    GetSettings<SharedIncomeScopeDto> TarvoSharedIncomesAsync{this, Profile::Scopes::SharedIncomes};
    Get<SettingsInfoResponse(String, std::optional<bool>)> SummaryInfoAsync{
        this, "Settings/summary/info?hash&customRedirect"};
    Get<SettingsDataResponse(String, std::optional<bool>)> SummaryDataAsync{
        this, "Settings/summary/data?hash&customRedirect"};
};

}
