#include "engine/motion/TweenState.h"

#include "base/Console.h"
#include "base/Numbers.h"
#include "base/Time.h"

namespace Engine {

static constexpr double tolerance = 1e-6; // seconds; the rounding of many small steps must not cost a frame

TweenState::~TweenState()
{
    if (_motion)
        _motion->~Motion();
}

// --- Lengths and parts

double TweenState::Length() const
{
    double length = seconds;
    for (const Part& part : _parts)
        length = std::max(length, part.at + part.tween->TotalLength());
    return length;
}

double TweenState::TotalLength() const
{
    double length = Length();
    if (length <= tolerance)
        return delay;
    return times < 0 ? INFINITY : delay + length * times;
}

void TweenState::AddPart(double at, TweenState& part)
{
    part.isPart = true;
    if (part.times < 0) // an endless part would keep those after it from their turn
        part.times = 1;
    _parts.insert(std::ranges::upper_bound(_parts, at, {}, &Part::at), {at, &part});
    part.TakeEndBack();
}

// Whoever waits for the tween hears of its end even if the target can't be moved.
template <class Step> void TweenState::TryMotion(Step step)
{
    if (!_motion || _hasFailed || _isEndShown || target.IsGone())
        return;
    try {
        step(*_motion);
    } catch (...) {
        _hasFailed = true;
        Console::CaughtException("tween");
    }
}

void TweenState::ShowEnd()
{
    TryMotion([](Motion& motion) {
        motion.Start();
        motion.Show(1);
    });
    _isEndShown = true;
}

void TweenState::TakeEndBack()
{
    if (std::exchange(_isEndShown, false))
        TryMotion([](Motion& motion) { motion.Show(0); });
}

// --- Time

void TweenState::Step(float seconds)
{
    if (isOver || isPart)
        return;
    if (!isPaused && frame != Time::Frame())
        MoveTo(_time + seconds);
    else if (IsAbandoned())
        Kill();
}

void TweenState::MoveTo(double time, bool isForward)
{
    if (IsAbandoned())
        Kill();
    _time = time;
    bool isDue = isForward ? time >= delay - tolerance : _isStarted;
    if (_isKilled || !isDue)
        return;

    uint32_t move = ++_moves;
    auto isOutdated = [&] { return _isKilled || move != _moves; };
    if (!std::exchange(_isStarted, true)) {
        TryMotion([](Motion& motion) { motion.Start(); });
        Tell(Tween::Moment::Start);
        if (isOutdated())
            return;
    }

    bool isAtStart = !isForward && time <= 0;
    if (isAtStart) // even parts that take no time are taken back
        _place = INFINITY;
    bool isAtEnd = !isAtStart && time >= TotalLength() - tolerance;
    double rounds = isAtEnd ? times : std::max(0.0, time - delay) / std::max(Length(), tolerance);
    int32_t round = isAtEnd ? times - 1 : static_cast<int32_t>(rounds);
    ShowRound(round, rounds - round);
    if (isOutdated())
        return;

    Tell(Tween::Moment::Update);
    if (isOutdated())
        return;
    isOver = isForward && isAtEnd;
    if (!isOver)
        return;
    Tell(Tween::Moment::End);
    if (isPart) // the whole may come back to it
        TellWaiters();
    else
        Kill();
}

void TweenState::ShowRound(int32_t round, double part)
{
    if (times < 0) // of a long pause only the last round is made up
        _round = std::max(_round, round - 1);
    while (_round < round && !_parts.empty()) { // each round tells all that it has to
        Show(1);
        ++_round;
        if (!isBackAndForth)
            MoveParts(0);
    }
    _round = round;
    Show(part);
}

void TweenState::Show(double part)
{
    if (_isKilled)
        return;
    if (isBackAndForth && _round % 2)
        part = 1 - part;
    if (!curve.Keys().empty())
        part = curve.Evaluate(static_cast<float>(part));
    else if (ease != Ease::Linear)
        part = Apply(ease, static_cast<float>(part));

    if (!_motion)
        MoveParts(std::clamp(part, 0.0, 1.0) * Length());
    else
        TryMotion([&](Motion& motion) { motion.Show(static_cast<float>(part)); });
}

void TweenState::MoveParts(double place)
{
    bool isForward = place >= _place;
    _place = place;
    if (isForward) {
        for (size_t i = 0; i < _parts.size() && !_isKilled; ++i) {
            auto [at, tween] = _parts[i];
            if (!tween->isOver && place >= at - tolerance)
                tween->MoveTo(place - at);
        }
    } else {
        for (size_t i = _parts.size(); i-- > 0;) {
            auto [at, tween] = _parts[i];
            tween->MoveBackTo(place - at);
        }
    }
}

// Moves it back to that time if it has been there, so that it tells its end anew.
void TweenState::MoveBackTo(double time)
{
    bool isAtStart = !isOver && _time <= 0;
    if (!isAtStart && time <= std::min(_time, TotalLength()))
        MoveTo(time < delay ? 0 : time, false);
}

// --- Commands

void TweenState::Rewind()
{
    isPaused = true;
    _round = 0;
    MoveTo(0, false);
}

void TweenState::Finish()
{
    if (std::exchange(_isFinishing, true)) // called by one of the handlers that this calls
        return;
    if (times < 0)
        times = _round + 1;
    MoveTo(TotalLength());
    _isFinishing = false;
}

void TweenState::Kill()
{
    _isKilled = isOver = true;
    for (const Part& part : _parts)
        part.tween->Kill();
    TellWaiters();
}

void TweenState::TellWaiters()
{
    if (auto waiting = std::exchange(completion, std::nullopt))
        waiting->Set();
}

bool TweenState::Changes(const Tracked& changed) const
{
    if (isOver)
        return false;
    return target.Is(changed) || owner.Is(changed) ||
           std::ranges::any_of(_parts, [&](const Part& part) { return part.tween->Changes(changed); });
}

void TweenState::KillOn(const Tracked& changed)
{
    if (!Changes(changed))
        return;
    for (size_t i = 0; i < _parts.size(); ++i)
        _parts[i].tween->KillOn(changed);
    if (_parts.empty() || IsAbandoned())
        Kill();
}

bool TweenState::HasMotion() const
{
    return _motion || std::ranges::any_of(_parts, [](const Part& part) { return part.tween->HasMotion(); });
}

bool TweenState::CanMove() const
{
    if (_isKilled || target.IsGone() || owner.IsGone())
        return false;
    return _motion || std::ranges::any_of(_parts, [](const Part& part) { return part.tween->CanMove(); });
}

// --- All of them

TweenPool& TweenPool::Get()
{
    static auto& pool = *new TweenPool;
    return pool;
}

TweenState& TweenPool::Add()
{
    if (_free.empty())
        _free.push_back(&_states.emplace_back());
    TweenState& tween = *_free.back();
    _free.pop_back();
    tween.frame = Time::Frame();
    _running.push_back(&tween);
    return tween;
}

void TweenPool::Run()
{
    FreeEnded(); // first, because a new punch takes over the place of one that still swings
    for (size_t i = 0, size = _running.size(); i < size; ++i)
        _running[i]->Step(Time::Delta());
}

void TweenPool::FreeEnded()
{
    size_t kept = 0;
    for (TweenState* tween : _running) {
        if (tween->isPart) // goes with its sequence
            continue;
        if (tween->isOver)
            _ended.push_back(tween);
        else
            _running[kept++] = tween;
    }
    _running.resize(kept);
    for (size_t i = 0; i < _ended.size(); ++i)
        Free(*_ended[i]);
    _ended.clear();
}

// Objects that the handlers have captured may use tweens while they are destroyed.
void TweenPool::Free(TweenState& tween)
{
    for (const auto& part : tween.Parts())
        Free(*part.tween);
    uint32_t number = tween.number + 1;
    std::destroy_at(&tween);
    std::construct_at(&tween)->number = number;
    _free.push_back(&tween);
}

void TweenPool::Clear()
{
    while (!_running.empty()) {
        for (TweenState* tween : _running)
            tween->isOver = true;
        FreeEnded();
    }
}

void TweenPool::KillAll(const Tracked& target)
{
    for (size_t i = 0, size = _running.size(); i < size; ++i) // whoever waited for one may begin another
        _running[i]->KillOn(target);
}

bool TweenPool::AnyRunning(const Tracked& target) const
{
    return std::ranges::any_of(_running, [&](const TweenState* tween) { return tween->Changes(target); });
}

}
