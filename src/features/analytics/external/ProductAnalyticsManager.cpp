/*
 * Translates what happens in the game into named reports for a product analytics service.
 * Initialize only waits for the kit; Begin then checks the key and the configuration, starts the
 * service and subscribes to its sources. Analytics events sent through the back office go through
 * a table that maps event types to reports, while windows, ads, upgrades, purchases and the source
 * of the install have handlers of their own. All of them end in Report, which drops calls until
 * the service has started and catches exceptions.
 */
#include "features/analytics/external/ProductAnalyticsManager.h"

#include "app/settings/LocalizationManager.h"
#include "app/settings/StartSettings.h"
#include "app/states/AppStateManager.h"
#include "base/Waits.h"
#include "features/analytics/BackOffice.h"
#include "game/ITutorials.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/shop/AdsManager.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/core/CoreService.h"
#include "sdk/shop/history/IapHistory.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Profile;

// --- What our own events mean to the service

namespace {

using Answer = std::optional<AnalyticsService::Value>; // none: the event isn't reported

// Links one type of event to one report. Get may be called only with an event of the type in
// Event, because the function that On wraps dereferences the cast without a check.
struct Row {
    const RecordType* Event;
    const char* Report;
    std::function<Answer(const Poly<AnalyticsEvent>& event)> Get;
};

// Builds a row from a typed getter. The type of the event is deduced from the template argument
// alone, so the recorded type and the cast can't disagree.
template <class Event> Row On(const char* report, Answer (*get)(const Event& event))
{
    return {&recordType<Event>, report,
        [get](const Poly<AnalyticsEvent>& event) { return get(*event.As<Event>()); }};
}

// Turns a condition into an answer: the value if it holds, otherwise none, which keeps the event
// from being reported.
template <class T> Answer If(bool isWanted, const T& value)
{
    return isWanted ? Answer(value) : std::nullopt;
}

// A type may have several rows, as CardStarsMovementEvent does: "received" yields the number of
// stars and "spend" the id of the safe, so at most one of the two reports goes out for an event.
const Row rows[] = {
    On<GameStateEvent>("ReportLoading", [](const auto& e) -> Answer { return e.State; }),
    On<OfferIconShowEvent>("ReportOfferIconShow", [](const auto& e) -> Answer { return e.OfferExtKey; }),
    On<OfferShowEvent>("ReportOfferShown", [](const auto& e) -> Answer { return e.OfferExtKey; }),
    On<ClickPurchaseEvent>("ReportOfferClicked", [](const auto& e) -> Answer { return e.OfferExtKey; }),
    On<TarvoniUpgradeEvent>("ReportTarvoniUpgrade", [](const auto& e) -> Answer { return *e.PlayerExp; }),
    On<DiceRollEvent>("ReportRollDice", [](const auto& e) -> Answer { return *e.Multiplier; }),
    On<CardReceivedEvent>(
        "ReportCollectionCardReceived", [](const auto& e) { return If(e.IsNew, e.CollectionProgress); }),
    On<CardStarsMovementEvent>("ReportCollectionStarReceived",
        [](const auto& e) { return If(e.Action == "received", e.StarsAmount); }),
    On<CardStarsMovementEvent>(
        "ReportCollectionSafeReceived", [](const auto& e) { return If(e.Action == "spend", e.SafeId); }),
    On<DailyTasksEvent>("ReportDailyTaskCompleted",
        [](const auto& e) { return If(e.Status == DailyTaskStatus::Completed, e.TaskNumber); }),
    On<BoardMinigameResultEvent>("ReportMinigamePlayed", [](const auto& e) -> Answer { return e.GameType; }),
    On<MultChangedEvent>("ReportMultChanged", [](const auto& e) -> Answer { return e.NewMult; }),
    On<CalendarEvent>("ReportCalendarProgress",
        [](const auto& e) { return If(e.Status == CalendarStatus::DayCollected, e.Day); }),
    On<SyncErrorEvent>("ReportErrorSync", [](const auto& e) -> Answer { return e.SyncType; }),
    On<ClientErrorEvent>("ReportErrorClient", [](const auto& e) -> Answer { return e.Reason; }),
};

}

