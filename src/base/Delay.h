#pragma once

#include "base/Task.h"

namespace Base {

class DelayHandle {
public:
    DelayHandle() = default;
    explicit DelayHandle(TaskLink call) : _call(std::move(call)) {}

    bool IsWaiting() const { return _call && !_call->IsOver(); }
    void Cancel()
    {
        if (_call)
            _call->End();
    }

private:
    TaskLink _call;
};

// Calls the function after so many seconds of game or real time, unless its owner's life ends before. Without
// an owner it waits as long as the main loop.
DelayHandle Delay(const Tracked* owner, double seconds, std::function<void()> function,
    std::source_location place = std::source_location::current());
DelayHandle DelayReal(const Tracked* owner, double seconds, std::function<void()> function,
    std::source_location place = std::source_location::current());

}
