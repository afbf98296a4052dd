/*
 * Keeps waiting timers in one binary heap per clock and wakes them in two phases: Collect moves
 * what is due into _due, then Ring wakes those entries in order. A timer remembers its place, in
 * its heap or, while it is ringing, in _due, so Remove needs no search. Whatever moves an entry
 * must therefore update that place, which Put does for the heaps.
 */
#include "base/Schedule.h"

#include "base/Time.h"

namespace Base {

static constexpr double tolerance = 1e-6; // seconds; the rounding of many small steps must not cost a frame

double Schedule::Read(Clock clock)
{
    switch (clock) {
    case Clock::Frames:
        return static_cast<double>(Time::Frame());
    case Clock::Game:
    case Clock::GameDelay:
        return Time::Now();
    case Clock::Real:
    case Clock::RealDelay:
        return Time::RealAtFrame();
    default:
        return 0; // a step of the frame: whoever waits for it is due when it comes
    }
}

void Schedule::Add(Timer& timer)
{
    Heap& heap = _heaps[static_cast<size_t>(timer._clock)];
    timer._isListed = true;
    heap.emplace_back();
    // The order of the arguments matters: std::max returns the first one when a comparison with
    // not a number fails.
    double amount = std::max(0.0, timer._amount); // not a number counts as 0; it would block all others
    Rise(heap, heap.size() - 1, {Read(timer._clock) + amount, ++_lastOrder, &timer});
}

void Schedule::Remove(Timer& timer)
{
    timer._isListed = false;
    // The entry is only blanked, since erasing it would shift the places of the others.
    if (timer._isRinging)
        _due[timer._place].timer = nullptr;
    else
        Take(_heaps[static_cast<size_t>(timer._clock)], timer._place);
}

void Schedule::Collect(std::initializer_list<Clock> clocks)
{
    for (Clock clock : clocks) {
        Heap& heap = _heaps[static_cast<size_t>(clock)];
        double now = Read(clock) + tolerance;
        while (!heap.empty() && heap.front().due <= now) {
            _due.push_back(heap.front());
            Take(heap, 0);
        }
    }

    // An earlier Collect may have left entries that were removed since; they must go before key
    // reads their timers.
    std::erase_if(_due, [](const Entry& entry) { return !entry.timer; });
    auto key = [](const Entry& entry) {
        // Clock::GameDelay and the clocks after it in the enum sort last: a wait with order 9
        // rings before a delay with order 3.
        return std::pair(entry.timer->_clock >= Clock::GameDelay, entry.order);
    };
    std::sort(_due.begin(), _due.end(), [&](const Entry& a, const Entry& b) { return key(a) < key(b); });
    for (size_t i = 0; i < _due.size(); ++i) {
        _due[i].timer->_isRinging = true;
        _due[i].timer->_place = i;
    }
}

void Schedule::Ring()
{
    for (size_t i = 0; i < _due.size(); ++i) {
        Timer* timer = _due[i].timer;
        if (!timer)
            continue;
        // Cleared before the call, so that the timer can be added again from inside it.
        timer->_isListed = timer->_isRinging = false;
        timer->Ring();
    }
    _due.clear();
}

void Schedule::Put(Heap& heap, size_t place, const Entry& entry)
{
    heap[place] = entry;
    entry.timer->_place = place;
}

void Schedule::Rise(Heap& heap, size_t place, Entry entry)
{
    // Parents move down into the gap until one is not later than the entry, which is written once
    // at the end.
    for (; place > 0 && entry.IsBefore(heap[(place - 1) / 2]); place = (place - 1) / 2)
        Put(heap, place, heap[(place - 1) / 2]);
    Put(heap, place, entry);
}

void Schedule::Sink(Heap& heap, size_t place, Entry entry)
{
    for (size_t child; (child = 2 * place + 1) < heap.size(); place = child) {
        // The earlier child has to move up, or it would end below its later sibling.
        if (child + 1 < heap.size() && heap[child + 1].IsBefore(heap[child]))
            ++child;
        if (!heap[child].IsBefore(entry))
            break;
        Put(heap, place, heap[child]);
    }
    Put(heap, place, entry);
}

void Schedule::Take(Heap& heap, size_t place)
{
    Entry last = heap.back();
    heap.pop_back();
    if (place == heap.size())
        return;
    Sink(heap, place, last);
    // The last entry may come from another branch and belong higher up. With due times 1, 10, 2,
    // 11, 12, 3, taking out the 11 puts 3 below 10, and Rise swaps them.
    Rise(heap, last.timer->_place, last);
}

}
