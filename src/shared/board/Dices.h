#pragma once

#include "base/Event.h"
#include "shared/board/DicesState.h"
#include "shared/board/Rules.h"
#include "shared/board/SegmentSettings.h"

namespace Shared::Board {

struct DicesConfig {
    DicesConfig() = default;
    DicesConfig(DicesDto dices, const List<Poly<Booster>>& activeBoosters);

    DicesDto Dices;
    List<DicesMultiplierDto> AllowedMultipliers; // the settings' own, or those of an active booster
};

// The rules of the player's dice: throws spend them, and time refills them up to a limit. Rules that the
// player's levels have brought take the place of the settings' limit and refill.
class DicesManager {
public:
    struct Refill {
        int64_t Added = 0;
        int64_t Overhead = 0; // what did not fit under the limit
    };

    Event<> CHANGED;

    void Init(DicesConfig config, std::optional<DicesState> state);
    void SetDiceRules(const List<Poly<DiceRuleDto>>& rules);
    void SetUnlimitExpiresAt(std::optional<DateTime> time) { _state.UnlimitExpiresAt = time; }

    const DicesState& GetState() const { return _state; }
    const DicesDto& GetConfig() const { return _config.Dices; }
    const List<DicesMultiplierDto>& GetAllowedMultipliers() const { return _config.AllowedMultipliers; }
    int32_t GetLimit() const;
    int32_t GetRefillAmount() const;

    void SetDices(int64_t amount, int64_t unixTime);
    void AddDices(int64_t amount, int64_t unixTime) { SetDices(_state.Amount + amount, unixTime); }
    // Dice that are on their way to the player count as if they had arrived.
    Refill UpdateRefillState(int64_t unixTime, int64_t onTheirWay = 0);

    int32_t GetMinMultiplier() const;
    bool IsMaxMultiplier() const;           // no higher one is within reach
    bool SetMultiplier(int32_t multiplier); // false when it is not allowed
    void SetNextMultiplier();               // the lowest comes after the highest within reach
    int32_t ClampMultiplier();              // to the highest that pays for a throw
    bool LowerMultiplier();                 // to the next one within reach; false if it may stay

private:
    std::vector<int32_t> MultipliersWithinReach() const;

    DicesConfig _config;
    DicesState _state;
    List<Poly<DiceRuleDto>> _rules;
};

}