// Goes through the whole table without stopping at the first match, since a type may occur more
// than once. Events without a row are ignored, except movements, which are handled after the loop.
void ProductAnalyticsManager::OnSent(const Poly<AnalyticsEvent>& event)
{
    for (const Row& row : rows) {
        if (row.Event != event.Type())
            continue;
        if (Answer value = row.Get(event))
            Report(row.Report, *value);
    }
    // Movements stay out of the table because a row yields a single value and they need three. The
    // action picks the second key: "received" stays as it is, anything else becomes "given".
    if (const auto* movement = event.As<MovementEvent>())
        Report("ReportItemsExchange",
            {{"location", movement->TriggerSourceId},
                {movement->Action == "received" ? "received" : "given", movement->ProductType},
                {"count", movement->ProductAmount}});
}

// The try block spans the whole function, so a failure while formatting the log line is caught as
// well as one in the service.
void ProductAnalyticsManager::Report(const char* name, const AnalyticsService::Parameters& parameters)
try {
    if (!_isStarted)
        return;
    // The log line holds the values without their keys: a single value of 5 under ReportRollDice
    // gives "ReportRollDice: 5". Without parameters only the name is logged.
    std::string line;
    for (const auto& [key, value] : parameters)
        line += (line.empty() ? ": " : ", ") +
                std::visit([](const auto& v) { return fmt::format("{}", v); }, value);
    Log::Info(LogChannel::ProductAnalytics, "{}{}", name, line);
    Analytics::Product().Log(name, parameters);
} catch (const std::exception& error) {
    Log::Warning(LogChannel::ProductAnalytics, "[ProductAnalyticsManager] {}", error.what());
}

// --- What it hears besides

void ProductAnalyticsManager::Initialize()
{
    Manager::Initialize();
    // Subscribed here and not in Begin, which runs only after the kit is ready and reads the flag
    // then.
    _kitAnalytics->INSTALLED.Add(this, [this] { _isInstallSession = true; }); // while the kit starts
    _zandorra->INITED.Add(this, [this](bool isReady) {
        if (isReady)
            Begin();
    });
}

void ProductAnalyticsManager::Begin()
{
    Secret key = ReadStartSettings().ProductAnalyticsKey;
    // The exchange comes last, so a missing key or a disabled configuration leaves _isStarted
    // false and Report silent. It also keeps a second INITED from adding the handlers again.
    if (key.empty() || !_backOffice->ExternalConfig().ProductAnalyticsEnabled ||
        std::exchange(_isStarted, true))
        return;
    Analytics::Product().Start(key);
    Analytics::Product().SetUser(fmt::to_string(_account->GetAccountId()));
    Analytics::Product().SetConsent(true);

    _windows->OPEN.Add(
        this, [this](WindowId id, const AnyWindowData&) { Report("ReportWindowOpen", NameOf(id)); });
    _windows->CLOSE.Add(this, [this](WindowId id) { Report("ReportWindowClose", NameOf(id)); });
    _backOffice->SENT.Add(this, &ProductAnalyticsManager::OnSent);
    // The test group may be known already or arrive later; in the first case it is reported at
    // once and no handler is added.
    if (const auto& test = _configs->GetAbConfig())
        OnAbTest(*test);
    else
        _zandorra->AB_CHANGED.Add(this, &ProductAnalyticsManager::OnAbTest);
    _ui->CLICKED.Add(this, [this](const char* button) { Report("ReportCustomButtonClick", button); });
    if (SystemLanguage language = _texts->CurrentLanguage(); language != SystemLanguage::Unknown)
        Report("ReportGameLanguage", NameOf(language));

    // The payload is the source of the offer's key, while the price has to come from the shop's
    // history, so a routine is started that can wait for the latter.
    _iap->PURCHASED.Add(this, [this](const PurchaseDto& purchase, const IapPayload& payload) {
        Start(TellPurchase(purchase.OrderId, payload.OfferExtKey));
    });
    _city->ON_UPGRADE.Add(this, &ProductAnalyticsManager::OnUpgrade);
    _ads->AD_ERROR.Add(this, [this](const AdsErrorData& error) { Report("ReportErrorAd", error.Type); });
    _ads->AD_ACTION.Add(this, [this](const AdsActionData& action) {
        if (action.Action == AdsActionType::Error)
            Report("ReportErrorAd", action.Reason);
    });
    if (_tutorials) {
        _tutorials->TUTORIAL_ANALYTICS_STEP.Add(
            this, [this](TutorialType tutorial, int32_t step, const std::string& name) {
                Report("ReportOnboardingMilestone",
                    name.empty() ? fmt::format("{}_{}", NameOf(tutorial), step) : name);
            });
    }

    // Loading steps matter only in the session that follows the install, so other sessions don't
    // subscribe to the states at all.
    if (_isInstallSession) {
        Report("ReportOnboardingInstall");
        _appStates->CHANGE_STATE.Add(this, [this](AppState state) {
            if (state == AppState::ConnectServer)
                Report("ReportOnboardingLoadingStep", "CONNECT_SERVER");
            if (state == AppState::ConnectServices)
                Report("ReportOnboardingLoadingStep", "CONNECT_SERVICES");
        });
        _states->CHANGE_STATE.Add(this, [this](GameState state) {
            if (state == GameState::Load)
                Report("ReportOnboardingLoadingStep", "GAME_LOAD");
            if (state == GameState::Init)
                Report("ReportOnboardingLoadingStep", "GAME_INIT");
        });
    }

    _core->MEDIA_SOURCE_UPDATED.Add(this, &ProductAnalyticsManager::OnMediaSource);
    // Campaign and source may become known through either event, so both lead to OnMediaSource,
    // whose flags prevent a second report. The ad set and the creative are reported on each change
    // that names them.
    Attribution::CHANGED.Add(this, [this](const AttributionInfo& from) {
        OnMediaSource();
        if (!from.adGroup.empty())
            Report("ReportInstallAdSet", from.adGroup);
        if (!from.creative.empty())
            Report("ReportInstallCreative", from.creative);
    });
}

