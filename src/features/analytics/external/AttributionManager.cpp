/*
 * Passes four milestones of the player to an attribution service: purchases, dice throws, city
 * upgrades and the first daily task. Nothing is hooked up until the kit reports that it is ready;
 * Begin then starts the service and subscribes to the shop, the server's answers, the city and the
 * back office. Each handler filters its own source and ends in Track, which picks the token for
 * the platform. Only purchases carry data of their own, filled in by OnPurchase.
 */
#include "features/analytics/external/AttributionManager.h"

#include "app/settings/StartSettings.h"
#include "clients/board/GameRecords.h"
#include "engine/net/Url.h"
#include "engine/platform/App.h"
#include "engine/services/Reports.h"
#include "features/analytics/BackOffice.h"
#include "game/city/GameCityManager.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "server/RpcManager.h"

namespace Game {

namespace {

// A moment that the service wants to hear of. On each platform the service knows it by another token.
struct Milestone {
    const char* Name;
    const char *Android, *Ios, *Web;
};
constexpr Milestone purchase{"AdjustPurchaseEventAction", "m6cz2x", "e9tq5k", "s4jd8w"};
constexpr Milestone throwDice{"AdjustThrowDiceEventAction", "v1fn6b", "r7ku3e", "z2mb9t"};
constexpr Milestone upgrade{"AdjustTarvoniUpgradeEventAction", "t5yk1c", "b8nq4f", "h3wr7u"};
constexpr Milestone dailyTask{"AdjustDailyTaskCompleteEventAction", "k4vq2n", "p7dt3m", "w2ze8r"};

void Track(const Milestone& milestone, AttributionEvent event = {})
{
    Log::Info(LogChannel::AdjustAnalytics, "Send event {}", milestone.Name);
    DevicePlatform platform = App::Build().reportedPlatform;
    // Overwrites any token the caller has set. Platforms other than Android and iOS get the web
    // token.
    event.token = platform == DevicePlatform::Android ? milestone.Android
                  : platform == DevicePlatform::Ios   ? milestone.Ios
                                                      : milestone.Web;
    Attribution::Track(event);
}

}

void AttributionManager::Initialize()
{
    Manager::Initialize();
    _zandorra->INITED.Add(this, [this](bool isReady) {
        if (isReady)
            Begin();
    });
}

void AttributionManager::Begin()
{
    Secret key = ReadStartSettings().AttributionKey;
    // The key is tested first, so an empty one leaves _isStarted false. Once started, a repeated
    // INITED stops here; otherwise the handlers below would be added again and milestones counted
    // twice.
    if (key.empty() || std::exchange(_isStarted, true))
        return;
    // The handlers and the global parameter are set before Start, so that they are in place for
    // whatever the service does first.
    Attribution::CHANGED.Add(this, [](const AttributionInfo& from) {
        Log::Warning(LogChannel::Game,
            "########## [AttributionChangedDelegate] Network={} Adgroup={} Campaign={} Creative={} "
            "ClickLabel={} TrackerName={} TrackerToken={} FbInstallReferrer={} ",
            from.network, from.adGroup, from.campaign, from.creative, from.clickLabel, from.trackerName,
            from.trackerToken, from.installReferrer);
    });
    Attribution::LATE_LINK.Add(this, [](const std::string& link) {
        Log::Warning(LogChannel::Game, "########## [DeferredDeeplinkDelegate] Network={}", HostOf(link));
    });
    Attribution::AddGlobalParameter("customer_user_id",
        fmt::format("{},{}", _account->GetAccountId(), _account->GetAccountInternalUserId()));
    Attribution::Start(key, App::Build().stage == ReleaseStage::Production);

    _iap->COMPLETED.Add(this, &AttributionManager::OnPurchase);
    _rpc->ANSWERED.Add(this, [](const RpcMove& move) {
        const auto* answer = move.Answer.As<Board::RollDiceResponse>();
        // Throws 20, 40, 60 and so on count. Zero is excluded separately, because 0 % 20 is 0 too.
        if (answer && answer->GameState->ThrowsCount > 0 && answer->GameState->ThrowsCount % 20 == 0)
            Track(throwDice);
    });
    _city->ON_UPGRADE.Add(this, [](const GameCityUpgradeResult& result) {
        if (!result.Payload.IsHeal && result.Payload.IsNewUpgrade)
            Track(upgrade);
    });
    _backOffice->SENT.Add(this, [](const Poly<AnalyticsEvent>& event) {
        const auto* task = event.As<DailyTasksEvent>();
        if (task && task->Status == DailyTaskStatus::Completed && task->TaskNumber == 1)
            Track(dailyTask);
    });
}

void AttributionManager::OnPurchase(const PurchaseResult& result)
{
    if (!_backOffice->IsExternalPurchaseEnabled(result))
        return;
    AttributionEvent event{.transactionId = result.transactionId};
    // Without a local price the event still goes out, but with the transaction id alone and no
    // revenue.
    if (const auto& price = result.priceData.priceInLocalCurrency) {
        event.revenue = *price;
        event.currency = result.priceData.localCurrency;
        event.productId = result.productKey;
        event.parameters = {{"OrderId", result.orderId}};
    }
    Track(purchase, std::move(event));
}

}
