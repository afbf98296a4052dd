#include "server/RpcDeeds.h"

#include "base/Find.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "engine/platform/App.h"
#include "sdk/files/KitFiles.h"
#include "server/RpcManager.h"

namespace Game {

static const KitFile deedsFile{.name = "game/deeds.data", .password = &KitPasswords::Core, .isPlayers = true};
static constexpr int32_t patience = 2; // seconds, for which the player's next requests wait

RpcDeeds::RpcDeeds(RpcManager& rpc, RpcHttpClient& transport, const Inject<KitFiles>& files)
    : _rpc(rpc),
      _transport(transport),
      _files(files)
{
    _transport.BeforeChange = [this](double askedAt) { return SendUnheard(askedAt); };
    App::PAUSE.Add(this, [this](bool) { // the game is left, or the network may be back
        _transport.SendAhead();
    });
}

// --- What this game does

void RpcDeeds::PrepareRequest(WebQuery& request)
{
    _rpc.PrepareRequest(request);
    request.timeout = patience;
    if (_rpc.IsConnected()) // else it won't be sent
        Keep({.Url = request.url,
            .Body = std::string(ByteView(request.body).Text()),
            .CorrelationId = *request.headers.Find("CorrelationId"),
            .Time = *request.headers.Find("X-Time")});
}

void RpcDeeds::ProcessResponse(const WebQuery& request, const WebAnswer& response)
{
    _rpc.ProcessResponse(request, response);
    const std::string& id = *request.headers.Find("CorrelationId");
    if (IsDecision(response.status))
        return Forget(id);
    auto deed = std::ranges::find(_deeds, id, &RpcDeed::CorrelationId);
    if (deed == _deeds.end()) // a newer choice has replaced it
        return;
    deed->IsUnheard = true;
    if (_pauses.IsDone())
        _pauses = SendInPauses();
}

// Sends each once and in their order, up to the first without an answer. The changes that are waiting by then
// don't do the same again, or their waits would add up.
Task<> RpcDeeds::SendUnheard(double askedAt)
{
    if (askedAt < _restsUntil)
        co_return;
    for (const RpcDeed& deed : List<RpcDeed>(_deeds)) {
        if (!deed.IsUnheard || !FindBy(_deeds, &RpcDeed::CorrelationId, deed.CorrelationId))
            continue;
        _restsUntil = Time::RealSinceStart() + 0.5; // ends before a change is repeated
        if (co_await Send(deed, {}) == 0)
            co_return;
    }
}

Task<> RpcDeeds::SendInPauses()
{
    for (double pause = 5; FindBy(_deeds, &RpcDeed::IsUnheard, true); pause = std::min(2 * pause, 60.)) {
        co_await RealSeconds(pause);
        co_await _transport.SendAhead();
    }
}

Task<int64_t> RpcDeeds::Send(RpcDeed deed, CancelToken cancel)
{
    WebQuery request{.method = "POST", .url = std::string(deed.Url), .timeout = patience};
    request.headers = {{"Accept", "text/plain"}, {"Content-Type", "application/json"},
        {"CorrelationId", std::string(deed.CorrelationId)}, {"X-Time", std::string(deed.Time)}};
    request.body = {deed.Body.begin(), deed.Body.end()};
    WebAnswer answer = co_await _transport.SendOnce(std::move(request), std::move(cancel));
    if (IsDecision(answer.status))
        Forget(deed.CorrelationId);
    co_return answer.status;
}

Task<> RpcDeeds::SendOld(CancelToken cancel)
{
    _deeds = _files ? _files->Read<List<RpcDeed>>(deedsFile).value_or(List<RpcDeed>()) : List<RpcDeed>();
    for (const RpcDeed& deed : List<RpcDeed>(_deeds)) {
        _deeds.erase(_deeds.begin());
        Keep(deed); // behind the others, which have their turn next time if nobody answers
        co_await Send(deed, cancel);
    }
}

// --- What is kept

// Each player choice of these kinds replaces the one before, which must not come back after it.
static bool IsReplaced(const RpcDeed& older, const RpcDeed& newer)
{
    static constexpr std::pair<std::string_view, std::string_view> choices[] = {
        {"/Skins/select", "SkinType"}, {"/Tutorial/progress", "Type"}};
    return older.Url == newer.Url && std::ranges::any_of(choices, [&](const auto& choice) {
        auto [operation, kind] = choice;
        return newer.Url.ends_with(operation) &&
               Json::Parse(older.Body)[kind] == Json::Parse(newer.Body)[kind];
    });
}

void RpcDeeds::Keep(RpcDeed deed)
{
    _deeds.RemoveWhere([&](const RpcDeed& older) { return IsReplaced(older, deed); });
    _deeds.push_back(std::move(deed));
    Store();
}

void RpcDeeds::Forget(const String& correlationId)
{
    _deeds.RemoveWhere([&](const RpcDeed& deed) { return deed.CorrelationId == correlationId; });
    Store();
}

void RpcDeeds::Store()
{
    if (_files)
        _files->Write(deedsFile, _deeds);
}

}
