/*
 * Takes messages from the services' containers, with one handler for each entry of a table of
 * kinds, and passes them on to whoever has claimed their type. Claims are made at initialization;
 * `Init` then opens the gate `_isListening`, which `PrepareForRestart` shuts. The times at which
 * settings and states were last asked for decide whether a message is news to its claimant or is
 * merely announced through the events.
 */
#include "server/notify/GameNotifyManager.h"

#include "base/ValueAccess.h"
#include "base/WithoutSecrets.h"
#include "clients/city/GameRecords.h"
#include "framework/log/Log.h"
#include "sdk/notify/NotifyService.h"
#include "sdk/time/INtpTimer.h"
#include "server/sync/GameSyncManager.h"

namespace Game {

using namespace Board;
using namespace Profile;

RECORD(GameSettingsNotifyMessage, BaseNotifyMessage, (List<String>) Scopes);

// Three scopes share this type. `_claimants` goes by type alone, so one claim covers them all.
static constexpr std::string_view settingsType = "settings";

struct GameNotifyManager::Kind {
    std::string_view Scope;
    std::string_view Type;
    bool IsInStates = false; // states that are fetched afterwards hold its change

    template <class Message> static constexpr Kind Of(bool isInStates = false)
    {
        return {Message::Scope, NotifyType<Message>(), isInStates};
    }
};

// If several messages come together, those of the first kind are handled first.
const GameNotifyManager::Kind GameNotifyManager::kinds[] = {
    Kind::Of<InventoryUpdateNotifyMessage>(true),
    Kind::Of<JournalUpdateNotifyMessage>(),
    Kind::Of<OfferPurchasedNotifyMessage>(),
    Kind::Of<BankHeistNotifyMessage>(true),
    Kind::Of<ShutDownNotifyMessage>(true),
    Kind::Of<MissionsUpdateNotifyMessage>(),
    Kind::Of<SeasonStartedNotifyMessage>(),
    {ProfileNotifyMessage::Scope, settingsType},
    Kind::Of<MilestoneStartedNotifyMessage>(),
    Kind::Of<CheckPointsUpdateNotifyMessage>(),
    Kind::Of<BoosterEventStartedNotifyMessage>(),
    Kind::Of<SpyHuntNotifyMessage>(true),
    Kind::Of<ChallengeEventStartedNotifyMessage>(),
    Kind::Of<ChallengesUpdateNotifyMessage>(),
    Kind::Of<RewardCreatedNotifyMessage>(true),
    Kind::Of<ThimbleEventStartedNotifyMessage>(),
    Kind::Of<ShieldRemoveNotifyMessage>(true),
    Kind::Of<DicesUpdateNotifyMessage>(),
    {BoardNotifyMessage::Scope, settingsType},
    {City::CityNotifyMessage::Scope, settingsType},
};

void GameNotifyManager::Initialize()
{
    Manager::Initialize();
    Handle<MissionsUpdateNotifyMessage>(this, [this](const auto& message) {
        _sync->Check(GameSyncErrorType::Missions, message.MissionsState, StateSource::Message);
    });
    Handle<CheckPointsUpdateNotifyMessage>(this, [this](const auto& message) {
        _sync->Check(GameSyncErrorType::Milestone, message.CheckPointsState, StateSource::Message);
    });
    Handle<DicesUpdateNotifyMessage>(this, [this](const auto& message) {
        _sync->Check(GameSyncErrorType::Dices, message.DicesState, StateSource::Message);
    });
    // `Handle` would derive the type from the message's class, so the shared settings type is
    // given by hand.
    Claim<GameSettingsNotifyMessage>(settingsType, this, [this](const auto& message) {
        if (!message.Scopes.empty())
            SETTINGS_CHANGED.Invoke();
    });
}

void GameNotifyManager::Init()
{
    // Has to come before the messages are repeated below, or the handlers would turn them down
    // again.
    _isListening = true;
    // The handlers are added once. At a later `Init` they are still in place, and the containers
    // need only offer again what was turned down in the meantime.
    if (std::exchange(_isInitialized, true)) {
        for (std::string_view scope :
            {ProfileNotifyMessage::Scope, BoardNotifyMessage::Scope, City::CityNotifyMessage::Scope})
            _notify->GetContainer(scope)->RepeatMessages();
        return;
    }
    for (const Kind& kind : kinds) {
        // `kind` can be captured by reference because the table is static. While the game listens,
        // a message without a type is accepted with no further work, since no claim could fit it.
        _notify->GetContainer(kind.Scope)->Handle(this, [&kind, this](const NotifyMessage& message) {
            return _isListening && (message.Type.empty() || Process(kind, message));
        });
    }
}

bool GameNotifyManager::Process(const Kind& kind, const NotifyMessage& message)
{
    // The claimant's life is checked before its function is called, because handlers such as those
    // above capture `this` and would reach into an object that is gone.
    auto claimant = _claimants.find(kind.Type);
    if (message.Type != kind.Type || claimant == _claimants.end() || claimant->second.Owner.IsOver())
        return false;
    Log::Info(LogChannel::Game, "Notify: {}; Payload: {}", message.Type,
        WithoutSecrets(message.Payload.Text()).ToString());
    // A change that is already in what was fetched must not be applied a second time, so the
    // claimant's handler is skipped then. The events are still raised, as their listeners want to
    // hear of it either way.
    bool isInSettings = kind.Type == settingsType && IsBefore(_settingsFetchedAt, message.Timestamp);
    bool isInStates = kind.IsInStates && IsBefore(_statesFetchedAt, message.Timestamp);
    claimant->second.Process(message.Payload, isInSettings || isInStates);
    return true;
}

void GameNotifyManager::OnSettingsFetch()
{
    _settingsFetchedAt = _clock->GetTime().dateTime;
}

void GameNotifyManager::OnStatesFetch()
{
    _statesFetchedAt = _clock->GetTime().dateTime;
}

// Whether what was fetched holds this change already. The message's time is in seconds or milliseconds since
// 1970, or 0 where it is unknown.
bool GameNotifyManager::IsBefore(DateTime fetch, int64_t timestamp)
{
    constexpr int64_t firstMilliseconds = 100'000'000'000; // as seconds they would be in the year 5138
    int64_t milliseconds = fetch.ToUnixMilliseconds();
    // With a fetch at 1,700,000,000,500 ms, a time of 1,699,999,999 is taken as seconds and lies
    // before it. 1,700,000,000 doesn't, because the fetch is cut to that same second: in doubt the
    // message is handled. Given in milliseconds, 1,700,000,000,499 lies before the fetch.
    return timestamp != 0 && timestamp < (timestamp < firstMilliseconds ? milliseconds / 1000 : milliseconds);
}

// Works on a bare pointer and a type description, so it needn't be a template. After a failure the
// message may be half filled, and `Claim` drops it before the handler and the events.
bool GameNotifyManager::Read(const Json& payload, void* message, const ValueType& type)
try {
    ReadJson(payload.Text(), message, type);
    return true;
} catch (const JsonError& error) {
    Log::Warning(LogChannel::Net, "Can't serialize {}: {}", Details<RecordType>(type).name, error.what());
    return false;
}

// Reads it as the class that belongs to its type.
template <class... Kinds> static Poly<RpcPayload> ReadPayload(const Json& json)
try {
    RpcPayload payload = json.As<RpcPayload>();
    if (payload.Type == RpcPayloadType::None)
        return {};
    // Stays a plain `RpcPayload` if its type is none of `Kinds`. Otherwise the fold below reads
    // the same JSON again as the class whose `ownType` fits, which brings in that class's own
    // fields.
    Poly<RpcPayload> result = payload;
    ((payload.Type == Kinds::ownType ? void(result = json.As<Kinds>()) : void()), ...);
    return result;
} catch (const JsonError& error) {
    Log::Warning(LogChannel::Net, "Can't serialize RpcPayload: {}", error.what());
    return {};
}

static Poly<RpcPayload> EchoOf(const BaseNotifyMessage& message)
{
    // Without a payload to unpack the listeners get an empty `Poly`, their sign that no request of
    // the game is known as the cause.
    Json payload = UnpackPayload(message.DeveloperPayload);
    if (payload.IsNull())
        return {};
    return ReadPayload<BoardPlayPayload, CollectionOpenSafePayload, CollectionOpenPackPayload, IapPayload,
        CityUpgradePayload, RewardPayload, OfferTaskPayload, ChestOpenPayload, OfferProgressPayload,
        BattlePassPayload, StampsPayload>(payload);
}

// `Claim` picks the overload by the message's class at compile time. A class without one falls to
// the empty version for `BaseNotifyMessage`, so a new event needs its own overload.
void GameNotifyManager::Announce(const DicesUpdateNotifyMessage& message)
{
    ON_DICES_UPDATE.Invoke(message, EchoOf(message));
}

void GameNotifyManager::Announce(const InventoryUpdateNotifyMessage& message)
{
    ON_INVENTORY_UPDATE.Invoke(message, EchoOf(message));
}

void GameNotifyManager::Announce(const CheckPointsUpdateNotifyMessage& message)
{
    ON_CHECKPOINTS_UPDATE.Invoke(message, EchoOf(message));
}

void GameNotifyManager::Announce(const ChallengesUpdateNotifyMessage& message)
{
    ON_CHALLENGE_UPDATE.Invoke(message, EchoOf(message));
}

}
