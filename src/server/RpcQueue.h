#pragma once

#include "base/Find.h"
#include "base/Record.h"
#include "clients/HttpClient.h"
#include "framework/context/Inject.h"

#include <set>

namespace ZandorraSDK {
class KitFiles;
}

namespace Game {

class RpcHttpClient;
class RpcManager;

// The request for something that the game has done already.
struct RpcDeed : Record {
    String Url;
    String Body;
    String CorrelationId;
    String Time; // of the deed, as the services want it

    enum class Stage { WaitsForItsTurn, IsOnItsWay, WasSentInVain } Stage{};
    bool HasOvertaken = false;                     // an older one, at any attempt with this id
    double RefusedAt = 0;                          // at first, perhaps for lack of an older one; 0: never
    std::optional<Completion<WebAnswer>> Decision; // of a claim

    FIELDS(Record, FIELD(Url), FIELD(Body), FIELD(CorrelationId), FIELD(Time))
};

// What becomes of a request, from the tap to the answer. Its endpoint says of which `RequestKind` it is, and
// `RpcWaits` how long all this takes.
//
// On a good line it waits until the changes before it are answered, because it counts on them. So the
// services hear of everything in the player's order. Only questions hold up nobody, and notices don't wait.
//
// On a slow line others soon overtake a deed. What is refused for lack of it, a vital request or another
// deed, is sent again behind it.
//
// On a dead line there are a few attempts. Then a question or a wish has failed, and without a vital request
// the game ends. A deed is sent until the service has decided: ahead of each change, which may count on it,
// in pauses that grow, and when the player leaves the game or comes back.
//
// After a restart the deeds, which lie on the device, go before the states are asked for, unless that takes
// long. Whoever makes a claim sees to that himself. All else is over, and the states show what has come
// through.
class RpcQueue final : public Tracked, public IHttpClient {
public:
    RpcQueue(RpcManager& rpc, RpcHttpClient& transport, const Inject<KitFiles>& files);

    Task<WebAnswer> SendAsync(ServiceQuery query, CancelToken cancel) override;

    // Sends what the player's last games have left, and waits for it until it is late.
    Task<> SendOld(CancelToken late);

    // Whether the services' states may lack what the game has, or hold what it doesn't know of.
    bool MayDiffer() const { return _wasOvertaken || CountMissing() > 0; }
    int32_t CountMissing() const; // deeds on which the services haven't decided though they were sent
    bool Holds(std::string_view path) const; // a deed for this endpoint, be it the last game's

private:
    Task<WebAnswer> Claim(ServiceQuery query);
    Task<WebAnswer> Tell(ServiceQuery query, std::optional<Completion<WebAnswer>> decision = {});
    Task<> TakeTurn(Task<> change);
    Task<WebAnswer> Send(RpcDeed deed);
    Task<bool> IsLate(Task<WebAnswer> sending, String operation);
    Task<> SendAhead();
    Task<> SendAll();
    Task<> SendInPauses();
    Task<bool> HasMoreBeenHeard();

    RpcDeed* Find(const String& id) { return FindBy(_deeds, &RpcDeed::CorrelationId, id); }
    bool IsUnheard(const String& id);
    void Keep(RpcDeed deed, std::string_view choice);
    void Forget(const String& id);
    void Store();

    RpcManager& _rpc;
    RpcHttpClient& _transport;
    const Inject<KitFiles>& _files;
    Task<> _newestChange;       // for which the next request waits
    std::set<String> _slow;     // operations whose last answer took long: nobody waits for the next one
    List<RpcDeed> _deeds;       // on which no service has decided yet, the oldest first
    int32_t _missing = 0;       // the most that a change has overtaken since one was refused
    bool _wasOvertaken = false; // any of them, since the start
    double _restsUntil = 0;     // changes don't take any along before
    Task<> _pauses;
};

}
