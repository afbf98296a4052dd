/*
 * Takes down the player's city and experience whenever a request with a payload is sent, and gives
 * them back by transaction id, so that an event reported later can describe the moment of sending.
 */
#include "features/analytics/AnalyticsMetadataManager.h"

#include "app/PlayerModel.h"
#include "base/Find.h"
#include "game/experience/PlayerExperienceManager.h"
#include "server/RpcManager.h"

namespace Game {

void AnalyticsMetadataManager::Initialize()
{
    Manager::Initialize();
    _rpc->SENDING.Add(this, [this](const RpcMove& move) {
        if (!move.Payload)
            return;
        constexpr size_t remembered = 1000;
        _moments.emplace_front(IdOf(move.Payload), Now());
        if (_moments.size() > remembered)
            _moments.pop_back();
    });
}

PlayerMoment AnalyticsMetadataManager::Now() const
{
    return {_player->City(), _experience->GetExperience()};
}

PlayerMoment AnalyticsMetadataManager::Find(const String& transactionId) const
{
    // Requests without an id are stored under an empty one, so an empty id must not be looked up.
    const auto* known = transactionId.empty()
                            ? nullptr
                            : FindBy(_moments, &std::pair<String, PlayerMoment>::first, transactionId);
    return known ? known->second : Now();
}

}
