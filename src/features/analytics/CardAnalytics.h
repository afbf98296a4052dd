#pragma once

#include "clients/profile/CardRecords.h"
#include "framework/Manager.h"
#include "server/RpcPayload.h"

namespace Game {

class BackOffice;
class GameCardsManager;

// Reports the cards that the profile service has drawn for the player's album.
class CardAnalytics : public Manager {
public:
    void TellPack(const Profile::CardsPackOpenResponse& answer, const CollectionOpenPackPayload& payload);
    void TellSafe(const Profile::CardsSafeOpenResponse& answer, const CollectionOpenSafePayload& payload);

private:
    const Profile::CardSetDto& FindSet(const String& cardKey) const;
    String GetEventId() const;

    Inject<BackOffice> _backOffice{this};
    Inject<GameCardsManager> _cards{this};
};

}
