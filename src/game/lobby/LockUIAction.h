/*
 * Locks the input, waits, and unlocks on disposal instead of after the wait, so ending the action
 * early gives the touches back too.
 */
#pragma once

#include "base/Waits.h"
#include "framework/actions/Flow.h"
#include "ui/core/InputManager.h"

namespace Game {

// Ignores all touches for a while.
class LockUIAction : public Flow {
public:
    explicit LockUIAction(double seconds) : _seconds(seconds) {}

private:
    Routine Run() override
    {
        _input->Lock();
        co_await Seconds(_seconds);
    }

    void Dispose() override
    {
        // An action that never ran holds no lock to give back.
        if (IsDid())
            _input->Unlock();
    }

    double _seconds;

    Inject<InputManager> _input{this};
};

}
