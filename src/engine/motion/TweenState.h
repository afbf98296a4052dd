#pragma once

#include "base/Curve.h"
#include "engine/motion/Tween.h"

#include <cstddef>
#include <deque>

namespace Engine {

// How a tween changes its target.
class Motion {
public:
    virtual ~Motion() = default;
    virtual void Start() = 0;          // from where the target stands
    virtual void Show(float part) = 0; // of the way: 1 is exactly the end; some eases go beyond
};

// A tween at work, or a sequence with others as its parts. Times count from the beginning of the delay.
class TweenState {
public:
    TweenState() = default;
    TweenState(const TweenState&) = delete;
    ~TweenState();

    struct Subject {
        const Tracked* object = nullptr;
        Life life;

        bool IsGone() const { return life.IsOver(); }
        bool Is(const Tracked& other) const { return object == &other && !IsGone(); }
    };
    Subject target; // what it changes
    Subject owner;  // the object or component that was named for it

    float seconds = 0;
    float delay = 0;
    int32_t times = 1;
    bool isBackAndForth = false;
    Ease ease = defaultEase;
    Curve curve; // in place of the ease, unless it is empty

    std::array<Event<>, 3> events;
    std::optional<Completion<>> completion; // once somebody waits

    template <class Kind, class... Args> void SetMotion(Args&&... args)
    {
        static_assert(sizeof(Kind) <= sizeof(_room));
        _motion = new (_room) Kind(std::forward<Args>(args)...);
        if (seconds <= 0)
            ShowEnd();
    }
    // Lets a tween that has shown its end at once wait for its turn after all.
    void TakeEndBack();
    void AddPart(double at, TweenState& part);
    const auto& Parts() const { return _parts; }
    double Length() const;      // of one round
    double TotalLength() const; // with the delay and all repetitions

    void Step(float seconds);
    void Rewind();
    void Finish();
    void Kill();
    // Ends what changes this target, here and in the parts. A sequence without anything else to move ends
    // too.
    void KillOn(const Tracked& changed);
    bool Changes(const Tracked& changed) const;
    // Whether all that it changed is gone.
    bool IsAbandoned() const { return HasMotion() && !CanMove(); }

    uint32_t number = 1; // of the tween that it serves now
    int64_t frame = 0;   // the frame in which that tween began
    bool isPaused = false;
    bool isOver = false;
    bool isPart = false;

private:
    struct Part {
        double at;
        TweenState* tween;
    };

    template <class Step> void TryMotion(Step step);
    void ShowEnd();
    void MoveTo(double time, bool isForward = true);
    void MoveBackTo(double time);
    void ShowRound(int32_t round, double part);
    void Show(double part);
    void MoveParts(double place);
    bool HasMotion() const; // itself or in a part
    bool CanMove() const;
    void Tell(Tween::Moment moment) { events[static_cast<size_t>(moment)].Invoke(); }
    void TellWaiters();

    Motion* _motion = nullptr; // none in a sequence, or without a target
    alignas(std::max_align_t) std::byte _room[112];
    std::vector<Part> _parts; // by time
    double _place = 0;        // to which the parts have moved
    double _time = 0;
    int32_t _round = 0;
    uint32_t _moves = 0; // counts the moves, so that one notices when a handler has begun another
    bool _isStarted = false;
    bool _isEndShown = false; // because it takes no time
    bool _isKilled = false;
    bool _isFinishing = false;
    bool _hasFailed = false; // its motion has thrown; the tween goes on without it
};

// All tweens. What is over makes room for new ones.
class TweenPool {
public:
    static TweenPool& Get();

    TweenState& Add(); // moves from the next frame on
    void Run();
    void Clear(); // without a word

    void KillAll(const Tracked& target);
    bool AnyRunning(const Tracked& target) const;

private:
    void FreeEnded();
    void Free(TweenState& tween);

    std::deque<TweenState> _states;
    std::vector<TweenState*> _free, _running, _ended;
};

}
