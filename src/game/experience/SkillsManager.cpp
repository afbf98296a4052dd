/*
 * Turns the flat list of levels into skills, one for each visible group, and puts the worth of a
 * level into words. A level's type decides where its number comes from: the board rules, the
 * calendar settings or, for the start of a skill, the configuration of the running game. The
 * skills point into the list of PlayerExperienceManager, so they mustn't be kept after that list
 * is loaded again.
 */
#include "game/experience/SkillsManager.h"

#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "clients/profile/SettingsScopes.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using Profile::ImprovementType;

std::vector<Skill> SkillsManager::GetSkills() const
{
    std::vector<Skill> skills;
    for (const ExperienceLevel& level : _experience->GetLevels()) {
        if (level.Type == ImprovementType::Reward || !_experience->IsVisible(level))
            continue;
        Skill* skill =
            FindFirst(skills, [&](const Skill& skill) { return skill.Shown().GroupKey == level.GroupKey; });
        // A new entry gets either Current or Next in this same pass, so Shown() has a level to
        // return when the next search looks at it.
        if (!skill)
            skill = &skills.emplace_back();
        // Levels come in ascending order of points, so Current ends as the highest one reached and
        // Next stays the first one missing. With levels at 10, 30, 60 and 90 and 35 points, these
        // are 30 and 60.
        if (level.Points <= _experience->GetExperience())
            skill->Current = &level;
        else if (!skill->Next)
            skill->Next = &level;
    }
    // Finished skills come first, then higher levels, then those whose next level needs fewer
    // points. A finished skill at level 5 gives (false, -5, 0) and goes before (true, -3, 80),
    // which goes before an unreached (true, 0, 40).
    std::ranges::stable_sort(skills, {}, [](const Skill& skill) {
        return std::tuple(skill.Next != nullptr, skill.Current ? -skill.Current->Level : 0,
            skill.Next ? skill.Next->Points : 0);
    });
    return skills;
}

// --- What a level is worth

static bool IsMoney(const ExperienceLevel& level)
{
    return level.Type == ImprovementType::Board || level.Type == ImprovementType::Calendar;
}

static bool IsCounted(const ExperienceLevel& level)
{
    return level.Type != ImprovementType::Reward && level.Type != ImprovementType::Feature;
}

std::string SkillsManager::GetImprovementText(const ExperienceLevel& level) const
{
    constexpr int32_t maxDigits = 7;
    if (!IsCounted(level))
        return {};
    return (IsMoney(level) ? "+" : "") + PriceFormat::Format(GetValue(level), maxDigits);
}

std::string SkillsManager::GetNews(const ExperienceLevel& level) const
{
    if (level.Type == ImprovementType::Feature)
        return _texts->Get("EXP_WINDOW_NEW");
    if (!IsCounted(level) || IsMoney(level))
        return GetImprovementText(level);
    // The first level of a group has none before it, so its change starts from what the player has
    // without it: a limit of 50 and a first level worth 60 give "50 → 60".
    const ExperienceLevel* before = FindFirst(_experience->GetLevels(), [&](const ExperienceLevel& other) {
        return other.GroupKey == level.GroupKey && other.Level == level.Level - 1;
    });
    return Format("{0} → {1}", before ? GetValue(*before) : GetFirstValue(level), GetValue(level));
}

static int64_t AmountOf(const ItemDefinitionList& items)
{
    return items.empty() ? 0 : items.front().Amount;
}

static int64_t AmountOf(const Poly<Board::CellRuleDto>& rule)
{
    if (const auto* income = rule.As<Board::CellIncomeRuleDto>())
        return AmountOf(income->Items);
    if (const auto* scam = rule.As<Board::CellDarkScamRuleDto>())
        return AmountOf(scam->Items);
    // What is neither income nor dark scam is taken for a law rule, so a further kind of rule
    // needs a branch above this line.
    return AmountOf(rule.As<Board::CellLawRuleDto>()->Items);
}

static int64_t AmountOf(const Poly<Board::DiceRuleDto>& rule)
{
    const auto* limit = rule.As<Board::DiceLimitRuleDto>();
    return limit ? limit->Limit : rule.As<Board::DiceRefillRuleDto>()->Amount;
}

// Returns 0 if no rule of this kind exists.
int64_t SkillsManager::GetValue(const ExperienceLevel& level) const
{
    const String& key = level.ImprovementConfigKey;
    const Board::BoardRulesManager& rules = _experience->BoardRules();
    switch (level.Type) {
    case ImprovementType::Board: {
        const auto* rule = rules.Cells.GetRule(key);
        return rule ? AmountOf(*rule) : 0;
    }
    case ImprovementType::Dices: {
        const auto* rule = rules.Dices.GetRule(key);
        return rule ? AmountOf(*rule) : 0;
    }
    case ImprovementType::Calendar: {
        const auto& all = _settings->Get<Profile::CalendarRuleScopeDto>().Items;
        const auto* rule = FindBy(all, &Profile::CalendarRuleDto::Key, key);
        return rule ? AmountOf(rule->RewardItems) : 0;
    }
    // Rewards and features don't get here, because both callers sort them out first with IsCounted
    // or by type.
    default: {
        const auto& limits = level.Type == ImprovementType::Shields ? rules.Shields : rules.SpyHunts;
        const auto* rule = limits.GetRule(key);
        return rule ? rule->Limit : 0;
    }
    }
}

// Returns the value with which every player begins.
int64_t SkillsManager::GetFirstValue(const ExperienceLevel& level) const
{
    const Board::GameConfig& board = _play->Game().GetConfig();
    if (level.Type == ImprovementType::Shields)
        return board.Shields->Limit;
    if (level.Type == ImprovementType::SpyHunt)
        return board.SpyHunts->Limit;
    const Board::DicesDto& dices = _dices->Dices().GetConfig();
    // Dice levels improve either the refill or the limit, and the kind of the level's rule tells
    // which of the two starting values to compare with. Without a rule it is the limit.
    const auto* rule = _experience->BoardRules().Dices.GetRule(level.ImprovementConfigKey);
    return rule && rule->Is<Board::DiceRefillRuleDto>() ? dices.RefillAmount : dices.Limit;
}

}
