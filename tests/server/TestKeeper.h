/*
 * Holds a state in memory for tests: a test writes the public fields directly, and code under test
 * reads them back through the IStateKeeper getters.
 */
#pragma once

#include "framework/Manager.h"
#include "framework/context/IContext.h"
#include "server/states/IStateKeeper.h"

namespace Game {

// Keeps a state for a test:
//
//     InstallKeepers<Board::BoardState, City::CityState>(context);
//     context.Get<TestKeeper<Board::BoardState>>()->state.Cell = 4;
template <class State> struct TestKeeper : Manager, IStateKeeper<State> {
    using KnownAs = Interfaces<IStateKeeper<State>>;

    void SetState(IStateKeeper<State>::Fetched fetched) override
    {
        // Counts repeated fetches too, which the state alone wouldn't show when an equal one
        // arrives.
        ++fetches;
        state = *fetched;
    }
    const State* GetState() const override { return &state; }
    bool HasBegun() const override { return hasBegun; }
    bool IsCompleted() const override { return isCompleted; }

    State state;
    // With these defaults a test that sets nothing else has a running state.
    bool hasBegun = true;
    bool isCompleted = false;
    int32_t fetches = 0;
};

template <class... States> void InstallKeepers(IContext& context)
{
    (context.Install<TestKeeper<States>>(), ...);
}

}
