/*
 * Puts the player into a segment by how recently, how often and how much they have paid.
 * `GetResult` measures the three figures, finds a bucket for each and takes the matching segment
 * with the lowest priority number. `ReadConfigs` comes first and does its work only when the
 * runtime configuration has been replaced. The `FaultOf` functions check what was read, but a
 * fault is only logged. There is no result if a config is missing, a figure lies in no bucket or
 * no segment matches.
 */
#include "sdk/shop/history/RfmService.h"

#include "base/Text.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/time/INtpTimer.h"

#include <set>

namespace ZandorraSDK {

// In a segment's list of ids this stands for every bucket.
static constexpr int32_t any = -1;

template <class T, class Member> static bool HasDuplicates(const List<T>& items, Member member)
{
    std::set<std::remove_cvref_t<decltype(std::invoke(member, items[0]))>> seen;
    // Stops at the first value that `insert` finds already there.
    return !std::ranges::all_of(
        items, [&](const T& item) { return seen.insert(std::invoke(member, item)).second; });
}

// These answer what is wrong, or nothing.

static std::string FaultOf(const char* name, List<RfmBucketConfig> buckets)
{
    if (buckets.empty())
        return fmt::format("{} is empty", name);
    if (HasDuplicates(buckets, &RfmBucketConfig::id))
        return fmt::format("{} contains duplicate ids", name);
    // Sorts its own copy, as `buckets` is passed by value; the config keeps its sequence.
    std::ranges::stable_sort(buckets, {}, &RfmBucketConfig::min);
    int32_t end = 0;
    for (const RfmBucketConfig& bucket : buckets) {
        if (bucket.min < 0)
            return fmt::format("{} contains negative min", name);
        if (bucket.min >= bucket.max)
            return fmt::format("{} contains invalid range", name);
        // `end` is where the bucket before stops, itself excluded. So 0 to 10 and 10 to 20 pass,
        // while 0 to 10 and 9 to 20 overlap. Gaps are no fault.
        if (bucket.min < end)
            return fmt::format("{} contains overlapping ranges", name);
        end = bucket.max;
    }
    return {};
}

static std::string FaultOf(const RfmParamsConfig& params)
{
    if (params.windowMinutes < 1)
        return "windowMinutes should be greater than zero";
    for (const auto& [name, buckets] : {std::pair("rMinutes", &params.rMinutes),
             {"fPaymentsCount", &params.fPaymentsCount}, {"mAverageUsd", &params.mAverageUsd}}) {
        if (std::string fault = FaultOf(name, *buckets); !fault.empty())
            return fault;
    }
    return {};
}

static std::string FaultOf(const RfmSegmentRuleConfig& segment, const RfmParamsConfig& params)
{
    if (segment.priority < 1)
        return fmt::format("segment {} has invalid priority", segment.id);
    for (const auto& [name, ids, buckets] : {std::tuple("r", &segment.r, &params.rMinutes),
             {"f", &segment.f, &params.fPaymentsCount}, {"m", &segment.m, &params.mAverageUsd}}) {
        // An id has to be among the buckets of its own dimension, so one known only to `rMinutes`
        // is a fault in `f`.
        auto isKnown = [&](int32_t id) {
            return id == any || std::ranges::find(*buckets, id, &RfmBucketConfig::id) != buckets->end();
        };
        if (ids->empty() || !std::ranges::all_of(*ids, isKnown))
            return fmt::format("segment {} has invalid {} dimension", segment.id, name);
    }
    return {};
}

static std::string FaultOf(const List<RfmSegmentRuleConfig>& segments, const RfmParamsConfig& params)
{
    if (segments.empty())
        return "segments is empty";
    if (std::ranges::any_of(
            segments, [](const RfmSegmentRuleConfig& segment) { return Trim(segment.id).empty(); }))
        return "segment id is empty";
    if (HasDuplicates(segments, &RfmSegmentRuleConfig::id))
        return "segments contains duplicate ids";
    // Different priorities make sure that `GetResult` never has to choose between equals.
    if (HasDuplicates(segments, &RfmSegmentRuleConfig::priority))
        return "segments contains duplicate priorities";
    for (const RfmSegmentRuleConfig& segment : segments) {
        if (std::string fault = FaultOf(segment, params); !fault.empty())
            return fault;
    }
    return {};
}

// A config with a fault is used as far as it goes.
void RfmService::ReadConfigs()
{
    // `_source` holds the configuration last read, so the faults are logged once for each and not
    // at every call.
    if (_source == _configs->GetRuntimeConfig())
        return;
    _source = _configs->GetRuntimeConfig();
    _params = _configs->TryParseConfig<RfmParamsConfig>("iap_rfm_params");
    _segments = _configs->TryParseConfig<RfmSegmentsConfig>("iap_rfm_segments");
    if (!_params && !_segments) // the game has no such segments
        return;
    std::string fault = _params ? FaultOf(*_params) : "params config is null";
    if (!fault.empty())
        ZandorraDebug::LogWarning("IAP", "RFM params config is invalid: {}", fault);
    // The segments are checked against the buckets in the params, so without these there is
    // nothing to compare.
    if (!_params)
        return;
    fault = _segments ? FaultOf(_segments->segments, *_params) : "segments config is null";
    if (!fault.empty())
        ZandorraDebug::LogWarning("IAP", "RFM segments config is invalid: {}", fault);
}

template <class Value>
static std::optional<int32_t> BucketOf(const List<RfmBucketConfig>& buckets, Value value)
{
    auto bucket = std::ranges::find_if(buckets, [&](const RfmBucketConfig& bucket) {
        // The lower bound belongs to the bucket, the upper one does not: with 0 to 10 and 10 to
        // 20, a value of 10 falls into the second. If ranges overlap, the first in the config
        // wins.
        return double(bucket.min) <= value && value < double(bucket.max);
    });
    return bucket == buckets.end() ? std::nullopt : std::optional(bucket->id);
}

std::optional<RfmResult> RfmService::GetResult()
{
    ReadConfigs();
    if (!_params || !_segments)
        return {};
    const std::vector<IapHistoryOrder>& deposits = _history->GetDeposits();
    int64_t now = _time->GetCurrentUnixTimeInt();

    // Without a deposit the last purchase counts as endlessly long ago. It is one less than the
    // maximum because upper bounds are excluded, so a bucket that reaches up to the maximum still
    // takes it.
    RfmResult result{.MinutesFromLastPurchase = std::numeric_limits<int32_t>::max() - 1};
    // Whole minutes, so 119 seconds are 1. A deposit later than the clock here gives 0, not a
    // negative figure that no valid bucket would hold.
    if (!deposits.empty())
        result.MinutesFromLastPurchase = int32_t(std::max<int64_t>((now - deposits.back().time) / 60, 0));
    for (const IapHistoryOrder& deposit : deposits) {
        // A deposit right at the start of the window still counts: with 60 minutes and `now` at
        // 10000, 6400 is in and 6399 is out. The cast keeps the product from overflowing.
        if (deposit.time < now - int64_t(_params->windowMinutes) * 60)
            continue;
        ++result.PurchaseCountInWindow;
        result.MUsdInWindow += PaidUsd(deposit);
    }
    // Turns the sum into an average if the config wants it: 5 and 10 give 7.5 instead of 15. With
    // no purchase in the window it stays 0 and nothing is divided by 0.
    if (_params->isAverageM && result.PurchaseCountInWindow)
        result.MUsdInWindow /= float(result.PurchaseCountInWindow);

    auto r = BucketOf(_params->rMinutes, result.MinutesFromLastPurchase);
    auto f = BucketOf(_params->fPaymentsCount, result.PurchaseCountInWindow);
    auto m = BucketOf(_params->mAverageUsd, result.MUsdInWindow);
    // Happens where the ranges leave a gap or end too early.
    if (!r || !f || !m)
        return {};
    result.RBucketId = *r;
    result.FBucketId = *f;
    result.MBucketId = *m;

    auto takes = [](const List<int32_t>& ids, int32_t id) { return ids.Contains(any) || ids.Contains(id); };
    const RfmSegmentRuleConfig* found = nullptr;
    for (const RfmSegmentRuleConfig& segment : _segments->segments) {
        // All three dimensions have to match. The lowest number wins, so of priorities 3 and 1 it
        // is 1; between equal ones the earlier segment stays.
        if (takes(segment.r, *r) && takes(segment.f, *f) && takes(segment.m, *m) &&
            (!found || segment.priority < found->priority))
            found = &segment;
    }
    if (!found)
        return {};
    result.SegmentId = found->id;
    return result;
}

}
