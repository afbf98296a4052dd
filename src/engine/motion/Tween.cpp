/*
 * Carries out what is asked of a tween by changing its state, which lives in the TweenPool. Each
 * handle looks its state up through Find, so calls on a tween that is over do nothing and can
 * still be chained. A sequence is itself such a tween, with other tweens added to its state as
 * parts.
 */
#include "engine/motion/Tween.h"

#include "engine/motion/TweenState.h"

namespace Engine {

Tween::Tween(TweenState& state) : _state(&state), _number(state.number) {}

TweenState* Tween::Find() const
{
    // A state is used again for later tweens, so the number must match too: a handle with 7 finds
    // nothing once the state bears 8. The state is read even after the end, so its memory has to
    // stay.
    bool isThere = _state && _state->number == _number && !_state->isOver && !_state->IsAbandoned();
    return isThere ? _state : nullptr;
}

// --- How it moves

Tween Tween::With(Ease ease) const
{
    if (TweenState* state = Find())
        state->ease = ease;
    return *this;
}

Tween Tween::With(const Curve& curve) const
{
    if (TweenState* state = Find())
        state->curve = curve;
    return *this;
}

Tween Tween::After(float seconds) const
{
    // Zero or less changes nothing, so it doesn't take back an earlier delay.
    if (TweenState* state = Find(); state && seconds > 0) {
        state->TakeEndBack();
        state->delay = seconds;
    }
    return *this;
}

Tween Tween::Repeat(int32_t times) const
{
    if (TweenState* state = Find())
        state->times = times == endless && !state->isPart ? endless : std::max(1, times);
    return *this;
}

Tween Tween::BackAndForth(int32_t times) const
{
    if (TweenState* state = Find())
        state->isBackAndForth = true;
    return Repeat(times);
}

// --- What it tells

Event<>* Tween::EventOf(Moment moment) const
{
    TweenState* state = Find();
    return state ? &state->events[static_cast<size_t>(moment)] : nullptr;
}

Task<> Tween::GetTask() const
{
    TweenState* state = Find();
    if (!state)
        return {};
    // Made when first asked for; later callers share it.
    if (!state->completion)
        state->completion.emplace();
    return state->completion->GetTask();
}

// --- What becomes of it

void Tween::Pause() const
{
    if (TweenState* state = Find())
        state->isPaused = true;
}

void Tween::Resume() const
{
    if (TweenState* state = Find())
        state->isPaused = false;
}

void Tween::Rewind() const
{
    if (TweenState* state = Find())
        state->Rewind();
}

void Tween::Kill() const
{
    if (TweenState* state = Find())
        state->Kill();
}

void Tween::Finish() const
{
    if (TweenState* state = Find())
        state->Finish();
}

void Tween::KillAll(const TweenTarget& target)
{
    if (target)
        TweenPool::Get().KillAll(*target);
}

bool Tween::AnyRunning(const TweenTarget& target)
{
    return target && TweenPool::Get().AnyRunning(*target);
}

// --- Sequences

Sequence::Sequence() : Tween(TweenPool::Get().Add())
{
    // The whole runs evenly unless told otherwise, so that its parts keep their own timing.
    Find()->ease = Ease::Linear;
}

Sequence& Sequence::Append(const Tween& tween)
{
    // Insert stores this place in _joint. After steps of 0.1 and 0.2 seconds it is 0.1, where Join
    // then adds its tween.
    return Insert(Length(), tween);
}

Sequence& Sequence::Join(const Tween& tween)
{
    return Insert(_joint, tween);
}

Sequence& Sequence::Insert(float at, const Tween& tween)
{
    TweenState* whole = Find();
    TweenState* part = tween.Find();
    _joint = std::max(0.f, at);
    // A tween that is over, is the sequence itself or already belongs to one isn't added, yet
    // _joint has moved.
    if (whole && part && whole != part && !part->isPart)
        whole->AddPart(_joint, *part);
    return *this;
}

Sequence& Sequence::Wait(float seconds)
{
    // The pause counts as the last step, so a Join after it begins with the pause. At a length of
    // 0.3, waiting 0.5 makes it 0.8.
    _joint = Length();
    if (TweenState* whole = Find())
        whole->seconds = _joint + std::max(0.f, seconds);
    return *this;
}

float Sequence::Length() const
{
    TweenState* whole = Find();
    return whole ? static_cast<float>(whole->Length()) : 0;
}

}
