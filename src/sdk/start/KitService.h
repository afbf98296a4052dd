#pragma once

#include "base/Task.h"
#include "framework/Manager.h"
#include "sdk/start/InitializerResult.h"

namespace ZandorraSDK {

// A service that the kit starts, after those that it needs:
//
//     Task<InitializerResult> ZandorraIdService::Init()
//     {
//         if (!co_await LoadAccount())
//             co_return {ErrorCode::NetworkError, "No connection"};
//         co_return {};
//     }
class KitService : public Manager {
public:
    virtual Task<InitializerResult> Init() = 0;

    // Called in place of `Init` when the game begins anew and finds the service at work.
    virtual Task<InitializerResult> ReInit() { co_return {}; }

    // Asks the servers for what may have changed.
    virtual Task<InitializerResult> Fetch() { co_return {}; }

    bool IsStarted() const { return _isStarted; }

private:
    friend class Initializer;

    bool _isStarted = false;
};

}
