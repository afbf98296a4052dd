#pragma once

#include "base/Delay.h"
#include "sdk/gameservices/GamesManagementService.h"

namespace ZandorraSDK {

// Tells the server which critical messages were handled: those of a second together, and again until it
// answers.
class NotifyConfirmationService final : public Manager {
public:
    void ConfirmMessage(const String& id);

protected:
    void Initialize() override;

private:
    void OnServerChanged();
    Task<> Send();

    Inject<GamesManagementService> _management{this};
    Inject<Requester> _requester{this};

    KitServer _server;
    int64_t _userId = 0; // whose messages these are
    List<String> _ids;
    double _pause = 1; // in seconds; longer while nobody answers
    DelayHandle _delay;
};

}
