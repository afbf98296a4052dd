#pragma once

#include "engine/Runtime.h"
#include "sdk/TestAccount.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"

namespace Game {

// Signs player 5 in and asks for the remote configurations. To be called before those who read them are made.
inline void StartConfigs(IContext& context)
{
    auto account = std::make_shared<TestAccount>();
    account->UserId = 5;
    context.Install<IZandorraIdService>(account);
    context.Install<RemoteConfigsService>();
    auto& configs = *context.Get<RemoteConfigsService>();
    configs.Init();
    Task<InitializerResult> fetch = configs.Fetch();
    while (!fetch.IsDone())
        Runtime::Current().Step();
}

}
