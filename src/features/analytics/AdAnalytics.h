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
    template <class ErrorEvent> bool TellError(ErrorEvent event); // unless there were enough

    bool _isBlocked = false; // since an error was told

    Inject<AdLimits> _limits{this};
    Inject<AdsManager> _ads{this};
    Inject<BackOffice> _backOffice{this};
    Inject<ProfilesModuleAnalytics> _habits{this};
};

}
