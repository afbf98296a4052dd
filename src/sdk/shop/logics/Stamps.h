#pragma once

#include "sdk/shop/logics/OfferLogic.h"

namespace ZandorraSDK {

RECORD(StampsStep, Record, (int32_t) stamps, (List<Entity>) rewards);

// A card that gets a stamp with everything that the player pays for. The player places them, and each full
// row brings rewards.
struct Stamps : LogicConfig {
    static constexpr CustomLogicType type = CustomLogicType::Stamps;

    List<StampsStep> steps;
    bool autoplace = false; // this and the next one are for the server
    int32_t gracePeriod = 0;

    FIELDS(LogicConfig, FIELD(steps), FIELD(autoplace), FIELD(gracePeriod))

    // None where there is no such step.
    const StampsStep* FindStep(int32_t step) const
    {
        return step >= 0 && step < steps.Count() ? &steps[step] : nullptr;
    }
};

struct StampsState : LogicState {
    using Config = Stamps;
    static constexpr std::string_view type = "logic13";

    int32_t step = 0;
    int32_t stamps = 0;         // that the player has got for it
    int32_t placed = 0;         // those of them that the player has placed
    std::optional<int64_t> end; // from then on nothing brings any more

    FIELDS(LogicState, FIELD(step), FIELD(stamps), FIELD(placed), FIELD(end, "end", leftOutWhenNull))

    bool CanClean(const Config& config, int64_t now) const
    {
        return IsOver(now, IsFull(config)) && now >= *expire + config.cooldown;
    }
    // Whether there are enough stamps for the present step, placed or not.
    bool IsFull(const Config& config) const
    {
        const StampsStep* current = config.FindStep(step);
        return current && stamps >= current->stamps;
    }
    // Counts the stamps that the present step still takes.
    int32_t CountWaiting(const Config& config) const
    {
        const StampsStep* current = config.FindStep(step);
        return current ? std::max(0, std::min(stamps, current->stamps) - std::max(0, placed)) : 0;
    }
    List<Entity> GetRewards(const Config& config) const
    {
        const StampsStep* current = config.FindStep(step);
        return current ? current->rewards : List<Entity>();
    }

    auto GetStage() const { return std::tuple(step, placed); }
    List<String> GetOffers(const Config&) const { return {}; }
};

RECORD(StampsProgressNotifyData, Record, (int32_t) stamps, (int32_t) step, (int32_t) placed);

using StampsInfo = LogicInfo<StampsState>;

}
