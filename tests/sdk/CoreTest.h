#pragma once

#include "sdk/KitTest.h"
#include "sdk/core/CoreService.h"
#include "services/AnalyticsService.h"

namespace ZandorraSDK {

// The kit's core with a local analytics server and a player who is signed in as "ada".
class CoreTest : public KitTest {
protected:
    CoreTest()
    {
        settings.Test.Analytics = service.Url();
        SignIn("ada");
    }

    void SignIn(const char* token, int64_t userId = 5)
    {
        storage.Change([&](CoreLocalData& data) {
            data.current.token = token;
            data.current.userId = userId;
        });
    }

    // The events that wait on the device.
    List<String> Queued() { return Get<KitFiles>().Read<List<String>>(queueFile).value_or(List<String>()); }
    void WaitUntilSent()
    {
        while (Sent().empty() || !Queued().empty())
            runtime.Step();
    }

    // The names of the events in each batch that the server has seen.
    std::vector<std::string> Sent() const
    {
        std::vector<std::string> batches;
        for (const auto& batch : service.Batches()) {
            std::vector<std::string> names;
            for (const AnalyticsEventBody& event : batch.e)
                names.push_back(event.eventName);
            batches.push_back(Join(names, " "));
        }
        return batches;
    }

    const KitFile queueFile{.name = "zandorra/db/events", .password = &KitPasswords::Core};
    AnalyticsService service;
    CoreStorage& storage = Get<CoreStorage>();
    CoreService& core = Get<CoreService>();
};

}
