#pragma once

#include "features/analytics/AnalyticsEvents.h"
#include "game/shop/AdsManager.h"

namespace Game {

class BackOffice;

// Reports which advertisements the player watches, and what they earn.
class AdAnalytics : public Manager {
protected:
    void Initialize() override;

private:
    void OnAction(const AdsActionData& action);
    void OnLoaded(const AdInfo& ad);
    String WithSegment(const String& placement) const; // "shop:newcomers"
    void OnInterstitialError(const AdsErrorData& error);
    template <class ErrorEvent> bool TellError(ErrorEvent event); // sends nothing after the limit

    bool _isBlocked = false; // as the last reported error said

    Inject<AdLimits> _limits{this};
    Inject<AdsManager> _ads{this};
    Inject<BackOffice> _backOffice{this};
    Inject<ProfilesModuleAnalytics> _habits{this};
};

}
