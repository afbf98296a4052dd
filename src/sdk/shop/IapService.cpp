/*
 * Starts the shop, loads its catalogue and the player's history, opens the store and keeps all of
 * this current. A load waits for the one before it, fetches catalogue and history side by side,
 * hands the catalogue to the offers and then opens the store if that is needed. `_load` and
 * `_sync` hold the latest tasks, so that loads queue up while syncs are shared, and taking an
 * account drops both. Without a network the same path is used, but the sample shop answers the
 * requests; its state is read before `Init` and written after its answers.
 */
#include "sdk/shop/IapService.h"

#include "base/WhenAll.h"
#include "sdk/events/EventBase.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/UserAgent.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/IapRemoteConfig.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/shop/history/IapStatsService.h"
#include "sdk/shop/offers/DbCatalogue.h"
#include "sdk/shop/offers/JsonCatalogue.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/time/INtpTimer.h"
#include "sdk/udp/UdpService.h"

namespace ZandorraSDK {

static constexpr const char* category = "IAP";
static constexpr const char* version = "5.4.0";
// Is stored in place of a user id to force a change of player. Having no id at all is different:
// `TakeAccount` takes a missing one for the current player's.
static constexpr int64_t nobody = -1;

// The sample shop's orders have a file of their own, since they change with a purchase only, but all else
// with each throw. Earlier versions kept both in one.
static const KitFile sampleShopFile{.name = "zandorra/sample-logics.data"};
static const KitFile sampleOrdersFile{.name = "zandorra/sample-orders.data"};
static const KitFile oldSampleShopFile{.name = "zandorra/sample-shop.data", .password = &KitPasswords::Shop};
RECORD(SampleOrders, Record, (List<SampleOrder>) Orders);

// Gets the history as it is now, and not as it was when somebody else asked for it.
static Task<> SyncAfter(Ref<IapService> shop, Task<InitializerResult> last)
{
    // The request under way may have been answered before the change in question. Once it has
    // ended, `Sync` no longer joins it. The service may be gone by then, hence the check.
    co_await last.Ended();
    if (shop)
        shop->Sync();
}

Task<InitializerResult> IapService::Init()
{
    if (std::exchange(_isInitialized, true)) {
        ZandorraDebug::LogWarning(category, "Iap Service has been already initialized");
        co_return {};
    }
    ZandorraDebug::LogDebug(category, "Init com.zandorra.kq.iap version: {}", version);
    // `TakeAccount` compares the current player with the stored id, so the storage has to be
    // loaded before it. The listeners are added last, so that no event meets a half-loaded shop.
    co_await _storage->Load();
    co_await _history->Load();
    _store->LoadOrders();
    TakeAccount();
    _stats->Start();

    _events->ACCOUNT_CHANGED.Add(this, [this](const String&) { TakeAccount(); });
    _udp->SetRule(UdpEventId::OffersReload, {.maxDelay = 10});
    _udp->EVENT_RECEIVED.Add(this, [this](const UdpEvent& event) {
        if (event.id == UdpEventId::OffersReload)
            ReloadOffers();
        else if (event.id == UdpEventId::OffersSync)
            SyncAfter(this, _sync);
    });
    co_return {};
}

Task<InitializerResult> IapService::StartSampleShop()
{
    // A second call keeps the catalogue, orders and listeners of the first. The flag has to be set
    // before anything is fetched, since `Exchange` and `LoadAfter` choose the sample shop by it.
    if (std::exchange(_isOffline, true)) { // the game has begun anew, perhaps with another clock
        _sampleShop->SetBack();
        PLAYER_CHANGED.Invoke(); // so the offer logics ask anew, too
        co_return co_await Sync();
    }
    // `SetBack` compares the times of the orders with `Now`, so both the clock and the orders have
    // to be there before it is called.
    _sampleShop->Now = [this] { return _time->GetTime().dateTime; };
    ReadSampleShop();
    _sampleShop->Restock(SampleShop::ReadCatalogue());
    _sampleShop->SetBack();
    _sampleShop->PROGRESSED.Add(this, [this](int64_t, const OfferProgressNotifyEvent&) { KeepSampleShop(); });
    co_await Init();
    co_return co_await Fetch();
}

void IapService::ReadSampleShop()
{
    auto orders = _files->Read<SampleOrders>(sampleOrdersFile); // none before the first one
    auto data = _files->Read<SampleShopData>(sampleShopFile);
    bool isElsewhere = !orders && !data;
    // The old file counts only if neither new one can be read. If just one of them is there, the
    // other's part starts empty and is not mixed with older data.
    if (isElsewhere) {
        orders = _files->Read<SampleOrders>(oldSampleShopFile);
        data = _files->Read<SampleShopData>(oldSampleShopFile);
    }
    if (orders) {
        for (SampleOrder& order : orders->Orders)
            _sampleShop->OrderRefs.push_back(std::make_shared<const SampleOrder>(std::move(order)));
    }
    _sampleShop->Data = data.value_or(SampleShopData());
    // This has to happen before the counters below are set, because `KeepSampleShop` writes only
    // what differs from them. With both still at 0 and 7 changes read, it writes both files. With
    // the counters already set it would write nothing, and the old file would be deleted all the
    // same.
    if (isElsewhere && data) {
        KeepSampleShop();
        _files->Delete(oldSampleShopFile);
    }
    _keptOrders = _sampleShop->Data.Changes;
    _keptLogics = _sampleShop->Data.LogicChanges;
}

bool IapService::HasSampleShop()
{
    return std::ranges::any_of(std::array{&sampleShopFile, &sampleOrdersFile, &oldSampleShopFile},
        [this](const KitFile* file) { return _files->ReadText(*file).has_value(); });
}

void IapService::ForgetSampleShop()
{
    // Unlike `ClearCache`, this gives up pending and backup orders, too: the storage is emptied
    // before `TakeAccount` could carry them over.
    _sampleShop->Data = {};
    _sampleShop->OrderRefs.clear();
    _files->Delete(sampleOrdersFile);
    _files->Delete(sampleShopFile);
    // So `TakeAccount` finds another player than before.
    _storage->Change([](IapLocalData& data) { data = {.userId = nobody}; });
    _history->TakePlayer(nobody);
    TakeAccount();
}

void IapService::ClearCache()
{
    if (!_isInitialized)
        return;
    ZandorraDebug::LogDebug(category, "IapService ClearCache!");
    _json->Forget();
    _database->Forget();
    _triggered->Forget();
    // So `TakeAccount` finds another player than before.
    _storage->Change([](IapLocalData& data) { data.userId = nobody; });
    // The history goes to nobody first, and `TakeAccount` gives it back to the current player. So
    // it passes through a change of player although the account is the same.
    _history->TakePlayer(nobody);
    TakeAccount();
}

// A server remembers what it has answered. What a purchase has changed is there as a whole or not at all.
Task<> IapService::KeepSampleShop()
{
    const SampleShopData& data = _sampleShop->Data;
    std::vector<std::pair<const KitFile*, std::function<std::string()>>> texts;
    // The file of the orders is not written alone, since their counter `Changes` lies in the other
    // one. With 4 kept and 5 now, both go into one call; if only `LogicChanges` has moved, just
    // the second does. The lambdas hold copies, so a later purchase can't alter what they turn
    // into text. For the orders that means copied pointers to constant objects.
    if (std::exchange(_keptOrders, data.Changes) != data.Changes)
        texts.emplace_back(&sampleOrdersFile, [orders = _sampleShop->OrderRefs] {
            SampleOrders stored;
            for (const SampleShop::OrderRef& order : orders)
                stored.Orders.push_back(*order);
            return ToJson(stored);
        });
    // The exchange stands to the left of `||` so that `_keptLogics` is brought up to date even if
    // the orders have changed. The other way round it would lag behind and cause a needless write
    // later.
    if (std::exchange(_keptLogics, data.LogicChanges) != data.LogicChanges || !texts.empty())
        texts.emplace_back(&sampleShopFile, [data] { return ToJson(data); });
    if (!texts.empty())
        _files->WriteTogether(texts);
    co_await _files->WriteOut(); // also what another answer has changed
}

bool IapService::IsOffersInitialized() const
{
    return _offers->HasCatalogue();
}

KitServer IapService::Server(bool isForTests) const
{
    return {isForTests ? _settings->Test.Shop : _settings->Hosts().Shop, category,
        {{"User-Agent", fmt::format("{} Iap/{}", GetDefaultUserAgentString(), version)},
            {"X-App", fmt::format("{}", _settings->ApplicationId)},
            {"Authorization", "Token " + _account->Token()}}};
}

std::string IapService::GetUnixTimeMs() const
{
    return fmt::to_string(_time->GetTime().dateTime.ToUnixMilliseconds());
}

Task<ServerResponse<CustomLogicData>> IapService::GetSnapshot(const String& logicKey, const String& hash)
{
    std::string folder = fmt::format("v1/snapshot/{}", _settings->ApplicationId);
    // A null body makes `Exchange` read only. The sample shop takes a path that it doesn't know
    // for that of a snapshot.
    return Exchange<CustomLogicData>(Server(), folder + GetSnapshotName(logicKey, hash), {});
}

// A stored state that can't be read counts as none, so the request goes out with version 0 and
// brings a whole new state.
static Nested<OfferTaskState> ReadTaskState(const Json& state)
try {
    return state.As<Nested<OfferTaskState>>();
} catch (const JsonError& error) {
    ZandorraDebug::LogError(category, "the offer task is asked for anew: {}", error.what());
    return {};
}

Task<std::optional<OfferTaskState>> IapService::GetOfferTaskState()
{
    const String key(OfferTaskState::type);
    Nested<OfferTaskState> known = ReadTaskState(_storage->Data().logicStates.Get(key));
    auto answer = co_await Ask(OfferTaskStateRequestData{.version = known->version.value_or(0)});
    // A failed answer has neither `deleted` nor `state`, so the storage stays as it is and the
    // last known state is returned.
    if (answer.data.deleted.Contains(key)) {
        _storage->Change([&](IapLocalData& data) { data.logicStates.Remove(key); });
        // The second round starts with nothing stored, thus with version 0, and so doesn't ask a
        // third time. If nothing was known in the first place, that question has been asked
        // already.
        if (known)
            co_return co_await GetOfferTaskState(); // another one may have begun
    } else if (answer.data.state) {
        _storage->Change([&](IapLocalData& data) { data.logicStates[key] = Json::Of(answer.data.state); });
    }
    Nested<OfferTaskState> state = ReadTaskState(_storage->Data().logicStates.Get(key));
    co_return state ? std::optional(*state) : std::nullopt;
}

void IapService::TakeAccount()
{
    int64_t userId = _account->GetAccountInternalUserId();
    // With 42 playing, a stored -1 or 41 means another player, but no stored id means the same
    // one. So a first start doesn't count as a change.
    bool isOther = _storage->Data().userId.value_or(userId) != userId;
    _storage->Change([&](IapLocalData& data) {
        if (isOther) // the server knows whose the open orders are
            data = {.pendingOrders = data.pendingOrders, .backupOrders = data.backupOrders};
        data.userId = userId;
    });
    _history->TakePlayer(userId);
    // Storage and history belong to the new player by now, so whoever hears `PLAYER_CHANGED`
    // doesn't find the last one's data there.
    if (isOther) {
        _store->OnAccountChanged();
        PLAYER_CHANGED.Invoke();
    }
    _sync = _load = {}; // their answers are for somebody else
    // During the first start there is no catalogue yet, and `Fetch` loads it later.
    if (_offers->HasCatalogue())
        ReloadOffers();
}

Task<InitializerResult> IapService::ReloadOffers()
{
    // Each call waits for the task that was in `_load` before it, so three quick calls run one
    // after another, and each caller gets the result of its own.
    return _load = LoadAfter(_load);
}

Task<InitializerResult> IapService::LoadAfter(Task<InitializerResult> last)
{
    co_await last.Ended();
    bool isDatabase = !_isOffline && IapRemoteConfig::Read(*_configs).DbContainer;
    // The catalogue begins to load before the history is awaited, so the two waits overlap. If the
    // sync fails, the catalogue is not taken, even if it arrives, and the store stays as it is.
    auto loading = isDatabase ? _database->Load() : _json->Load();
    InitializerResult sync = co_await Sync();
    CatalogueRef catalogue = sync.IsSucceed() ? co_await loading : nullptr;
    if (!catalogue) {
        OFFERS_LOADED.Invoke(false);
        co_return sync.IsSucceed() ? InitializerResult{ErrorCode::NetworkError, "Load offers failed!"} : sync;
    }

    ZandorraDebug::LogDebug(category, "the shop has {} offers", catalogue->Count());
    bool isNew = _offers->SetCatalogue(catalogue);
    if (isNew) {
        _history->Refresh();
        if (IapRemoteConfig::Read(*_configs).PreloadOffers)
            ZandorraDebug::LogDebug(category, "Preloaded offers: {}", catalogue->Count());
    }
    OFFERS_LOADED.Invoke(true);
    // The same catalogue with a store that is already open needs nothing more.
    if (isNew || _store->NeedsInit())
        co_return co_await OpenStore();
    co_return {};
}

Task<InitializerResult> IapService::Sync()
{
    // An empty task counts as done. So this starts the very first request, and also a new one
    // after `TakeAccount` has dropped the old.
    if (_sync.IsDone())
        _sync = AskForHistory();
    return _sync;
}

Task<InitializerResult> IapService::AskForHistory()
{
    uint64_t nonce = _history->Nonce();
    // Is noted before the wait, to be compared after it. If a purchase comes in between, the
    // answer may lack it, and the question is put again with the nonce of that moment.
    auto known = _history->GetBoughtOffers();
    ZandorraDebug::LogDebug(category, "Sync requestNonce: {}", nonce);
    auto answer = co_await Ask(IapSyncRequestData{.nonce = nonce});
    // `Exchange` turns an answer for a player who has left into a network error, so it ends here
    // and doesn't touch the new player's history.
    if (answer.IsError()) {
        _analytics->SendError({"Sync", answer.errorText, answer.httpStatusCode});
        bool isLost = answer.errorType == ServerResponseErrorType::NetworkError;
        co_return {isLost ? ErrorCode::NetworkError : ErrorCode::HistorySyncFailed, "Sync request failed"};
    }
    if (known != _history->GetBoughtOffers())
        co_return co_await AskForHistory(); // what was bought meanwhile may be newer
    if (answer.data.nonce != nonce) {
        _history->Add(answer.data.orders, answer.data.nonce);
        HISTORY_CHANGED.Invoke();
    }
    _store->SettleOrders(); // perhaps by what was known before a restart
    co_return {};
}

// The game does not wait for ever, but the store may still come.
Task<InitializerResult> IapService::OpenStore()
{
    constexpr double patience = 10; // in seconds
    auto opening = _store->Init();
    StoreInitResult result{.failReason = "The store does not answer"};
    // Index 0 means that the store was first. Otherwise the prepared failure is reported, and
    // `ReopenStore` tells of a later success.
    if (co_await WhenAny(opening, RealSeconds(patience)) == 0)
        result = opening.Result();
    STORE_READY.Invoke(result);
    if (result.result)
        co_return {};
    if (_reopening.IsDone())
        _reopening = ReopenStore();
    _analytics->SendError({NameOf(result.failedType), result.failReason});
    bool isDisconnected = result.failedType == InitStoreFailedType::AccountDisconnected;
    co_return {isDisconnected ? ErrorCode::StoreAccountDisconnected : ErrorCode::StoreInternalError,
        result.failReason};
}

Task<InitializerResult> IapService::ReInitStore()
{
    auto refuse = [](const std::string& reason) -> InitializerResult {
        ZandorraDebug::LogError(category, "ReinitStore failed! Reason: {}", reason);
        return {ErrorCode::StoreInternalError, reason};
    };
    if (!_isInitialized)
        co_return refuse("IapService is not init yet");
    if (!IsOffersInitialized())
        co_return refuse("Offers is not init yet");
    // A refused call doesn't count, but a failed opening does. With a limit of 3 the third call
    // still finds `_reInits` at 2 and passes; the fourth is refused.
    if (_reInits >= _settings->MaxReInitCount)
        co_return refuse(fmt::format("The number of reinit is exceeded! ReInitCount: {}, MaxReInitCount: {}",
            _reInits, _settings->MaxReInitCount));
    ++_reInits;
    co_return co_await OpenStore();
}

bool IapService::IsForceConsumeDisabled() const
{
    return IapRemoteConfig::Read(*_configs).ForceConsumeDisabled;
}

// Opens the store again. It may have been away for a moment only, such as while the phone updated it.
Task<> IapService::ReopenStore()
{
    constexpr double pause = 30; // seconds
    // Goes on until the store is open, whoever has opened it. A store that stays silent is tried
    // about once a minute: 30 seconds of pause and up to 30 of waiting.
    while (_store->NeedsInit()) {
        co_await RealSeconds(pause);
        co_await WhenAny(_store->Init(), RealSeconds(pause));
    }
    STORE_READY.Invoke({.result = true});
}

}
