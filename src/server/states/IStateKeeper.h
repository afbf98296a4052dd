#pragma once

#include "base/List.h"
#include "base/Record.h"

namespace Game {

// Takes what the services have of a part of the player's progress. Whoever is installed as one gets it, and
// answers are compared with what it has. Without a keeper the service's state is dropped and every answer is
// right. For what also lies on the device there is `StateKeeper`.
template <class State> class IStateKeeper {
public:
    // A record may be missing.
    using Fetched = std::conditional_t<IsRecord<State>, Nested<State>, State>;

    virtual ~IStateKeeper() = default;
    virtual void SetState(Fetched state) = 0;

    // Only needed for what answers are compared with.
    virtual const State* GetState() const { return nullptr; }
    virtual bool HasBegun() const { return true; }     // else it has no state yet
    virtual bool IsCompleted() const { return false; } // then the service may have begun the next one
    virtual bool IsSettled() const { return true; }    // else something is still on its way to the player
};

}
