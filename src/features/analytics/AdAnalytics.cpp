/*
 * Turns what the ads manager tells into reports for the back office. Initialize connects the
 * handlers: actions and loaded ads go to OnAction and OnLoaded, while interstitials have handlers
 * of their own. Errors of both kinds pass through TellError, which can hold them back. Its answer
 * matters to OnInterstitialError, which remembers a blocked state only once it has been reported.
 */
#include "features/analytics/AdAnalytics.h"

#include "features/analytics/BackOffice.h"
#include "game/shop/AdLimits.h"
#include "sdk/profiles/ProfilesModuleAnalytics.h"

namespace Game {

void AdAnalytics::Initialize()
{
    Manager::Initialize();
    _ads->AD_ACTION.Add(this, &AdAnalytics::OnAction);
    _ads->AD_ERROR.Add(this, [this](const AdsErrorData& error) {
        TellError(AdErrorEvent{.Type = error.Type,
            .Error = error.Error,
            .Details = error.Details,
            .OfferExtKey = error.OfferKey,
            .Network = error.Network,
            .OrderID = error.OrderId});
    });
    _ads->REWARDED_LOADED.Add(this, &AdAnalytics::OnLoaded);

    _ads->INTERSTITIAL_DISPLAYED.Add(this, [this](const AdsInterstitialActionData& action) {
        // The inner braces fill the AdEvent part. Placement and AdReviewCreativeId belong to the
        // derived event and are set afterwards.
        AdInterstitialShowEvent show{{.AdUnitId = action.Info.unit,
            .CreativeId = action.Info.creative,
            .Network = action.Info.network,
            .NCache = int64_t(_ads->Interstitial().Loaded().size()),
            .AdRevenue = float(action.Info.revenue),
            .InternalTransactionId = action.InternalTransactionId}};
        show.Placement = action.Placement;
        show.AdReviewCreativeId = _ads->Interstitial().ReviewIdOf(action.Info.unit);
        _backOffice->Send(show);
    });
    _ads->INTERSTITIAL_REVENUE_PAID.Add(this, [this](const AdsInterstitialActionData& action) {
        _backOffice->Send(AdInterstitialCompletedEvent{.Placement = action.Placement,
            .AdRevenue = float(action.Info.revenue),
            .InternalTransactionId = action.InternalTransactionId});
    });
    _ads->INTERSTITIAL_ERROR.Add(this, &AdAnalytics::OnInterstitialError);
}

// Where something blocks advertisements, each attempt fails, so only the first error is reported.
void AdAnalytics::OnInterstitialError(const AdsErrorData& error)
{
    // After a reported block, further errors end here, unless the configuration asks to ignore it.
    if (_isBlocked && !_backOffice->Config().IgnoreAdBlockDetected)
        return;
    bool isBlocked = Ads::IsBlocked();
    // The state is kept only if the event went out. If the limit held it back or it is switched
    // off, the next error is tried again.
    if (TellError(AdInterstitialErrorEvent{.Type = error.Type,
            .Error = error.Error,
            .Details = error.Details,
            .Network = error.Network,
            .Placement = error.Placement,
            .AdBlockDetected = isBlocked}))
        _isBlocked = isBlocked;
}

// An empty text is left out of the report.
static String OrMissing(const std::string& text)
{
    return text.empty() ? String() : String(text);
}

void AdAnalytics::OnAction(const AdsActionData& action)
{
    using enum AdsActionType;
    const IapPayload& payload = action.Payload;
    const AdInfo& info = action.Info;
    // These shared values are copied into the status and show events below, so they are gathered
    // once.
    AdEvent ad{.AdUnitId = OrMissing(info.unit),
        .CreativeId = OrMissing(info.creative),
        .Network = OrMissing(info.network),
        .NCache = int64_t(_ads->Rewarded().Loaded().size()),
        .AdRevenue = float(info.revenue),
        .OrderID = action.OrderId,
        .OpenID = payload.OpenId,
        .OfferExtKey = payload.OfferExtKey,
        .InternalTransactionId = payload.InternalTransactionId};
    // An action can send two events: Show gives a status and a show event, Error a status and an
    // error. AdClicked gives none at all.
    if (action.Action != AdClicked) {
        AdStatusEvent status{ad};
        status.Action = int64_t(action.Action);
        status.Reason = OrMissing(action.Reason);
        status.PlacementId = OrMissing(info.placement);
        _backOffice->Send(status);
    }
    // The error event falls under the limit of TellError, the status above does not.
    if (action.Action == Error)
        TellError(AdErrorEvent{.Type = "AdError",
            .Error = action.Reason,
            .Details = "",
            .OfferExtKey = payload.OfferExtKey,
            .Network = ad.Network,
            .OrderID = action.OrderId});
    if (action.Action == OfferClick)
        _backOffice->Send(AdClickEvent{.OpenID = payload.OpenId,
            .OfferExtKey = payload.OfferExtKey,
            .InternalTransactionId = payload.InternalTransactionId});
    if (action.Action == Show) {
        AdShowEvent show{ad};
        show.AdsPlacement = WithSegment(payload.AdsPlacement);
        show.AdReviewCreativeId = _ads->Rewarded().ReviewIdOf(info.unit);
        _backOffice->Send(show);
    }
    if (action.Action == Rewarded)
        _backOffice->Send(AdCompletedEvent{.OrderID = action.OrderId,
            .AdRevenue = ad.AdRevenue,
            .InternalTransactionId = payload.InternalTransactionId});
}

String AdAnalytics::WithSegment(const String& placement) const
try {
    Json custom = _limits->GetSegment(_ads->Rewarded(), placement);
    // A text that starts with a digit or a minus is taken as written, so 7 for "shop" gives
    // "shop:7". Anything else is read as a string, which drops the quotes: "newcomers" gives
    // "shop:newcomers". An empty segment leaves the placement as it is, and so does a JsonError.
    bool isNumber = custom.Text().find_first_of("-0123456789") == 0;
    String segment = isNumber ? String(custom.Text()) : custom.As<String>();
    return segment.empty() ? placement : String(placement + ":" + segment);
} catch (const JsonError& error) {
    Log::Warning(
        LogChannel::BackOfficeAnalytics, "The segment of {} isn't a name: {}", placement, error.what());
    return placement;
}

template <class ErrorEvent> bool AdAnalytics::TellError(ErrorEvent event)
{
    // A static in a template belongs to one instantiation, so each type of error event has its own
    // count. With a limit of 5, five AdErrorEvents and five AdInterstitialErrorEvents can go out.
    // A new AdAnalytics object does not start again from zero.
    static int32_t count = 0; // since the program began
    int32_t most = _ads->Config().MaxErrorEvents;
    // Asked before counting, so a switched-off event does not use up the limit.
    if (_backOffice->IsDisabled<ErrorEvent>())
        return false;
    // A limit of 0 means that there is none.
    if (most != 0 && count >= most) {
        Log::Info(LogChannel::BackOfficeAnalytics, "[BackOffice{}Action] Skip: {}, max: {}",
            BackOffice::NameOf<ErrorEvent>(), count, most);
        return false;
    }
    ++count;
    _backOffice->Send(std::move(event));
    return true;
}

void AdAnalytics::OnLoaded(const AdInfo& ad)
{
    // Ads without a positive revenue are not reported when they load.
    if (ad.revenue <= 0)
        return;
    // The first figures go into the Seen parameters, the second into the Cache ones; both are read
    // at the moment of loading.
    const ProfileAdData& seen = _habits->GetAdData();
    const ProfileAdData& loaded = _habits->GetAdCacheData();
    _backOffice->Send(AdCacheEvent{.AdsPlacement = ad.placement,
        .AdUnitId = ad.unit,
        .CreativeId = ad.creative,
        .AdReviewCreativeId = _ads->Rewarded().ReviewIdOf(ad.unit),
        .Network = ad.network,
        .NCache = int64_t(_ads->Rewarded().Loaded().size()),
        .AdRevenue = float(ad.revenue),
        .Ecpm = seen.Ecpm(),
        .AdSeenRevenue = seen.AdRevenue,
        .AdSeenRevenueCount = seen.AdRevenueCount,
        .CacheEcpm = loaded.Ecpm(),
        .AdCacheRevenue = loaded.AdRevenue,
        .AdCacheRevenueCount = loaded.AdRevenueCount});
}

}
