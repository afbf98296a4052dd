#pragma once

#include "base/Event.h"
#include "shared/board/BoardSettings.h"

// What the board asks of features that may be missing.
namespace Game {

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
