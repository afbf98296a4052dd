#pragma once

#include "base/Format.h"
#include "base/Ref.h"
#include "shared/board/BoardState.h"
#include "shared/board/GameConfig.h"
#include "shared/board/Rules.h"

namespace Shared::Board {

// Where the rules write what they do. Whoever implements it is `Tracked`. Some errors begin with a class
// name: it is the one that the services log.
class IEngineLogger {
public:
    virtual ~IEngineLogger() = default;
    virtual void Info(std::string_view message) = 0;
    virtual void Error(std::string_view message) = 0;
};

// A game in play: the configuration that the rules read, the state that they change, and where their draws
// come from. The rules of the board are functions of it.
class BoardGame {
public:
    GameConfig Config;
    BoardState State;

    // For all features but the three below, whose draws never shift those of the others.
    Shared::Random Random;
    Shared::Random StarsRandom;
    Shared::Random EventPointsRandom;
    Shared::Random BoostersRandom;

    // What the player's experience has opened.
    List<Poly<CellRuleDto>> CellRules;
    List<ShieldRuleDto> ShieldRules;
    List<SpyHuntRuleDto> SpyHuntRules;

    List<CellType> TargetCellTypes; // those that developers want to land on
    Ref<IEngineLogger> Logger;

    // The place on the loop for one that may lie beyond its end.
    int32_t Wrap(int32_t cell) const;

    // The player's income in the current city; boosted, with the money booster that may be active.
    ItemDefinitionList GetIncomeItems(int32_t multiplier) const;
    ItemDefinitionList GetBoostedIncomeItems(int32_t multiplier) const;

    // The same items, with money where they name income.
    ItemDefinitionList ResolveIncomeItems(const ItemDefinitionList& items) const;
    ItemDefinitionList ResolveBoostedIncomeItems(const ItemDefinitionList& items) const;

    // What a cell pays in the end: with the items of rules that fit those it pays anyway.
    ItemDefinitionList GetPayout(ItemDefinitionList items, const ItemDefinitionList& ruleItems) const;

    // The scripted outcome of a feature for this time, if there is one. Its counter goes on in any case.
    template <class Outcome>
    const Outcome* NextPredefined(
        Map<int64_t, Outcome> GamePredefinedDto::* script, int64_t GamePredefinedState::* counter)
    {
        return ((*Config.Predefined).*script).Find((State.Predefined.Edit().*counter)++);
    }

    template <class... Values> void LogInfo(std::string_view text, const Values&... values) const
    {
        if (IEngineLogger* logger = Logger.Get())
            logger->Info(Format(text, values...));
    }

    template <class... Values> void LogError(std::string_view text, const Values&... values) const
    {
        if (IEngineLogger* logger = Logger.Get())
            logger->Error(Format(text, values...));
    }
};

}
