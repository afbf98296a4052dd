/*
 * Picks the largest limit or the given fallback, and matches cell rules by type and any listed
 * keys.
 */
#include "shared/board/Rules.h"

namespace Shared::Board {

int32_t GetLimit(const List<LimitRuleDto>& rules, int32_t withoutRules)
{
    return rules.empty() ? withoutRules : std::ranges::max(rules, {}, &LimitRuleDto::Limit).Limit;
}

bool AppliesTo(const CellRuleDto& rule, CellType type, const String& cellKey)
{
    return rule.Type == type && (rule.CellKeys.empty() || rule.CellKeys.Contains(cellKey));
}

}
