#include "server/RpcQueue.h"

#include "base/SecureRandom.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "base/WithoutSecrets.h"
#include "engine/platform/App.h"
#include "framework/log/Log.h"
#include "sdk/files/KitFiles.h"
#include "server/RpcManager.h"

namespace Game {

static const KitFile deedsFile{.name = "game/deeds.data", .password = &KitPasswords::Core, .isPlayers = true};

RpcQueue::RpcQueue(RpcManager& rpc, RpcHttpClient& transport, const Inject<KitFiles>& files)
    : _rpc(rpc),
      _transport(transport),
      _files(files)
{
    App::PAUSE.Add(this, [this](bool) { // the game is left, or the network may be back
        SendAll();
    });
}

Task<WebAnswer> RpcQueue::SendAsync(ServiceQuery query, CancelToken cancel)
{
    if (query.kind == RequestKind::Question)
        co_await TakeTurn(_newestChange);
    if (query.kind == RequestKind::Question || query.kind == RequestKind::Notice)
        co_return co_await _transport.Send(query, cancel, [] { return Task<>(); });
    if (query.kind == RequestKind::Deed || query.kind == RequestKind::Draw)
        co_return co_await Tell(query);
    if (query.kind == RequestKind::Claim)
        co_return co_await Claim(query);

    Completion<> turn; // ends with this call, however it does
    co_await TakeTurn(turn.GetTask());
    co_await SendAhead();
    auto sendAhead = [this] { return SendAhead(); }; // what it counts on may be in the same trouble
    WebAnswer answer = co_await _transport.Send(query, cancel, sendAhead);
    while (answer.status == 400 && query.kind == RequestKind::Vital && co_await HasMoreBeenHeard()) {
        query.headers.Set("CorrelationId", NewGuid()); // else the service would repeat its answer
        answer = co_await _transport.Send(query, cancel, sendAhead);
    }
    co_return answer;
}

Task<WebAnswer> RpcQueue::Claim(ServiceQuery query)
{
    Completion<WebAnswer> decision;
    WebAnswer first = co_await Tell(query, decision);
    if (!decision.IsDone())
        _rpc.ProcessResponse(query, first); // the last one may take long
    co_return co_await decision;
}

Task<WebAnswer> RpcQueue::Tell(ServiceQuery query, std::optional<Completion<WebAnswer>> decision)
{
    if (!_rpc.IsConnected())
        throw Cancelled();
    RpcDeed deed{.Url = query.url,
        .Body = std::string(ByteView(query.body).Text()),
        .CorrelationId = *query.headers.Find("CorrelationId"),
        .Time = *query.headers.Find("X-Time"),
        .Decision = std::move(decision)};
    Keep(deed, query.choice);

    int64_t move = _rpc.LastMove();
    Completion<> turn;
    co_await TakeTurn(turn.GetTask());
    co_await SendAhead();
    for (int32_t repetitions = _transport.RetryLimit;; --repetitions) {
        Task<> pause = AsTask(RealSeconds(RpcWaits::NextAttempt));
        Task<WebAnswer> sending = Send(deed);
        if (query.kind == RequestKind::Draw)
            co_await sending.Ended();
        bool isLate = co_await IsLate(sending, deed.Url);
        if (!isLate && repetitions > 0 && IsUnheard(deed.CorrelationId))
            co_await pause; // it may be heard meanwhile
        if (isLate || repetitions <= 0 || !IsUnheard(deed.CorrelationId)) {
            turn.Set();
            _rpc.GoOnAfter(move);
            co_return co_await sending;
        }
    }
}

// Waits for the changes before it, as those after it do for this one.
Task<> RpcQueue::TakeTurn(Task<> change)
{
    Task<> before = std::exchange(_newestChange, std::move(change));
    if (before.IsDone())
        co_return;
    co_await before.Ended();
    co_await NextFrame(); // the game looks at that answer first
}

Task<WebAnswer> RpcQueue::Send(RpcDeed deed)
{
    const String& id = deed.CorrelationId;
    bool isRepeated = false;
    if (RpcDeed* kept = Find(id)) {
        isRepeated = kept->Stage == RpcDeed::Stage::WasSentInVain;
        kept->Stage = RpcDeed::Stage::IsOnItsWay;
        kept->HasOvertaken |= kept != &_deeds.front();
    }
    WebQuery request{.method = "POST", .url = std::string(deed.Url)};
    request.headers = {{"Accept", "text/plain"}, {"Content-Type", "application/json"},
        {"CorrelationId", std::string(id)}, {"X-Time", std::string(deed.Time)}};
    request.body = {deed.Body.begin(), deed.Body.end()};
    if (isRepeated)
        Log::Info(LogChannel::Net, "Retry {}", deed.Url);
    double sentAt = Time::RealSinceStart();
    WebAnswer answer = co_await _transport.Send(std::move(request), {}, {});
    if (Time::RealSinceStart() < sentAt + RpcWaits::Patience)
        _slow.erase(deed.Url);
    else
        _slow.insert(deed.Url);

    RpcDeed* kept = Find(id);
    if (!kept) // a newer choice has replaced it
        co_return answer;
    if (answer.status == 400 && kept->RefusedAt == 0)
        kept->RefusedAt = sentAt;
    // Once the older ones are heard. But one of them may never be.
    bool maySucceed =
        answer.status == 400 && kept->HasOvertaken && sentAt < kept->RefusedAt + RpcWaits::Persistence;
    if (IsDecision(answer.status) && !maySucceed) {
        if (isRepeated && !kept->Decision && answer.status >= 400) // a claim's maker logs it himself
            Log::Warning(LogChannel::Net, "{} is refused after all: {} {}", deed.Url, answer.status,
                WithoutSecrets(answer.body.value_or(std::vector<uint8_t>())));
        std::optional<Completion<WebAnswer>> decision = kept->Decision;
        Forget(id);
        if (decision)
            decision->Set(answer);
        co_return answer;
    }
    kept->Stage = RpcDeed::Stage::WasSentInVain;
    if (maySucceed) {
        kept->CorrelationId = NewGuid(); // else the service would repeat its answer
        kept->HasOvertaken = false;
        Store();
        if (kept == &_deeds.front())
            co_return co_await Send(*kept);
    }
    if (_pauses.IsDone())
        _pauses = SendInPauses();
    co_return answer;
}

// Waits for an answer, but not for long.
Task<bool> RpcQueue::IsLate(Task<WebAnswer> sending, String operation)
{
    double seconds = _slow.contains(operation) ? 0 : RpcWaits::Patience;
    bool isLate = co_await WhenAny(sending, RealSeconds(seconds)) == 1;
    if (isLate)
        _slow.insert(operation);
    co_return isLate;
}

// --- What the services haven't heard of

Task<> RpcQueue::SendOld(CancelToken late)
{
    _deeds = _files ? _files->Read<List<RpcDeed>>(deedsFile).value_or(List<RpcDeed>()) : List<RpcDeed>();
    for (RpcDeed& deed : _deeds) {
        deed.Stage = RpcDeed::Stage::WasSentInVain;
        deed.HasOvertaken = &deed != &_deeds.front();
    }
    co_await AsTask(Unless(late, SendAll())).Ended();
    _wasOvertaken = !_deeds.empty(); // by the requests for the states
}

// Takes along what the next change may count on, up to the first one that is slow. Once an operation leaves
// one undecided, its others stay behind, since the change waits for each.
Task<> RpcQueue::SendAhead()
{
    bool rests = Time::RealSinceStart() < _restsUntil;
    std::set<String> left = _slow;
    for (const RpcDeed& deed : List<RpcDeed>(_deeds)) {
        if (rests || !IsUnheard(deed.CorrelationId) || left.contains(deed.Url))
            continue;
        int32_t missing = CountMissing();
        rests = co_await IsLate(Send(deed), deed.Url);
        if (CountMissing() >= missing)
            left.insert(deed.Url);
        _restsUntil = Time::RealSinceStart() + RpcWaits::Rest;
    }
    _missing = std::max(_missing, CountMissing());
    _wasOvertaken = _wasOvertaken || _missing > 0;
}

Task<> RpcQueue::SendAll()
{
    for (const RpcDeed& deed : List<RpcDeed>(_deeds)) {
        if (IsUnheard(deed.CorrelationId))
            co_await Send(deed);
    }
}

Task<> RpcQueue::SendInPauses()
{
    for (double pause = RpcWaits::FirstPause; CountMissing() > 0;
         pause = std::min(2 * pause, RpcWaits::LongestPause)) {
        co_await RealSeconds(pause);
        co_await SendAll();
    }
}

// Whether it is worth sending a refused change again. Waits for that, and the changes after it do, too.
Task<bool> RpcQueue::HasMoreBeenHeard()
{
    double end = Time::RealSinceStart() + RpcWaits::Lacking; // what the player does meanwhile could be lost
    while (_missing > 0 && CountMissing() == _missing) {
        if (Time::RealSinceStart() > end)
            co_return false;
        SendAll();
        co_await RealSeconds(RpcWaits::NextAttempt);
    }
    bool hasChanged = _missing > 0;
    _missing = CountMissing();
    co_return hasChanged;
}

bool RpcQueue::IsUnheard(const String& id)
{
    const RpcDeed* deed = Find(id);
    return deed && deed->Stage == RpcDeed::Stage::WasSentInVain;
}

int32_t RpcQueue::CountMissing() const
{
    constexpr auto waits = RpcDeed::Stage::WaitsForItsTurn;
    return _deeds.Count() - int32_t(std::ranges::count(_deeds, waits, &RpcDeed::Stage));
}

bool RpcQueue::Holds(std::string_view path) const
{
    return std::ranges::any_of(_deeds, [path](const RpcDeed& deed) { return deed.Url.ends_with(path); });
}

// --- What is kept

void RpcQueue::Keep(RpcDeed deed, std::string_view choice)
{
    auto isReplaced = [&](const RpcDeed& older) { // which must not come back after it
        return !choice.empty() && older.Url == deed.Url &&
               Json::Parse(older.Body)[choice] == Json::Parse(deed.Body)[choice];
    };
    _deeds.RemoveWhere(isReplaced);
    _deeds.push_back(std::move(deed));
    Store();
}

void RpcQueue::Forget(const String& id)
{
    _deeds.RemoveWhere([&](const RpcDeed& deed) { return deed.CorrelationId == id; });
    Store();
}

void RpcQueue::Store()
{
    if (!_files)
        return;
    List<RpcDeed> own = _deeds;
    own.RemoveWhere([](const RpcDeed& deed) { return deed.Decision.has_value(); });
    _files->Write(deedsFile, own);
}

}
