#pragma once

#include "base/Time.h"
#include "base/Waits.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/files/KitFiles.h"
#include "sdk/requests/Requester.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/shop/logics/ConfigLogics.h"
#include "sdk/start/KitService.h"

namespace ZandorraSDK {

class DbCatalogue;
class EventBase;
class IAPAnalytics;
class INtpTimer;
class IapHistory;
class IapLocalStorage;
class IapStatsService;
class JsonCatalogue;
class OfferService;
class RemoteConfigsService;
class StoreService;
class TriggerOfferService;
class UdpService;
struct StoreInitResult;

// Starts the kit's shop and keeps it up to date. `OfferService` knows what can be bought, and `StoreService`
// sells it.
class IapService final : public KitService {
public:
    Task<InitializerResult> Init() override;

    Task<InitializerResult> Fetch() override { return IsFetchWithoutOffers ? Sync() : ReloadOffers(); }
    bool IsFetchWithoutOffers = false; // for a game that starts without a shop, and loads the offers later

    // Asks for the catalogue and the player's history, then opens the store. One after the other, if it is
    // called meanwhile.
    Task<InitializerResult> ReloadOffers();

    // The same for a game without a network: the sample shop answers, and no other service of the kit is
    // needed.
    Task<InitializerResult> StartSampleShop();
    void ForgetSampleShop(); // as if nobody had ever bought there
    bool HasSampleShop();    // whether somebody has played on this device without a network

    // For a game's help, when a player's shop has come into disorder: all but open payments is asked for
    // anew, and the offer logics have to be initialized again.
    void ClearCache();

    bool IsOffersInitialized() const;

    // Opens the store once more, for a game with a button that does so. The settings limit how often.
    Task<InitializerResult> ReInitStore();

    // The remote configuration's word on whether the store may end payments that the server has not accepted
    // yet. For a game that ends them itself.
    bool IsForceConsumeDisabled() const;

    // Gets the player's history. Whoever asks while the server is being asked gets the same answer.
    Task<InitializerResult> Sync();

    // An answer that comes when somebody else plays already counts as lost.
    template <class Request> Task<ServerResponse<typename Request::Answer>> Ask(const Request& request)
    {
        KitServer server = Server(Request::path.starts_with("cheats/"));
        if constexpr (requires { Request::timeout; })
            server.timeout = Request::timeout;
        if constexpr (requires { Request::isDated; })
            server.headers.Set("X-Time", GetUnixTimeMs());
        constexpr int32_t repeats = requires { Request::isRead; } ? 2 : 0;
        return Exchange<typename Request::Answer>(
            server, std::string(Request::path), Json::Of(request), repeats);
    }

    // An offer logic as it was in that version.
    Task<ServerResponse<CustomLogicData>> GetSnapshot(const String& logicKey, const String& hash);

    // For a game that lets the player work for offers by the rules of `OfferTaskLogic`: how far that is.
    // None: no task has begun. When nobody answers it is as it was last.
    Task<std::optional<OfferTaskState>> GetOfferTaskState();

    // Whether the catalogue is there and up to date. The store may still be closed.
    Event<bool> OFFERS_LOADED;

    // Whether the store has opened, and why not. If it comes later, that is told, too.
    Event<const StoreInitResult&> STORE_READY;

    Event<> HISTORY_CHANGED; // the server knows of other purchases, such as on another device

    Event<> PLAYER_CHANGED; // somebody else plays: what is known of the last player has to go

private:
    // Sends a request. Without a body it only reads.
    template <class Answer>
    Task<ServerResponse<Answer>> Exchange(KitServer server, std::string path, Json body, int32_t repeats = 0)
    {
        int64_t userId = _account->GetAccountInternalUserId();
        double patience = Time::RealSinceStart() + 5; // a start needn't wait for a silent shop again
        auto answer = co_await (_isOffline      ? AskSampleShop<Answer>(path, body)
                                : body.IsNull() ? _requester->Get<Answer>(server, path)
                                                : _requester->Post<Answer>(server, path, body));
        if (userId != _account->GetAccountInternalUserId())
            co_return {{.errorType = ServerResponseErrorType::NetworkError, .errorText = "another player"}};
        if (answer.IsLost() && repeats > 0 && Time::RealSinceStart() < patience)
            co_return co_await Exchange<Answer>(server, path, body, repeats - 1);
        co_return answer;
    }

    template <class Answer> Task<ServerResponse<Answer>> AskSampleShop(std::string path, Json body)
    {
        co_await NextFrame();
        ServerResponse<Answer> answer;
        try {
            int64_t userId = _account->GetAccountInternalUserId();
            answer.data = FromJson<Answer>(_sampleShop->Answer(userId, path, body.Text()));
        } catch (const ErrorData& refusal) {
            answer.errorType = ServerResponseErrorType::InternalServerError;
            answer.internalClientError = refusal;
        }
        co_await KeepSampleShop();
        co_return answer;
    }
    void ReadSampleShop();
    Task<> KeepSampleShop();

    KitServer Server(bool isForTests = false) const;
    std::string GetUnixTimeMs() const;
    void TakeAccount();
    Task<InitializerResult> LoadAfter(Task<InitializerResult> last);
    Task<InitializerResult> AskForHistory();
    Task<InitializerResult> OpenStore();
    Task<> ReopenStore();

    Inject<ZandorraSettings> _settings{this};
    Inject<KitFiles> _files{this};
    Inject<Requester> _requester{this};
    Inject<EventBase> _events{this};
    Inject<INtpTimer> _time{this};
    Inject<IZandorraIdService> _account{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<UdpService> _udp{this};
    Inject<SampleShop> _sampleShop{this};
    Inject<IapLocalStorage> _storage{this};
    Inject<IapHistory> _history{this};
    Inject<IapStatsService> _stats{this};
    Inject<JsonCatalogue> _json{this};
    Inject<DbCatalogue> _database{this};
    Inject<OfferService> _offers{this};
    Inject<StoreService> _store{this};
    Inject<TriggerOfferService> _triggered{this};
    Inject<IAPAnalytics> _analytics{this};

    bool _isInitialized = false;
    bool _isOffline = false;
    int32_t _reInits = 0;     // of the store
    uint64_t _keptOrders = 0; // the sample shop's changes that are written
    int64_t _keptLogics = 0;
    Task<InitializerResult> _load;
    Task<InitializerResult> _sync;
    Task<> _reopening;
};

}
