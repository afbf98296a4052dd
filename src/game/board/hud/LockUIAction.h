/*
 * Locks touches through the UI manager, waits the given seconds and unlocks in Dispose(), not at
 * the end of Run(), so the unlocking doesn't hang on the wait running out.
 */
#pragma once

#include "base/Waits.h"
#include "framework/actions/Flow.h"
#include "game/board/hud/GameUIManager.h"

namespace Game {

// Keeps the player from touching anything for a while.
class LockUIAction : public Flow {
public:
    explicit LockUIAction(double seconds) : _seconds(seconds) {}

private:
    Routine Run() override
    {
        _ui->LockTouch();
        co_await Seconds(_seconds);
    }

    void Dispose() override
    {
        if (IsDid())
            _ui->UnlockTouch();
    }

    double _seconds;

    Inject<GameUIManager> _ui{this};
};

}
