#pragma once

#include "base/Routine.h"
#include "framework/context/Inject.h"

namespace ZandorraSDK {

// One step of an overlay's story, with the windows that belong to it. It is made when the overlay comes to it
// and gone when the overlay goes on, and so is all that it listens to, starts or waits for.
class OverlayState : public Tracked, public Injectable, public RoutineHost {
public:
    ~OverlayState() override { Vanish(); }

protected:
    // Called when the state begins. Its services can be used from here on.
    virtual void OnEnterState() = 0;
    // The next state begins when this is over.
    virtual Task<> OnExitState() { return {}; }

private:
    friend class Overlay;
};

}
