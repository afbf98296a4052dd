/*
 * Keeps the player's dice, the clock that refills them and the multiplier of a throw. Init sets
 * the state that the other methods work on. Limit and refill are worked out at each call, from the
 * level rules or, where none applies, from the settings. The amount decides which multipliers are
 * within reach, but changing it leaves the chosen one alone until a multiplier method is called.
 */
#include "shared/board/Dices.h"

#include "base/Find.h"

namespace Shared::Board {

DicesConfig::DicesConfig(DicesDto dices, const List<Poly<Booster>>& activeBoosters) : Dices(std::move(dices))
{
    // An empty list of a booster allows nothing; a missing one leaves the settings in force.
    const auto* booster = FindBooster<DiceMultiplierBooster>(activeBoosters);
    // Reads the member, as the parameter has been moved from.
    AllowedMultipliers = booster && !booster->Multipliers.IsNull() ? booster->Multipliers : Dices.Multipliers;
}

void DicesManager::Init(DicesConfig config, std::optional<DicesState> state)
{
    _config = std::move(config);
    _state = state ? *state : DicesState{.Amount = _config.Dices.DefaultDices};
    if (_state.Multiplier == 0)
        _state.Multiplier = GetMinMultiplier();
}

void DicesManager::SetDiceRules(const List<Poly<DiceRuleDto>>& rules)
{
    _rules = rules;
    if (!rules.IsNull())
        CHANGED.Invoke();
}

template <class Rule>
static int32_t LargestOf(const List<Poly<DiceRuleDto>>& rules, int32_t Rule::* value, int32_t otherwise)
{
    // Starts from nothing rather than from 0, so that a rule with the value 0 still replaces the
    // settings.
    std::optional<int32_t> largest;
    for (const Poly<DiceRuleDto>& rule : rules) {
        if (const Rule* found = rule.As<Rule>())
            largest = std::max(found->*value, largest.value_or(found->*value));
    }
    return largest.value_or(otherwise);
}

int32_t DicesManager::GetLimit() const
{
    return LargestOf(_rules, &DiceLimitRuleDto::Limit, _config.Dices.Limit);
}

int32_t DicesManager::GetRefillAmount() const
{
    return LargestOf(_rules, &DiceRefillRuleDto::Amount, _config.Dices.RefillAmount);
}

void DicesManager::SetDices(int64_t amount, int64_t unixTime)
{
    int32_t limit = GetLimit();
    // The clock starts anew when the amount drops below the limit. With a limit of 50, going from
    // 50 to 49 starts it, while 49 to 48 keeps the time already waited.
    if (amount < limit && _state.Amount >= limit)
        _state.RefillAt = unixTime;
    _state.Amount = std::max<int64_t>(amount, 0);
    CHANGED.Invoke();
}

DicesManager::Refill DicesManager::UpdateRefillState(int64_t unixTime, int64_t onTheirWay)
{
    if (_state.RefillAt == 0) {
        _state.RefillAt = unixTime;
        CHANGED.Invoke();
        return {};
    }

    int64_t period = _config.Dices.RefillTime.Ticks() / TimeSpan::ticksPerSecond;
    int64_t periods = period > 0 ? (unixTime - _state.RefillAt) / period : 0;
    if (periods < 1)
        return {};

    int64_t limit = GetLimit() - onTheirWay;
    int64_t refill = periods * GetRefillAmount();
    if (_state.Amount >= limit) {
        // Time spent at the limit must not earn dice later.
        _state.RefillAt = unixTime;
        return {.Overhead = refill};
    }

    int64_t added = std::min(limit - _state.Amount, refill);
    _state.Amount += added;
    // Whole periods are used up and the rest goes on counting. With a period of 3600, a refill of
    // 5 and 30 dice under a limit of 50, 9000 seconds add 10 dice and move RefillAt by 7200, so
    // 1800 seconds stay on the clock.
    _state.RefillAt = _state.Amount < limit ? _state.RefillAt + periods * period : unixTime;
    CHANGED.Invoke();
    return {.Added = added, .Overhead = refill - added};
}

int32_t DicesManager::GetMinMultiplier() const
{
    const auto& allowed = _config.AllowedMultipliers;
    auto lowest = std::ranges::min_element(allowed, {}, &DicesMultiplierDto::Multiplier);
    return lowest == allowed.end() ? 1 : lowest->Multiplier;
}

std::vector<int32_t> DicesManager::MultipliersWithinReach() const
{
    std::vector<int32_t> multipliers;
    for (const DicesMultiplierDto& allowed : _config.AllowedMultipliers) {
        if (allowed.DicesRequirement <= _state.Amount)
            multipliers.push_back(allowed.Multiplier);
    }
    std::ranges::sort(multipliers);
    return multipliers;
}

bool DicesManager::IsMaxMultiplier() const
{
    auto multipliers = MultipliersWithinReach();
    return multipliers.empty() || _state.Multiplier >= multipliers.back();
}

bool DicesManager::SetMultiplier(int32_t multiplier)
{
    if (!FindBy(_config.AllowedMultipliers, &DicesMultiplierDto::Multiplier, multiplier))
        return false;

    _state.Multiplier = multiplier;
    CHANGED.Invoke();
    return true;
}

void DicesManager::SetNextMultiplier()
{
    auto multipliers = MultipliersWithinReach();
    auto current = std::ranges::find(multipliers, _state.Multiplier);
    if (current != multipliers.end() && ++current != multipliers.end())
        _state.Multiplier = *current;
    else if (!multipliers.empty())
        _state.Multiplier = multipliers.front();
    CHANGED.Invoke();
}

int32_t DicesManager::ClampMultiplier()
{
    int32_t best = 0;
    for (int32_t multiplier : MultipliersWithinReach()) {
        // Being within reach isn't enough, the dice must also pay for it: with 7 dice, 5 is taken
        // and not 10, even if 10 requires no more than 7.
        if (multiplier <= _state.Amount)
            best = std::max(best, multiplier);
    }
    _state.Multiplier = best > 0 ? best : GetMinMultiplier();
    CHANGED.Invoke();
    return _state.Multiplier;
}

bool DicesManager::LowerMultiplier()
{
    int32_t lower = GetMinMultiplier();
    for (int32_t multiplier : MultipliersWithinReach()) {
        // Takes the highest within reach that isn't above the current one, so 10 falls to 5 when 1
        // and 5 are left.
        if (multiplier <= _state.Multiplier)
            lower = std::max(lower, multiplier);
    }
    if (std::exchange(_state.Multiplier, lower) == lower)
        return false;
    CHANGED.Invoke();
    return true;
}

}