void ProductAnalyticsManager::OnAbTest(const AbConfig& test)
{
    Report("ReportABTestGroupAssignment", {{"test", test.key}, {"group", test.characterGroupId}});
}

// Reports the campaign and the source that have led to the install, each once.
void ProductAnalyticsManager::OnMediaSource()
{
    // The text is tested before the flag is set, so an empty one doesn't use up the single report
    // and a later call can still send it.
    auto tell = [this](bool& isSent, const char* report, const String& text) {
        if (!text.empty() && !std::exchange(isSent, true))
            Report(report, text);
    };
    tell(_isCampaignSent, "ReportInstallCampaign", _account->GetMediaCampaign());
    tell(_isMediaSourceSent, "ReportInstallSource", _account->GetMediaSource());
}

void ProductAnalyticsManager::OnUpgrade(const GameCityUpgradeResult& upgrade)
{
    // Empty unless this upgrade has completed a district, so ordinary upgrades end here.
    std::optional<int32_t> city = upgrade.Payload.CompletedCity;
    if (!city)
        return;
    Report("ReportDistrictComplete", int64_t(*city));
    // The last district sends both reports, with the same number. If no configuration is found, a
    // default one decides.
    if (_city->GetConfig(*city).value_or(City::CityConfig()).IsLastDistrict)
        Report("ReportCityComplete", int64_t(*city));
}

// Waits for the shop's record of the purchase, because the service that grants it may be faster.
Routine ProductAnalyticsManager::TellPurchase(String orderId, String offerKey)
{
    constexpr double patience = 10; // seconds
    // The wait ends when the record appears or after the ten seconds, whichever comes first, so
    // the record is looked up again below and may still be missing. The parameters are held by
    // value, because the routine outlives the handler that started it.
    co_await UntilOrLate([=, this] { return bool(_history->GetPurchaseResult(orderId)); }, patience);
    auto result = _history->GetPurchaseResult(orderId);
    if (!result)
        co_return Log::Warning(LogChannel::ProductAnalytics,
            "[ProductAnalyticsIapEventAction] purchaseResult is NULL for {}", orderId);
    float dollars = result->priceData.usdProduct;
    if (!_backOffice->IsExternalPurchaseEnabled(*result))
        co_return;
    // A purchase without an offer key or with a dollar price of zero is logged as a warning and
    // not reported.
    if (offerKey.empty() || dollars == 0)
        co_return Log::Warning(LogChannel::ProductAnalytics,
            "[ProductAnalyticsIapEventAction] offerExtKey is {}, price: {} for {}", offerKey, dollars,
            orderId);
    // Rounded, not cut: 4.99 as a float is slightly less, about 4.9899998, so a plain conversion
    // would give 498 cents, while lround gives 499.
    Report("ReportInAppPurchase", {{"offer", offerKey}, {"cents", int64_t(std::lround(dollars * 100))}});
}

}
