#pragma once

#include "base/Event.h"
#include "server/Opponents.h"
#include "shared/board/BoardSettings.h"

// What the board asks of features that may be missing.
namespace Game {

// The other players whom the board shows. Without it they have no names.
class IOpponents {
public:
    Event<> CHANGE_SPY_HUNT;

    virtual ~IOpponents() = default;
    virtual const GameOpponentData* GetBankHeistOpponent() const = 0;
    virtual const List<GameOpponentData>& GetSpyHuntOpponents() const = 0;
    virtual void FetchBankHeistOpponent() = 0; // the next one
    virtual void FetchSpyHuntOpponents(const List<int32_t>& cells) = 0;
};

ENUM(TutorialType, (Main), (Attack, 3), (GoMeta, 10), (Wheel, 11), (CommunityChest, 13));

// Without it no tutorial runs, and all are finished.
class ITutorials {
public:
    Event<TutorialType> ON_RUN_TUTORIAL;
    Event<TutorialType> TUTORIAL_FINISHED;

    virtual ~ITutorials() = default;
    virtual bool IsActive() const = 0;
    virtual bool IsFinished(TutorialType tutorial) const = 0;
};

}
