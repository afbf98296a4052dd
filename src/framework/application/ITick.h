#pragma once

#include "framework/events/OneListener.h"

namespace ZandorraSDK {

// The frame as the engine tells it, by way of `EngineTickBehaviour`.
class ITick {
public:
    SafeOneListener<> TICK;
    SafeOneListener<> POST_TICK; // after the late update
    SafeOneListener<> END_OF_FRAME;

    void TellTick() { TICK.Invoke(); }
    void TellPostTick() { POST_TICK.Invoke(); }
    void TellEndOfFrame() { END_OF_FRAME.Invoke(); }
};

class TickManager final : public Tracked, public ITick {};

}
