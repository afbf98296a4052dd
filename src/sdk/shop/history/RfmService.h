#pragma once

#include "framework/Manager.h"
#include "sdk/shop/history/IapHistoryOrder.h"

namespace ZandorraSDK {

class INtpTimer;
class IapHistory;
class RemoteConfigsService;
class RuntimeConfig;

// A range from `min` on, up to but without `max`.
RECORD(RfmBucketConfig, Record, (int32_t) id, (int32_t) min, (int32_t) max);

// Into which buckets a player falls: by the time since the last deposit, by the number of deposits and by
// their sum.
RECORD(RfmParamsConfig, Record,
    (int32_t) windowMinutes, // in which deposits and dollars count
    (bool) isAverageM,       // the dollars of one deposit, not of all
    (List<RfmBucketConfig>) rMinutes,
    (List<RfmBucketConfig>) fPaymentsCount,
    (List<RfmBucketConfig>) mAverageUsd);

// A segment takes the players whose three buckets stand in its lists; -1 stands for any.
RECORD(RfmSegmentRuleConfig, Record,
    (String) id,
    (int32_t) priority, // the lowest is tried first
    (List<int32_t>) r,
    (List<int32_t>) f,
    (List<int32_t>) m);

RECORD(RfmSegmentsConfig, Record, (List<RfmSegmentRuleConfig>) segments);

struct RfmResult {
    int32_t MinutesFromLastPurchase = 0;
    int32_t PurchaseCountInWindow = 0;
    float MUsdInWindow = 0;
    int32_t RBucketId = 0;
    int32_t FBucketId = 0;
    int32_t MBucketId = 0;
    String SegmentId;

    std::string RfmCode() const { return fmt::format("R{}F{}M{}", RBucketId, FBucketId, MBucketId); }
};

// Finds out to which of the configured segments of payers the player belongs.
class RfmService final : public Manager {
public:
    std::optional<RfmResult> GetResult(); // none: to no segment

private:
    void ReadConfigs();

    Inject<INtpTimer> _time{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<IapHistory> _history{this};

    std::shared_ptr<const RuntimeConfig> _source; // of what was read
    std::optional<RfmParamsConfig> _params;
    std::optional<RfmSegmentsConfig> _segments;
};

}
