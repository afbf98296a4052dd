#pragma once

#include "sdk/shop/logics/LogicRequests.h"

namespace ZandorraSDK {

class SampleShop;
struct SampleOrder;

// A logic that has begun for a player.
struct SampleLogic : Record {
    int64_t userId = 0;
    CustomLogicData logic; // in the version under which it runs
    Json state;

    FIELDS(Record, FIELD(userId), FIELD(logic), FIELD(state))
};

// What the sample shop does for the offer logics: it keeps their states, counts what the player buys and
// does, and pays what was reached, once. It throws ErrorData when it refuses.
class SampleLogics {
public:
    explicit SampleLogics(SampleShop& shop) : _shop(shop) {}

    // The states by the names of their kinds, without those whose version is the present one.
    Map<String, Json> Answer(int64_t userId, const Map<String, int64_t>& versions) const;
    LogicStates<Json> Answer(int64_t userId, const LogicActionRequestData& request);
    CustomLogicData FindSnapshot(std::string_view path) const;
    void Forget(int64_t userId, const CheatResetLogicRequestData& request);
    void PayTask(int64_t userId, const CheatOfferTaskRewardsRequestData& request);

    // The logics that an order names have to sell its offer now. What they give for nothing can't be had
    // otherwise.
    void CheckOrder(const SampleOrder& order, const Offer& offer);
    void OnGranted(const SampleOrder& order);

    // The player has done something so many times. Returns the progress that it has brought.
    std::vector<OfferProgressNotifyEvent> Report(int64_t userId, int32_t action, int32_t count);

    // See SampleShop. What another version has begun ends here if this one can't go on with it or lacks an
    // offer of it: the game couldn't show it, and nothing would follow.
    void SetBack();

private:
    SampleLogic* Find(int64_t userId, const String& key);
    SampleLogic* Add(int64_t userId, const LogicActionRequestData& request);
    void TakeSeen(const SampleLogic& logic);
    template <class Function> void ForEachOf(const SampleOrder& order, Function function);

    SampleShop& _shop;
};

}
