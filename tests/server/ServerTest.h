/*
 * Gives tests a game runtime, a context and an RpcManager whose network is faked. Requests land in
 * a list and are then answered by a function that a test may replace at any time. Time moves only
 * in Step, so nothing arrives until a test steps or waits through Finish.
 */
#pragma once

#include "engine/Runtime.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/context/Context.h"
#include "server/RpcManager.h"

#include <gmock/gmock.h>

namespace Game {

// The game's connection to its services, on a network that answers as the test says.
struct ServerTest : testing::Test {
    ServerTest()
    {
        Web::Fake(
            [this](const WebQuery& query) {
                requests.push_back(query);
                return answer(query);
            },
            [this](const WebQuery& query) { return delay(query); });
        context.Install(rpc);
        rpc->SHOW_ERROR.Add(&context, [this](RpcNetworkState state) { errors.push_back(state); });
    }
    // The faked network calls back into this object, so it has to stop before the fields go.
    ~ServerTest() { Web::Stop(); }

    // Paths behind "/api/v1/" and bodies, since the last time.
    std::vector<std::string> Sent()
    {
        std::vector<std::string> sent;
        for (const WebQuery& request : std::exchange(requests, {})) {
            // Keeps what follows "/v1/", such as "Settings/summary/data?hash=".
            std::string line = request.url.substr(request.url.find("/v1/") + 4);
            sent.push_back(line + std::string(ByteView(request.body).Text()));
        }
        return sent;
    }

    void Step(int32_t frames = 1)
    {
        while (frames-- > 0)
            runtime.Step(0.05f);
    }

    template <class T> T Finish(Task<T> task)
    {
        // Has no limit: a task that never ends hangs the test.
        while (!task.IsDone())
            Step();
        return task.Result();
    }

    // Declared before the runtime, which is given its path and has to end before the folder goes.
    Engine::TemporaryRoot root;
    Engine::Runtime runtime{{.manual = true, .root = root.path}};
    Context context;
    std::shared_ptr<RpcManager> rpc = std::make_shared<RpcManager>();

    std::function<WebAnswer(const WebQuery&)> answer = [](const WebQuery&) {
        return WebAnswer::Of(200, "{}");
    };
    std::function<double(const WebQuery&)> delay = [](const WebQuery&) { return 0; }; // in seconds
    std::vector<WebQuery> requests;
    std::vector<RpcNetworkState> errors;
};

}
