/*
 * Carries coroutines from their first step to one outcome and wakes whoever awaits them. Whoever
 * wins Claim decides the outcome; Publish then makes it visible and wakes the waiters on the main
 * thread, posting there if needed. End frees a sleeping frame at once but leaves a running one
 * alone until it next falls asleep or finishes. Started frames are linked in a list under
 * framesMutex, through which FreeAll finds those left over.
 */
#include "base/Task.h"

#include "base/Console.h"
#include "base/MainLoop.h"
#include "base/TypeName.h"

#include <mutex>

namespace Base {

// All frames, newest first, so that the main loop can free those that still wait when it ends.
static std::mutex framesMutex;
static Coroutine* newestFrame = nullptr;

std::string TaskOrigin::ToString() const
{
    if (owner)
        return TypeName(*owner);
    std::string_view file = place.file_name();
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole name stays.
    file.remove_prefix(file.rfind('/') + 1);
    return file.empty() ? "task" : fmt::format("{}:{}", file, place.line());
}

TaskState::~TaskState()
{
    // The last chance to report an error that no one has asked for; Check marks those it rethrows
    // as known.
    LogError();
}

void TaskState::LogError()
{
    if (_error && !_isErrorKnown.exchange(true))
        Console::Exception(_error, _origin.ToString());
}

bool TaskState::Claim()
{
    Outcome expected = Outcome::Pending;
    // Of several threads just one moves the state from Pending to Decided, and it alone goes on to
    // publish.
    return _outcome.compare_exchange_strong(expected, Outcome::Decided);
}

std::coroutine_handle<> TaskState::Publish(Outcome outcome)
{
    _outcome.store(outcome, std::memory_order_release);
    if (MainLoop::IsMainThread())
        return WakeWaiters();

    // The link keeps the state alive until the posted call has run.
    Post([state = TaskLink(this)] { state->WakeWaiters().resume(); });
    return std::noop_coroutine();
}

std::coroutine_handle<> TaskState::WakeWaiters()
{
    if (MainLoop::IsClosing())
        return std::noop_coroutine();

    // A woken waiter may drop the last other link to this state.
    TaskLink self(this);
    while (TaskWait* waiter = _firstWaiter) {
        waiter->Leave();
        auto frame = waiter->_sleeper->Continue();
        // The last frame is handed back instead of resumed here, so a chain of awaiting coroutines
        // need not deepen the stack. Of three waiters, two are resumed in the loop and the third
        // is returned.
        if (!_firstWaiter)
            return frame;
        frame.resume();
    }
    return std::noop_coroutine();
}

void TaskState::Fail(std::exception_ptr error)
{
    if (!Claim())
        return;
    _error = std::move(error);
    Publish(Outcome::Failed).resume();
}

void TaskState::End()
{
    if (!Claim())
        return;
    // Freeing the frame drops the coroutine's own link, which may be the last.
    TaskLink self(this);
    if (_coroutine && !_coroutine->_isRunning)
        _coroutine->Free();
    Publish(Outcome::Ended).resume();
}

void TaskState::Check()
{
    switch (GetOutcome()) {
    case Outcome::Done:
        return;
    case Outcome::Failed:
        _isErrorKnown = true;
        std::rethrow_exception(_error);
    case Outcome::Ended:
        throw Cancelled();
    default:
        throw std::logic_error("the task has no result yet");
    }
}

void Awaiter::Suspend(Coroutine& sleeper)
{
    _sleeper = &sleeper;
    auto join = [this] {
        // If the task was ended meanwhile, FallAsleep has freed the frame and this awaiter with
        // it, so nothing here may be touched afterwards.
        if (_sleeper->FallAsleep())
            Join();
    };
    if (MainLoop::IsMainThread())
        join();
    else
        Post(join); // until it has fallen asleep, nobody frees the frame
}

void TaskWait::Join()
{
    if (_task->IsOver()) // on its way here from another thread
        return _sleeper->Resume();

    _isListed = true;
    // Appended at the tail, so waiters wake in the order in which they came.
    _previous = _task->_lastWaiter;
    (_previous ? _previous->_next : _task->_firstWaiter) = this;
    _task->_lastWaiter = this;
}

void TaskWait::Leave()
{
    // A wait may leave twice, when it is woken and again when it is destroyed.
    if (!_isListed)
        return;
    _isListed = false;
    (_previous ? _previous->_next : _task->_firstWaiter) = _next;
    (_next ? _next->_previous : _task->_lastWaiter) = _previous;
    _previous = _next = nullptr;
}

void TaskWait::CheckResult() const
{
    if (!_task)
        throw std::logic_error("an empty task has no result");
    _task->Check();
}

Coroutine::Coroutine(TaskState* state, std::coroutine_handle<> frame, const TaskOrigin& origin)
    : _state(state),
      _frame(frame)
{
    state->_origin = origin;
    state->_coroutine = this;
}

Coroutine::~Coroutine()
{
    _state->_coroutine = nullptr;
    // A coroutine that never began is not in the list.
    if (!_isListed)
        return;
    std::lock_guard lock(framesMutex);
    (_newer ? _newer->_older : newestFrame) = _older;
    if (_older)
        _older->_newer = _newer;
}

void Coroutine::Begin()
{
    _isRunning = true;
    _isListed = true;
    std::lock_guard lock(framesMutex);
    _older = std::exchange(newestFrame, this);
    if (_older)
        _older->_newer = this;
}

void Coroutine::unhandled_exception()
{
    try {
        throw;
    } catch (const Cancelled&) {
        // Cancelled comes from Check on an ended task, so the end passes on to the awaiting
        // coroutine without an error to log.
        _outcome = Outcome::Ended;
    } catch (...) {
        _outcome = Outcome::Failed;
        _state->_error = std::current_exception();
    }
}

std::coroutine_handle<> Coroutine::Finish() noexcept
{
    if (!MainLoop::IsMainThread()) { // what the frame holds belongs to the main thread
        Post([this] { Finish().resume(); });
        return std::noop_coroutine();
    }

    // Copied out because Free destroys this object. Claim comes before Free, so that an End called
    // while the frame's contents are destroyed changes nothing, and waiters wake only after those
    // are gone.
    TaskLink state = _state;
    Outcome outcome = _outcome;
    bool isFirst = state->Claim();
    Free();
    return isFirst ? state->Publish(outcome) : std::noop_coroutine();
}

void Coroutine::Free()
{
    // The closure lives in the frame but must outlast it, since the locals being destroyed may
    // still refer to its captures.
    auto closure = std::move(_closure);
    _frame.destroy();
}

void Coroutine::FreeAll()
{
    // Read anew each time, as freeing one frame may free others.
    while (Coroutine* newest = newestFrame) {
        TaskLink state = newest->_state;
        bool isFirst = state->Claim();
        newest->Free();
        if (isFirst)
            state->Publish(Outcome::Ended);
    }
}

bool Coroutine::FallAsleep()
{
    _isRunning = false;
    if (!_state->IsOver())
        return true;
    // The task was ended while it ran, and End left the frame to be freed here.
    Free();
    return false;
}

bool Coroutine::WakeUp()
{
    if (_during.IsOver() || HasLostOwner()) {
        // This frees the frame, so callers must not use the coroutine after false.
        _state->End();
        return false;
    }
    _isRunning = true;
    _wasCalled = false;
    return true;
}

std::coroutine_handle<> Coroutine::Continue()
{
    // A frame that still runs cannot be resumed; the call is only noted.
    _wasCalled = _isRunning;
    if (_wasCalled || !WakeUp())
        return std::noop_coroutine();
    _during = {};
    return _frame;
}

void Coroutine::ResumeHere()
{
    if (_state->IsOver() || HasLostOwner() || std::exchange(_during, {}).IsOver())
        EndHere();
    else
        _frame.resume();
}

void Coroutine::EndHere()
{
    if (!MainLoop::IsMainThread())
        return Post([this] { EndHere(); });
    // Once marked as asleep, the frame can be freed by End; if an outcome was already decided,
    // FallAsleep has freed it.
    if (FallAsleep())
        _state->End();
}

}
