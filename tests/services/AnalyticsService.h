#pragma once

#include "engine/net/LocalServer.h"
#include "sdk/analytics/EventRecords.h"

namespace ZandorraSDK {

// Takes the events that games report, if they are packed as they should be.
class AnalyticsService {
public:
    RECORD(Batch, Record, (List<AnalyticsEventBody>) e, (int64_t) tsc);

    std::string Url() const { return server.Url(); }

    // All batches, accepted or not, in the order of their arrival.
    std::vector<Batch> Batches() const;

    LocalServer server{&Answer};

private:
    static LocalServer::Reply Answer(const LocalServer::Request& request);
};

}
