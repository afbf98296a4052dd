#pragma once

#include "base/Record.h"
#include "clients/HttpClient.h"
#include "framework/context/Inject.h"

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
    String Time;            // of the deed, as the services want it
    bool IsUnheard = false; // this game has sent it in vain, and will send it again

    FIELDS(Record, FIELD(Url), FIELD(Body), FIELD(CorrelationId), FIELD(Time))
};

// Sees to it that the services hear of all that the game has done already. What they haven't decided on is
// sent again: ahead of each change and of its repetitions, which may count on it, and in pauses that grow.
// Meanwhile it lies on the device, from where the player's next start sends it before it asks for the states.
class RpcDeeds final : public Tracked, public IHttpHandler {
public:
    RpcDeeds(RpcManager& rpc, RpcHttpClient& transport, const Inject<KitFiles>& files);

    // Then the services may lack what the game has, or still do what their states didn't tell of.
    bool HasUndecided() const { return !_deeds.empty(); }

    // Sends what the player's last games have left. This one won't know of it, so what is still undecided
    // then waits for the next start.
    Task<> SendOld(CancelToken cancel);

    void PrepareRequest(WebQuery& request) override;
    void ProcessResponse(const WebQuery& request, const WebAnswer& response) override;

private:
    Task<> SendUnheard(double askedAt);
    Task<> SendInPauses();
    Task<int64_t> Send(RpcDeed deed, CancelToken cancel);
    void Keep(RpcDeed deed);
    void Forget(const String& correlationId);
    void Store();

    RpcManager& _rpc;
    RpcHttpClient& _transport;
    const Inject<KitFiles>& _files;
    List<RpcDeed> _deeds;   // on which no service has decided yet
    double _restsUntil = 0; // changes that were asked for before don't take the unheard ones along
    Task<> _pauses;
};

}
