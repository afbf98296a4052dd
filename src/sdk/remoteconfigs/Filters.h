#pragma once

#include "base/Task.h"
#include "sdk/remoteconfigs/Fields.h"
#include "sdk/remoteconfigs/Segment.h"

namespace ZandorraSDK {

struct CheckContext;
struct FieldCondition;

struct CheckResult {
    bool success = false;
    std::optional<Segment> segment; // the first one that was asked for and found
};

// Which players something is meant for, as the servers write it:
//
//     {"level": {"$gte": 5}, "country": {"$in": ["DE", "AT"]}, "$segment": "newcomers"}
//
// Numbers compare as numbers, whole or not; texts and numbers never do. Filters may be checked on any thread.
class Filters {
public:
    Filters() = default;                                // everybody
    explicit Filters(const Map<String, Json>& filters); // throws JsonError for one that makes no sense

    // `segments` gets those that were asked for and found, each once.
    bool Holds(const CheckContext& context, std::vector<Segment>* segments = nullptr) const;

    // The same, and tells the log which condition fails.
    bool Check(const CheckContext& context, std::vector<Segment>* segments = nullptr) const;

    // Checks beside the main thread, for whoever has very many filters.
    Task<CheckResult> CheckAsync(CheckContext context) const;

    // Whether at least one of the conditions holds.
    bool HoldsInPart(const CheckContext& context, std::vector<Segment>* segments = nullptr) const;

private:
    friend struct FieldCondition;

    const FieldCondition* FindFailed(const CheckContext& context, std::vector<Segment>* segments) const;

    std::shared_ptr<const std::vector<FieldCondition>> _conditions;
};

}
