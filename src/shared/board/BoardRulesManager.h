#pragma once

#include "base/Find.h"
#include "shared/board/Rules.h"

namespace Shared::Board {

// Settings of one kind of rule, looked up by the keys that the player's experience has switched on.
template <class Rule> class RuleSettings {
public:
    void SetData(List<Rule> rules) { _rules = std::move(rules); }
    const List<Rule>& GetRules() const { return _rules; }

    // The rules in the order of the settings; a missing list while there are no settings.
    List<Rule> GetRules(const List<String>& configKeys) const
    {
        if (_rules.IsNull())
            return {};
        auto chosen = List<Rule>::Empty();
        for (const Rule& rule : _rules) {
            if (configKeys.Contains(KeyOf(rule)))
                chosen.push_back(rule);
        }
        return chosen;
    }

    const Rule* GetRule(std::string_view configKey) const { return FindBy(_rules, &KeyOf, configKey); }

private:
    static const String& KeyOf(const Rule& rule)
    {
        if constexpr (requires { rule->Key; })
            return rule->Key;
        else
            return rule.Key;
    }

    List<Rule> _rules;
};

struct BoardRulesManager {
    RuleSettings<Poly<CellRuleDto>> Cells;
    RuleSettings<Poly<DiceRuleDto>> Dices;
    RuleSettings<ShieldRuleDto> Shields;
    RuleSettings<SpyHuntRuleDto> SpyHunts;
};

}
