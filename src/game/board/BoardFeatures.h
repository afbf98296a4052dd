#pragma once

#include "base/Event.h"
#include "shared/board/BoardSettings.h"

// What the board asks of features that may be missing.
namespace Game {

// The event whose points are collected on the board. Without it none runs.
class ICheckPoints {
public:
    struct TargetGroup {
        int32_t Group = 0;
        int64_t Points = 0;
        float Progress = 0;
    };

    virtual ~ICheckPoints() = default;
    virtual Nested<Board::EventPointsDto> GetEngineConfig() const = 0;
    virtual TargetGroup GetTargetGroup() const = 0;
    virtual String GetCheckPointSegmentKey() const = 0;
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
