#pragma once

#include "sdk/start/KitService.h"

namespace ZandorraSDK {

class CoreStorage;
class INtpTimer;
class IZandorraIdService;
class Requester;
class ZandorraSettings;

// Sends all lines of the console to the log service, so that troubles on players' devices can be looked into.
// The settings must switch it on. Lines wait in memory until there is an account.
class ServerLogs final : public KitService {
public:
    Task<InitializerResult> Init() override;
    void Dispose() override;

private:
    class Lines;

    Routine SendLines();

    Inject<ZandorraSettings> _settings{this};
    Inject<Requester> _requester{this};
    Inject<INtpTimer> _clock{this};
    Inject<IZandorraIdService> _account{this};
    Inject<CoreStorage> _core{this};

    std::shared_ptr<Lines> _lines; // shared with whoever writes to the console just now
};

}
