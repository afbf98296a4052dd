#pragma once

#include "framework/Manager.h"
#include "server/RpcPayload.h"

#include <deque>

namespace Game {

class PlayerExperienceManager;
class PlayerModel;
class RpcManager;

// Returns an empty id if the game has sent no request.
inline String IdOf(const Poly<RpcPayload>& payload)
{
    return payload ? payload->InternalTransactionId : String();
}

struct PlayerMoment {
    int32_t City = 0;
    int32_t Experience = 0;
};

// Remembers the player's city and experience at the time of the latest requests.
class AnalyticsMetadataManager : public Manager {
public:
    PlayerMoment Find(const String& transactionId) const; // the present one for an unknown request

protected:
    void Initialize() override;

private:
    PlayerMoment Now() const;

    std::deque<std::pair<String, PlayerMoment>> _moments; // by transaction, the newest first

    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerModel> _player{this};
    Inject<RpcManager> _rpc{this};
};

}
