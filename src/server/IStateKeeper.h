#pragma once

#include "base/List.h"
#include "base/Record.h"

namespace Game {

// Whoever keeps a part of the player's progress installs itself as its keeper:
//
//     context.Install<GameCardsManager>();
//     context.Install<IStateKeeper<CardsState>, GameCardsManager>();
//
// What is fetched goes to the keeper, and answers are compared with what it has. Without one, the service's
// state is dropped and every answer is right.
template <class State> class IStateKeeper {
public:
    // A record may be missing.
    using Fetched = std::conditional_t<IsRecord<State>, Nested<State>, State>;

    virtual ~IStateKeeper() = default;
    virtual void SetState(Fetched state) = 0;

    // Only for what answers are compared with.
    virtual const State* GetState() const { return nullptr; }
    virtual bool IsCompleted() const { return false; } // so that its service may have begun anew
};

}
