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

// Sees to it that the services hear of all that the game has done already. What they haven't decided on is
// sent again: ahead of each change, which may count on it, and in pauses that grow. Meanwhile it lies on the
// device, from where the player's next start sends it before it asks for the states.
//
// An answer may take its time, but others wait for it only a moment. So a change may overtake what it counts
// on, and be refused. Then it is sent again behind it.
//
// A claim is a deed whose maker waits until the service has decided, and sees to the next start himself.
class RpcDeeds final : public Tracked, public IHttpClient {
public:
    RpcDeeds(RpcManager& rpc, RpcHttpClient& transport, const Inject<KitFiles>& files);

    Task<WebAnswer> SendAsync(ServiceQuery query, CancelToken cancel) override;

    // Sends what the player's last games have left, and waits for it until it is late.
    Task<> SendOld(CancelToken late);

    // Whether the services' states may lack what the game has, or hold what it doesn't know of.
    bool MayDiffer() const { return _wasOvertaken || CountMissing() > 0; }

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
    int32_t CountMissing() const;

    RpcDeed* Find(const String& id) { return FindBy(_deeds, &RpcDeed::CorrelationId, id); }
    bool IsUnheard(const String& id);
    void Keep(RpcDeed deed, std::string_view choice);
    void Forget(const String& id);
    void Store();

    RpcManager& _rpc;
    RpcHttpClient& _transport;
    const Inject<KitFiles>& _files;
    Task<> _newestChange;
    std::set<String> _slow;     // operations whose last answer took long: nobody waits for the next one
    List<RpcDeed> _deeds;       // on which no service has decided yet, the oldest first
    int32_t _missing = 0;       // the most that a change has overtaken since one was refused
    bool _wasOvertaken = false; // any of them, since the start
    double _restsUntil = 0;     // changes don't take any along before
    Task<> _pauses;
};

}
