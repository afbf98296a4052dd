/*
 * Gives games plain records to fill, each with a FIELDS table that pairs its members with keys.
 * Code that knows only the RecordType, such as ToCustomParams, walks that table and turns the
 * record into event parameters. Optional members leave no key while they are empty; plain ones are
 * passed on with whatever they hold, defaults included.
 */
#pragma once

#include "sdk/core/CustomParams.h"

// What the kit's own events tell, for games that have levels, products and purchases to report.
namespace ZandorraSDK {

// Unknown fields are left out.
struct LevelAttemptInfo : Record {
    using Known = std::optional<int32_t>;

    // A plain member that nobody sets can't be told from one that was set to 0, false or an empty
    // text.
    int32_t BundleVersion = 0;
    String ABGroup = "";
    bool IsTutorial = false;
    int32_t TypeId = 0, LevelId = 0;
    int32_t Goal1 = 0, Goal2 = 0, Goal3 = 0, Goal4 = 0;
    int32_t TilesRec1 = 0, TilesRec2 = 0, TilesRec3 = 0, TilesRec4 = 0;
    int32_t StepsLim = 0;
    bool Completed = false;
    int32_t AddSteps = 0, BoostsOnLvl = 0, BoostsBeforeLvl = 0, UnusedSteps = 0, GoldValue = 0, CoinsSpent = 0;
    bool NewDepositor = false;
    double Gross = 0;
    int32_t CompletedType = 0;
    // From here on a member is reported only once it has a value, so a stored 0 differs from an
    // unknown one.
    Known LevelVer;
    // As an integer, not a DateTime, it isn't subject to the lower limit for dates in
    // EventInfos.cpp: a stored 0 is passed on as 0.
    std::optional<int64_t> LevelVerDate; // in seconds since 1970
    Known Crown;
    std::optional<bool> IsDepositorClient;
    Known BeforeLvlBooster1, BeforeLvlBooster2, BeforeLvlBooster3, BeforeLvlBooster4, BeforeLvlBooster5;
    Known OnLvlBooster1, OnLvlBooster2, OnLvlBooster3, OnLvlBooster4, OnLvlBooster5;
    Known EventAvailable1, EventAvailable2, EventAvailable3, EventAvailable4, EventAvailable5;

    // A new member has to be listed here too, or the walk over the fields passes it by.
    FIELDS(Record, FIELD(BundleVersion, "BundleVer"), FIELD(ABGroup), FIELD(IsTutorial), FIELD(TypeId),
        FIELD(LevelId), FIELD(Goal1), FIELD(Goal2), FIELD(Goal3), FIELD(Goal4), FIELD(TilesRec1),
        FIELD(TilesRec2), FIELD(TilesRec3), FIELD(TilesRec4), FIELD(StepsLim), FIELD(Completed),
        FIELD(AddSteps), FIELD(BoostsOnLvl), FIELD(BoostsBeforeLvl), FIELD(UnusedSteps), FIELD(GoldValue),
        FIELD(CoinsSpent), FIELD(NewDepositor), FIELD(Gross), FIELD(CompletedType), FIELD(LevelVer),
        FIELD(LevelVerDate), FIELD(Crown), FIELD(IsDepositorClient), FIELD(BeforeLvlBooster1),
        FIELD(BeforeLvlBooster2), FIELD(BeforeLvlBooster3), FIELD(BeforeLvlBooster4),
        FIELD(BeforeLvlBooster5), FIELD(OnLvlBooster1), FIELD(OnLvlBooster2), FIELD(OnLvlBooster3),
        FIELD(OnLvlBooster4), FIELD(OnLvlBooster5), FIELD(EventAvailable1), FIELD(EventAvailable2),
        FIELD(EventAvailable3), FIELD(EventAvailable4), FIELD(EventAvailable5))
};

struct ProductMovementInfo : Record {
    String ProductType;
    int64_t ProductAmount = 0, ProductBalance = 0;
    String Action, TriggerId, TriggerSourceId;
    int64_t UserCost = 0;
    int32_t LevelId = 0, BundleVersion = 0;
    bool IsDepositorClient = false;
    String GuildId;
    // The one member of this record that can be missing from the event; LevelId is passed on even
    // when it is 0.
    std::optional<int32_t> SecondaryLevelId;

    FIELDS(Record, FIELD(ProductType), FIELD(ProductAmount), FIELD(ProductBalance), FIELD(Action),
        FIELD(TriggerId), FIELD(TriggerSourceId), FIELD(UserCost), FIELD(LevelId),
        FIELD(BundleVersion, "BundleVer"), FIELD(IsDepositorClient), FIELD(GuildId), FIELD(SecondaryLevelId))
};

struct Purchase : Record {
    float Price = 0;
    String Currency;
    // An empty price leaves no key, so that a price nobody knows isn't reported as 0.
    std::optional<float> PriceUsd, PriceProduct;
    String ProductId, TransactionId, TriggerId, TriggerSourceId;

    // The keys Amount and PriceUSD differ from the names of their members, so look for these when
    // you compare reports with the code.
    FIELDS(Record, FIELD(Price, "Amount"), FIELD(Currency), FIELD(PriceUsd, "PriceUSD"), FIELD(PriceProduct),
        FIELD(ProductId), FIELD(TransactionId), FIELD(TriggerId), FIELD(TriggerSourceId))
};

}
