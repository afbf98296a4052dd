#pragma once

#include "sdk/core/CustomParams.h"

// Events with parameters of their own, which are called like the members. Missing ones are left out.
namespace ZandorraSDK {

RECORD(LevelAttemptInfo, Record,
    (int32_t) BundleVer,
    (String) ABGroup,
    (bool) IsTutorial,
    (int32_t) TypeId,
    (int32_t) LevelId,
    (int32_t) Goal1,
    (int32_t) Goal2,
    (int32_t) Goal3,
    (int32_t) Goal4,
    (int32_t) TilesRec1,
    (int32_t) TilesRec2,
    (int32_t) TilesRec3,
    (int32_t) TilesRec4,
    (int32_t) StepsLim,
    (bool) Completed,
    (int32_t) AddSteps,
    (int32_t) BoostsOnLvl,
    (int32_t) BoostsBeforeLvl,
    (int32_t) UnusedSteps,
    (int32_t) GoldValue,
    (int32_t) CoinsSpent,
    (bool) NewDepositor,
    (double) Gross,
    (int32_t) CompletedType,
    (std::optional<int32_t>) LevelVer,
    (DateTime) LevelVerDate, // none before the fifth day of 1970
    (std::optional<int32_t>) Crown,
    (std::optional<bool>) IsDepositorClient,
    (std::optional<int32_t>) BeforeLvlBooster1,
    (std::optional<int32_t>) BeforeLvlBooster2,
    (std::optional<int32_t>) BeforeLvlBooster3,
    (std::optional<int32_t>) BeforeLvlBooster4,
    (std::optional<int32_t>) BeforeLvlBooster5,
    (std::optional<int32_t>) OnLvlBooster1,
    (std::optional<int32_t>) OnLvlBooster2,
    (std::optional<int32_t>) OnLvlBooster3,
    (std::optional<int32_t>) OnLvlBooster4,
    (std::optional<int32_t>) OnLvlBooster5,
    (std::optional<int32_t>) EventAvailable1,
    (std::optional<int32_t>) EventAvailable2,
    (std::optional<int32_t>) EventAvailable3,
    (std::optional<int32_t>) EventAvailable4,
    (std::optional<int32_t>) EventAvailable5);

RECORD(ProductMovementInfo, Record,
    (String) ProductType,
    (int64_t) ProductAmount,
    (int64_t) ProductBalance,
    (String) Action,
    (String) TriggerId,
    (String) TriggerSourceId,
    (int64_t) UserCost,
    (int32_t) LevelId,
    (int32_t) BundleVer,
    (bool) IsDepositorClient,
    (String) GuildId,
    (std::optional<int32_t>) SecondaryLevelId);

RECORD(Purchase, Record,
    (float) Amount, // its price
    (String) Currency,
    (std::optional<float>) PriceUSD,
    (std::optional<float>) PriceProduct,
    (String) ProductId,
    (String) TransactionId,
    (String) TriggerId,
    (String) TriggerSourceId);

CustomParams ToCustomParams(const void* info, const RecordType& type);

template <IsRecord Info> CustomParams ToCustomParams(const Info& info)
{
    return ToCustomParams(&info, recordType<Info>);
}

}
