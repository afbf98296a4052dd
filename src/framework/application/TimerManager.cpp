/*
 * Turns the real clock into scaled and unscaled game time once a frame, then passes the tick on to
 * its own listeners. While the manager is disabled, both times still advance but OnTick raises
 * nothing.
 */
#include "framework/application/TimerManager.h"

#include "base/Time.h"

namespace ZandorraSDK {

TimerManager::TimerManager(ITick& tick) : _uptime(static_cast<uint32_t>(Base::Time::UptimeMs()))
{
    tick.TICK.Add(this, &TimerManager::OnTick);
    tick.POST_TICK.Add(this, &TimerManager::OnPostTick);
}

void TimerManager::OnTick()
{
    // The clock wraps around after 49 days; its differences stay right.
    int32_t step = Base::Time::UptimeMs() - static_cast<int32_t>(_uptime);
    // Taken before the step is added: going from 1990 to 2010 ms changes the second from 1 to 2
    // and raises ONE_SECOND_TICK. A frame that spans several seconds raises it once.
    int64_t lastSecond = _uptime / 1000;
    _uptime += step;

    _deltaTime = step / 1000.f * _timeScale;
    _time += _deltaTime;
    _unscaledTime += step / 1000.0;
    if (!Enabled())
        return;

    Ref<TimerManager> self(this); // a handler may dispose the whole context
    TICK.Invoke();
    if (self && _uptime / 1000 > lastSecond)
        ONE_SECOND_TICK.Invoke();
}

void TimerManager::OnPostTick()
{
    POST_TICK.Invoke();
}

void TimerExtension::Extend(IContext& context)
{
    context.Install<ITick, TickManager>();
    context.Install<TimerManager>();
    context.Install<ITimer, TimerManager>();
}

}
