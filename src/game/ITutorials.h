#pragma once

#include "base/Event.h"
#include "shared/board/BoardSettings.h"

// What the board asks of features that may be missing.
namespace Game {

// Services and other devices know the tutorials by these numbers.
ENUM(TutorialType,
    (Main),
    (BankHeist, 2),
    (Attack),
    (Shields),
    (NewDistrict),
    (Police),
    (Multiplier),
    (Collection),
    (Stars),
    (GoMeta),
    (Wheel),
    (ShootingRange),
    (CommunityChest),
    (ThimblesPlay),
    (ThimblesProgress));

// Explains the game while it is played. Without it no tutorial runs, and all are finished.
class ITutorials {
public:
    Event<TutorialType> ON_RUN_TUTORIAL;
    Event<TutorialType> TUTORIAL_FINISHED; // and won't run again
    Event<TutorialType> TUTORIAL_ENDED;    // whether it was finished or not
    Event<TutorialType, int32_t, const std::string&> TUTORIAL_ANALYTICS_STEP;
    Event<const std::string&> LEGAL_PAGE_OPENED; // its address

    virtual ~ITutorials() = default;
    virtual bool IsActive() const = 0;
    virtual bool IsTalking() const = 0; // and not only waiting until the player is back at the board
    virtual bool IsFinished(TutorialType tutorial) const = 0;
};

inline bool HasLearned(const ITutorials* tutorials, TutorialType tutorial)
{
    return !tutorials || tutorials->IsFinished(tutorial);
}

}
