#pragma once

#include "base/Event.h"
#include "shared/board/BoardRulesManager.h"
#include "shared/board/BoardSettings.h"
#include "shared/profile/CheckPoints.h"
#include "shared/profile/Experience.h"

// The rules of the board ask these interfaces. Whoever builds upon the board implements them.
namespace Game {

// The player's levels, which improve the rules.
class ILevelRules {
public:
    Event<Profile::ImprovementType> RULES_CHANGED; // whoever plays by these rules has to get them again

    virtual ~ILevelRules() = default;
    virtual const Board::BoardRulesManager& BoardRules() const = 0;
    virtual List<String> GetConfigKeys() const = 0; // the keys of all levels that were reached

    // The rules of this kind that hold for the player now.
    template <class Rule> List<Rule> GetRules(Board::RuleSettings<Rule> Board::BoardRulesManager::*kind) const
    {
        return (BoardRules().*kind).GetRules(GetConfigKeys());
    }
};

// The event whose points lie on the cells.
class IBoardEvent {
public:
    virtual ~IBoardEvent() = default;
    virtual const Board::EventPointsDto* GetEngineConfig() const = 0; // none: there is no event
    virtual std::optional<Profile::CheckPointsTargetGroupResult> GetTargetGroup() const = 0;
    virtual String GetCheckPointSegmentKey() const = 0;
};

}
