/*
 * Fills in what events have in common, then sends, logs and passes them on. Send and SendAlways
 * choose a Complete overload by the static type of the event, so this must happen before Finish,
 * which takes the event as a Poly and works from its record type. The overloads build on each
 * other from the city up to the shop.
 */
#include "features/analytics/BackOffice.h"

#include "app/PlayerModel.h"
#include "engine/platform/App.h"
#include "features/analytics/AnalyticsMetadataManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/InventoryManager.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/core/CoreService.h"

namespace Game {

// --- What events share

void BackOffice::Complete(CityEvent& event) const
{
    if (!event.District)
        event.District = _player->City();
}

void BackOffice::Complete(PlayerEvent& event) const
{
    // The cast picks the overload of the base. Without it the method would call itself endlessly.
    Complete(static_cast<CityEvent&>(event));
    if (!event.PlayerExp)
        event.PlayerExp = _experience->GetExperience();
}

// Overwrites both fields, unlike the overloads above, since the event belongs to the moment of its
// request. For an unknown id these are the present values.
void BackOffice::Complete(RequestEvent& event) const
{
    PlayerMoment moment = _metadata->Find(event.InternalTransactionId);
    event.District = moment.City;
    event.PlayerExp = moment.Experience;
}

void BackOffice::Complete(BetEvent& event) const
{
    Complete(static_cast<PlayerEvent&>(event));
    if (!event.Multiplier)
        event.Multiplier = _multiplier->CurrentMultiplier();
}

void BackOffice::Complete(LastBetEvent& event) const
{
    Complete(static_cast<PlayerEvent&>(event));
    // Replaces whatever the sender has set, while a BetEvent keeps the sender's multiplier and
    // otherwise gets the current one.
    event.Multiplier = _multiplier->LastPlayMultiplier();
}

void BackOffice::Complete(ShopEvent& event) const
{
    Complete(static_cast<LastBetEvent&>(event));
    event.DiceBalance = _dices->Amount();
    event.CashBalance = _inventory->GetItemAmount(MoneyItem());
}

// --- How they are sent

std::string_view BackOffice::NameOfEvent(const RecordType& type)
{
    constexpr std::string_view ending = "Event";
    // Relies on type names that end so: MultChangedEvent becomes MultChanged, and
    // CheckpointsEventEvent becomes CheckpointsEvent. DisabledEvents has to list these short
    // forms.
    return type.name.substr(0, type.name.size() - ending.size());
}

static void LogEvent(std::string_view name, const CustomParams& params)
{
    // Checked first to spare the formatting when nothing would be written.
    if (!Log::IsWritten(LogChannel::BackOfficeAnalytics, LoggerLevelType::Info))
        return;
    std::string line;
    auto add = [&](const auto& values) {
        for (const auto& [key, value] : values)
            line += fmt::format("{}={} ", key, value);
    };
    add(params.mapLong);
    add(params.mapDouble);
    add(params.mapString);
    add(params.mapTimestamp);
    Log::Info(LogChannel::BackOfficeAnalytics, "{} -> {}", name, line);
}

void BackOffice::Finish(Poly<AnalyticsEvent> event)
{
    std::string_view name = NameOfEvent(*event.Type());
    CustomParams params = CustomParams::Of(&*event, *event.Type());
    try {
        // An account that isn't ready holds back just the kit. The log and the listeners of SENT
        // still get the event.
        if (_account->IsInitialized())
            _core->SendEvent(name, params);
    } catch (...) { // the caller goes on, whatever fails here
        Log::Exception(LogChannel::BackOfficeAnalytics);
    }
    LogEvent(name, params);
    SENT.Invoke(event);
}

bool BackOffice::IsExternalPurchaseEnabled(const PurchaseResult& purchase) const
{
    bool isPaid = purchase.status == PurchaseStatus::Success && !purchase.productKey.empty();
    if (!isPaid || App::isEditor)
        return false;
    bool isForPlayers = App::Build().stage == ReleaseStage::Production;
    // A real purchase passes at every stage, a test one outside production and with the config's
    // consent.
    return !purchase.isTest || (!isForPlayers && _externalConfig->TestPurchaseEnabled);
}

}
