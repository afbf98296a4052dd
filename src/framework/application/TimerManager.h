#pragma once

#include "framework/Manager.h"
#include "framework/application/ITick.h"
#include "framework/context/IContext.h"

namespace ZandorraSDK {

class ITimer {
public:
    SafeOneListener<> TICK;
    SafeOneListener<> POST_TICK;
    SafeOneListener<> ONE_SECOND_TICK; // in the frame in which a new second of the real clock has begun
};

class TimerManager final : public Manager, public ITimer {
public:
    explicit TimerManager(ITick& tick);

    // The seconds of game time, scaled.
    double Time() const { return _time; }
    float DeltaTime() const { return _deltaTime; }
    double UnscaledTime() const { return _unscaledTime; }

    float TimeScale() const { return _timeScale; }
    void SetTimeScale(float scale) { _timeScale = std::max(0.f, scale); }

private:
    void OnTick();
    void OnPostTick();

    int64_t _uptime; // in milliseconds
    double _time = 0;
    double _unscaledTime = 0;
    float _deltaTime = 0;
    float _timeScale = 1;
};

class TimerExtension final : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
